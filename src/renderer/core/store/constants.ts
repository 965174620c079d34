/** The place in `lastChannel` of a server whose members page is shown. */
export const MEMBERS_VIEW = '@uyeler';
/** The key in `lastChannel` of the home view's conversation. */
export const HOME_KEY = '@home';
/** The server of the last location when that was the home view. */
export const HOME_LOCATION = 'home';
/** Stands for the server in links to messages of conversations. */
export const DM_SCOPE = '@me';
