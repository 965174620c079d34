/**
 * Some changes of an account give its session a new token, and the old one ends soon after. All tabs of the browser
 * share the session, so each of them has to hear of it.
 */
import { apiConfig } from './config.ts';

interface Renewal {
  before: string | null;
  token: string;
}

const tabs = new BroadcastChannel('korva.token');

export function takeRenewedToken(token: string): void {
  const renewal: Renewal = { before: apiConfig.token, token };
  apiConfig.token = token;
  tabs.postMessage(renewal);
}

// A tab may have another account, which keeps its token.
tabs.onmessage = ({ data }: MessageEvent<Renewal>) => {
  if (data.before === apiConfig.token) apiConfig.token = data.token;
};
