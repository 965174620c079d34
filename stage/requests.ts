/** Answers the pages' own scheme, and lets the host refuse where a page wants to go. */
import { fromBrowser } from './addresses.ts';
import { devTools } from './browser.ts';
import { WebContents } from './contents.ts';
import { protocol } from './session.ts';

export async function answerRequests(): Promise<void> {
  const browser = devTools();
  browser.on(
    'Fetch.requestPaused',
    async ({ requestId, request, frameId, resourceType, redirectedRequestId }) => {
      const page = resourceType === 'Document' && WebContents.fromDevToolsTargetId(frameId);
      if (page && !page.mayNavigate(request.url, !!redirectedRequestId)) {
        await browser.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
        return;
      }
      const url = fromBrowser(request.url);
      if (url === request.url) {
        // Servers are to see the origin that they will see from Electron.
        const headers = Object.entries(request.headers).map(([name, value]) => ({
          name,
          value: name.toLowerCase() === 'origin' ? fromBrowser(value) : value,
        }));
        await browser.send('Fetch.continueRequest', { requestId, headers });
        return;
      }
      const response = await protocol.answer(url, request.method);
      await browser.send('Fetch.fulfillRequest', {
        requestId,
        responseCode: response.status || 500,
        responseHeaders: [...response.headers].map(([name, value]) => ({ name, value })),
        body: Buffer.from(await response.arrayBuffer()).toString('base64'),
      });
    },
  );
  // Asked of the browser as a whole, so that workers are answered as well.
  await browser.send('Fetch.enable', {
    patterns: [
      { urlPattern: 'http://*.localhost/*' },
      ...(['Document', 'Fetch', 'XHR'] as const).map((resourceType) => ({ resourceType })),
    ],
  });
}
