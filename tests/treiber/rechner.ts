import { type CDPSession, chromium } from 'playwright-core';
import type { Velmo } from './velmo.ts';

/** The invisible compute page, which the browser shows to none of its ordinary drivers. */
export interface Rechnerseite {
  /** Has the page compute an expression; what takes long doesn't hold the caller up. */
  rechnen(ausdruck: string): Promise<unknown>;
  abstuerzen(): Promise<void>;
}

export async function rechnerseite(velmo: Velmo): Promise<Rechnerseite> {
  const browser = await chromium.connectOverCDP(velmo.fernsteuerung);
  const leitung = await browser.newBrowserCDPSession();
  const { targetInfos } = await leitung.send('Target.getTargets');
  const ziele = targetInfos.filter(({ url }) => url.endsWith('/rechner.html'));
  if (ziele.length === 0) throw new Error('Es läuft keine Rechenseite.');
  // One that was killed a moment ago is still listed, but answers no more.
  return Promise.any(
    ziele.map(async ({ targetId }) => {
      const seite = await ansprechen(leitung, targetId);
      await seite.rechnen('1');
      return seite;
    }),
  );
}

async function ansprechen(leitung: CDPSession, targetId: string): Promise<Rechnerseite> {
  // Its messages come in an envelope, since the test library knows no such page.
  const { sessionId } = await leitung.send('Target.attachToTarget', { targetId });
  const wartend = new Map<number, (antwort: { result?: { result?: { value?: unknown } } }) => void>();
  leitung.on('Target.receivedMessageFromTarget', ({ message, sessionId: von }) => {
    if (von !== sessionId) return;
    const antwort = JSON.parse(message);
    wartend.get(antwort.id)?.(antwort);
  });
  let nr = 0;
  const senden = async (method: string, params: object = {}) => {
    const id = ++nr;
    const antwort = new Promise<{ result?: { result?: { value?: unknown } } }>((fertig) => {
      wartend.set(id, fertig);
    });
    await leitung.send('Target.sendMessageToTarget', {
      sessionId,
      message: JSON.stringify({ id, method, params }),
    });
    return { antwort };
  };
  return {
    rechnen: async (expression) => {
      const { antwort } = await senden('Runtime.evaluate', {
        expression,
        returnByValue: true,
        awaitPromise: true,
      });
      return (await antwort).result?.result?.value;
    },
    abstuerzen: async () => void (await senden('Page.crash')),
  };
}
