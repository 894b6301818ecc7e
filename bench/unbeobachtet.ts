import { once } from 'node:events';
import { WebSocket } from 'ws';

/**
 * Runs a function in a page while nobody listens to its network. The test library does, and reading a long
 * post along takes it longer than the post itself.
 */
export async function unbeobachtet<W, T>(
  fernsteuerung: string,
  ursprung: string,
  tun: (wert: W) => Promise<T>,
  wert: W,
): Promise<T> {
  const leitung = new WebSocket(fernsteuerung);
  await once(leitung, 'open');
  const senden = async (method: string, params = {}, sessionId?: string) => {
    leitung.send(JSON.stringify({ id: 1, method, params, sessionId }));
    for (;;) {
      const nachricht = JSON.parse(String((await once(leitung, 'message'))[0]));
      if (nachricht.id === 1) return nachricht.result;
    }
  };
  const { targetInfos } = await senden('Target.getTargets');
  const { targetId } = targetInfos.find(({ url }: { url: string }) => url.startsWith(ursprung));
  const { sessionId } = await senden('Target.attachToTarget', { targetId, flatten: true });
  const expression = `(${tun})(${JSON.stringify(wert)})`;
  const wie = { expression, awaitPromise: true, returnByValue: true };
  const { result } = await senden('Runtime.evaluate', wie, sessionId);
  leitung.close();
  return result.value;
}
