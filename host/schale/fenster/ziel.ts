import { randomBytes } from 'node:crypto';
import { befristet } from '../../auftraege/befristet.ts';
import type { Browser } from '../browser/browser.ts';
import type { Protokoll } from '../protokoll/protokoll.ts';
import type { Fensterart } from '../schale.ts';
import { LEERE_ROUTE } from '../server/server.ts';
import type { Anzeige } from '../x11/anzeige.ts';

/** Where a window's page runs, and its window of the X server when we have the frame in hand. */
export interface Ziel {
  ziel: string;
  sitzung: string;
  kennung: string;
  x11: { anzeige: Anzeige; fenster: number } | null;
}

const FRIST_MS = 20_000;
const KEIN_FENSTER = 'Der Browser öffnet kein Fenster.';

/** Opens a window on an empty page of our origin, out of sight where that is possible. */
export async function zielOeffnen(
  browser: Browser,
  ursprung: string,
  art: Fensterart,
  anzeige: Anzeige | null,
): Promise<Ziel> {
  const { protokoll } = browser;
  const kennung = randomBytes(12).toString('hex');
  // The browser names and remembers an app window by its path, so that stays the same for each kind.
  const pfad = `${LEERE_ROUTE}${art}`;
  const adresse = `${ursprung}${pfad}?${kennung}`;
  const gefunden = befristet(erwarten(protokoll, kennung), FRIST_MS, KEIN_FENSTER);
  // The compute page never has a window.
  const gefangen = art === 'rechner' ? undefined : anzeige?.abfangen(pfad.replaceAll('/', '_'));
  const bestellt =
    art === 'rechner'
      ? protokoll.senden('Target.createTarget', { url: adresse, hidden: true })
      : browser.fensterOeffnen(adresse);
  // The window often stands before its order is done.
  const ziel = await Promise.race([gefunden, bestellt.then(() => gefunden)]);
  const { sessionId } = await protokoll.senden('Target.attachToTarget', { targetId: ziel, flatten: true });
  const x11 =
    anzeige && gefangen ? { anzeige, fenster: await befristet(gefangen, FRIST_MS, KEIN_FENSTER) } : null;
  return { ziel, sitzung: sessionId, kennung, x11 };
}

/** Waits for the page whose address carries this mark. */
function erwarten(protokoll: Protokoll, kennung: string): Promise<string> {
  return new Promise((fertig) => {
    const pruefen = ({ targetInfo }: { targetInfo: { targetId: string; url: string } }) => {
      if (!targetInfo.url.endsWith(kennung)) return;
      for (const weg of abos) weg();
      fertig(targetInfo.targetId);
    };
    const abos = [
      protokoll.auf('Target.targetCreated', pruefen),
      protokoll.auf('Target.targetInfoChanged', pruefen),
    ];
  });
}
