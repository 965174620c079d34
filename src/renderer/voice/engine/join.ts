import type { Id } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import { uiTones } from '../../core/sounds/index.ts';
import { ClientStore, voiceStateKey } from '../../core/store/index.ts';
import { audioStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { toast } from '../../shell/kit/index.ts';
import { forgetVoiceEnd } from '../tell-ends.ts';
import { retellFailures } from './keep-context-alive.ts';
import { closeRoom, forgetSession } from './leave.ts';
import { connectRoom, newRoom, type VoiceRoom } from './media-room.ts';
import { adviceOn, blockedText, messageOf } from './message-of.ts';
import { usesDfn3 } from './mic-options.ts';
import { publishOrTell } from './microphone.ts';
import { prewarmDfnChain } from './noise-runtimes.ts';
import { checkOutputDevice } from './playback.ts';
import type { VoiceEngine } from './voice-engine.ts';

/** With `retry` it is an attempt of the rejoin loop, which goes on when it fails. */
export async function join(
  engine: VoiceEngine,
  serverId: Id | null,
  channelId: Id,
  retry = false,
): Promise<boolean> {
  const { status, channelId: before, set } = voiceSessionStore.getState();
  if (!retry) {
    if (status !== 'idle' && before === channelId) return true;
    engine.rejoinId += 1;
    engine.rejoinOkAt = 0;
    engine.chosenAt = Date.now();
    forgetVoiceEnd();
    // The server moves me from the old channel to the new one, and nobody sees me gone in between.
    if (engine.announced) {
      engine.announce(channelId);
      if (serverId) showMove(serverId, channelId);
    }
  }
  engine.joinSeq += 1;
  const seq = engine.joinSeq;
  const isStale = () => seq !== engine.joinSeq;
  set({ status: retry ? 'reconnecting' : 'connecting', serverId, channelId });
  // Names, moves by moderators and inactivity need it, whatever place the page shows.
  const { details, loadServer } = ClientStore.getState();
  if (serverId && !details[serverId]) loadServer(serverId).catch(() => {});
  try {
    await closeRoom(engine);
    if (isStale()) return false;
    forgetSession(engine, retry);
    engine.applyModeration();

    const room = await enterRoom(engine, serverId, channelId, isStale);
    if (!room) return false;
    // Before the microphone: the browser may ask the user for it, who may think about that.
    engine.announce(channelId);
    engine.sendState();
    if (voiceSessionStore.getState().canSpeak) await publishOrTell(engine, seq);
    if (isStale()) return false;

    set({ status: 'connected' });
    engine.startSilentPlayers();
    engine.syncPublishPermissions();
    if (!retry) uiTones.selfJoin();
    engine.applyHearing();
    engine.refreshStreamers();
    engine.startStats();
    const participants = [...room.remoteParticipants.values()].map(({ identity, name }) => ({
      id: identity,
      name,
    }));
    diagEvent('voice.connected', { server: room.serverInfo, participants, retry });
    return true;
  } catch (error) {
    diagEvent('voice.join-failed', { error });
    if (isStale()) return false;
    if (!retry) tellFailure(error);
    await (retry ? engine.leave(false, false, true) : engine.leave(false));
    return false;
  }
}

/** Null when another join or a leave has begun meanwhile: that one also takes the room down. */
async function enterRoom(
  engine: VoiceEngine,
  serverId: Id | null,
  channelId: Id,
  isStale: () => boolean,
): Promise<VoiceRoom | null> {
  const { url, token, own_room, ...told } = await restApi.voiceToken(channelId);
  if (isStale()) return null;
  const afk = told.afk ?? isAfkChannel(serverId, channelId);
  const canSpeak = told.can_speak && !afk;
  voiceSessionStore.getState().set({ afk, canSpeak, canStream: told.can_stream && !afk });

  const audio = audioStore.getState();
  if (canSpeak && usesDfn3(audio)) {
    prewarmDfnChain(engine.captureContext(), audio.dfnLevel).catch(() => {});
  }
  const {
    noise,
    hifi,
    voiceEq,
    inputMode,
    echoCancellation: aec,
    autoGainControl: agc,
    outputVolume,
  } = audio;
  diagEvent('voice.join', { channelId, url, noise, hifi, voiceEq, inputMode, aec, agc, outputVolume });
  // Not waited for: Firefox lists devices only while its window is in front.
  void checkOutputDevice();

  engine.playbackCtx = new AudioContext({ latencyHint: 'interactive', sampleRate: 48_000 });
  // The media library wakes it, and one that is still waking up can't be put to sleep.
  engine.playbackCtx.onstatechange = () => engine.syncPlaybackCtx();
  retellFailures(engine.playbackCtx);
  const room = (engine.room = newRoom(engine.playbackCtx));
  engine.bindRoom(room);
  engine.openAudience(own_room);
  await connectRoom(room, url, token);
  if (isStale()) return null;
  engine.connectedRooms.add(room);
  engine.takeTracks();
  await room.startAudio().catch(() => {});
  if (isStale()) return null;
  engine.syncPlaybackCtx();
  return room;
}

/** The channel for those who are away: nobody speaks or hears there. */
export const isAfkChannel = (serverId: Id | null, channelId: Id | null): boolean => {
  const server = ClientStore.getState().servers.find(({ id }) => id === serverId);
  return Boolean(server?.afk_channel_id) && server?.afk_channel_id === channelId;
};

/** The user's own lists needn't wait for the server's word. */
function showMove(serverId: Id, channelId: Id): void {
  const { me, voiceStates, handle } = ClientStore.getState();
  const state = me && voiceStates[voiceStateKey({ server_id: serverId, user_id: me.id })];
  if (!state) return;
  const { muted, deafened } = voiceSessionStore.getState();
  const afk = isAfkChannel(serverId, channelId);
  handle({
    t: 'voice_state_update',
    d: {
      ...state,
      channel_id: channelId,
      streaming: false,
      video: false,
      afk,
      muted: muted || deafened || afk,
      deafened: deafened || afk,
    },
  });
}

function tellFailure(error: unknown): void {
  const message = messageOf(error);
  const trouble = /permission|notallowed/i.test(message)
    ? translate('Mikrofon izni verilmedi. Sistem ayarlarından KORVA’ya mikrofon izni ver.')
    : /could not establish pc/i.test(message)
      ? blockedText()
      : /fetch|network|websocket|could not establish/i.test(message)
        ? translate('Ses sunucusuna ulaşılamadı. Nedenini, Korva sunucusunu çalıştıran kişi görebilir.')
        : adviceOn(error);
  // A server that refuses says why itself, and may speak of permissions that have nothing to do with the microphone.
  toast.error(translate('Ses kanalına bağlanılamadı'), { description: apiErrorText(error, trouble) });
}
