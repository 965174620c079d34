/**
 * How long, how many, how large: what the page lets people enter and the server takes. Lengths are counted in
 * characters. A sentence that tells of a limit names it too.
 */

// People and accounts

export const USERNAME_MAX = 32;
export const DISPLAY_NAME_MAX = 32;
export const PASSWORD_MIN = 8;
export const PASSWORD_MAX = 256;
export const BIO_MAX = 190;
/** What somebody tells of themselves in one server. */
export const SERVER_BIO_MAX = BIO_MAX;
export const PRONOUNS_MAX = 40;
/** An address or a name, as it is typed. */
export const PROFILE_LINK_MAX = 200;
export const CUSTOM_STATUS_MAX = 128;
export const NOTE_MAX = 256;
/** What friends call each other, and what somebody is called in one server. */
export const NICKNAME_MAX = 32;
export const MAX_GROUP_DM = 10;
export const GROUP_NAME_MAX = 100;
export const MAX_BOTS = 10;
export const BOT_NAME_MAX = 32;
export const BOT_DESCRIPTION_MAX = 300;
export const MAX_SHOWN_ACHIEVEMENTS = 3;
export const FEEDBACK_MIN_CHARS = 10;
export const FEEDBACK_MAX_CHARS = 4000;

// Servers

export const NEW_SERVER_NAME_MAX = 48;
export const SERVER_NAME_MAX = 100;
export const SERVER_DESCRIPTION_MAX = 300;
export const WELCOME_MESSAGE_MAX = 300;
export const RULES_MAX = 20;
export const RULE_TEXT_MAX = 300;
export const RULES_MESSAGE_MAX = 1000;
export const ROLE_NAME_MAX = 32;
export const REASON_MAX = 512;
/** In seconds back from a ban: whose messages may go with it. */
export const BAN_DELETED_SPANS = [0, 3600, 21_600, 86_400, 259_200, 604_800] as const;
/** A page with fewer bans is the last one. */
export const BAN_PAGE_SIZE = 1000;
/** In seconds; 0 never ends. */
export const INVITE_AGES = [0, 1800, 3600, 21_600, 43_200, 86_400, 604_800] as const;
export const DEFAULT_INVITE_AGE = 604_800;
/** 0: as often as people like. */
export const INVITE_USES = [0, 1, 5, 10, 25, 50, 100] as const;
/** In seconds. */
export const AFK_TIMEOUTS = [60, 300, 900, 1800, 3600] as const;
export const DEFAULT_AFK_TIMEOUT = 900;
export const FOLDER_NAME_MAX = 32;

// Channels

/** Categories too. */
export const CHANNEL_NAME_MAX = 32;
export const CHANNEL_TOPIC_MAX = 1024;
/** Seconds between two messages of one member. */
export const SLOWMODE_OPTIONS = [0, 5, 10, 30, 60, 300, 900, 3600] as const;
/** In kbit/s. */
export const BITRATE = { default: 64, min: 16, max: 128, step: 8 } as const;
export const VOICE_STATUS_MAX = 60;
export const MAX_FORUM_TAGS = 20;
export const FORUM_TAG_NAME_MAX = 20;
export const POST_TITLE_MAX = 100;
export const MAX_POST_TAGS = 5;
export const EVENT_NAME_MAX = 100;
export const EVENT_LOCATION_MAX = 100;
export const EVENT_DESCRIPTION_MAX = 1000;

// Messages

export const MESSAGE_MAX_LENGTH = 2000;
/** So much of a message stands above the answers to it. */
export const QUOTE_LENGTH = 200;
export const MAX_FILES_PER_MESSAGE = 10;
export const MAX_FORWARD_TARGETS = 5;
export const POLL_QUESTION_MAX = 300;
export const POLL_OPTION_MAX = 55;
export const MAX_POLL_OPTIONS = 10;
export const POLL_HOURS = [1, 4, 8, 24, 72, 168] as const;
export const SEARCH_PAGE_SIZE = 25;
/** Further results of a search aren't counted. */
export const MAX_SEARCH_RESULTS = 1000;
/** Further unread messages aren't counted. */
export const MAX_UNREAD = 100;

// Files

/** Pages stand still for seconds while they unfold more than that, and with a moving picture for each frame. */
export const MOST_SHOWN_PIXELS = { still: 64_000_000, moving: 16_000_000 };
export const STREAM_PREVIEW_MAX_BYTES = 60_000;
export const ANIMATED_AVATAR_MAX_BYTES = 4 * 1024 * 1024;
export const SERVER_EMOJI_LIMIT = 100;
export const PERSONAL_EMOJI_LIMIT = 50;
export const EMOJI_NAME_MAX = 32;
export const STATIC_EMOJI_MAX_BYTES = 128 * 1024;
export const ANIMATED_EMOJI_MAX_BYTES = 256 * 1024;
/** In pixels, in both directions. */
export const EMOJI_MAX_SIZE = 128;
/** Of the longer side, in pixels: larger photos are sent smaller. */
export const PHOTO_MAX_EDGE = 2560;
export const BANNER_MAX_BYTES = 512 * 1024;
/** Of a notice's own sound, which stays on the device. */
export const CUSTOM_SOUND_MAX_BYTES = 1024 * 1024;
export const SOUNDBOARD_CLIP_MAX_SECONDS = 15;
export const SOUNDBOARD_MAX_SOUNDS = 48;
export const SOUND_NAME_MAX = 32;
export const SOUNDBOARD_UPLOAD_MAX_BYTES = 3 * 1024 * 1024;
