/*
 * Opens a message as a small page and turns what happens to it into a button index. A press, a
 * closed window and the signal all settle one promise; the first of them counts, and later ones
 * change nothing.
 */
import { SCHALE } from '../../../src/lib/leitung/schalenkanaele.ts';
import type { Browserfenster, Eigennotizen } from '../fenster/fenster.ts';
import type { Lagewunsch } from '../fenster/lage.ts';
import type { Meldung } from '../schale.ts';

const BREITE = 460;

type Fenstermacher = (auftrag: Lagewunsch, beigabe: unknown, eigene: Eigennotizen) => Promise<Browserfenster>;

/** Shows a message in a window of its own, so that it works without any other, and waits for its answer. */
export async function meldungZeigen(
  oeffnen: Fenstermacher,
  meldung: Meldung,
  erledigt: AbortSignal,
  davor?: number,
): Promise<number> {
  let antworten: (wert: unknown) => void = () => {};
  const antwort = new Promise<unknown>((fertig) => {
    antworten = fertig;
  });
  const offen = oeffnen(
    {
      art: 'meldung',
      seite: 'meldung.html',
      titel: meldung.titel,
      breite: BREITE,
      hoehe: 200,
      groesseFest: true,
      rahmen: false,
      immerVorn: davor === undefined,
      inTaskleiste: davor === undefined,
      hintergrund: '#0e121b',
      sichtbar: true,
      davor,
    },
    meldung,
    {
      [SCHALE.antwort]: antworten,
      [SCHALE.bereit]: async (hoehe) => {
        // The page may report while `oeffnen` is still loading it, so this waits for the window
        // before setting its height.
        const fenster = await offen;
        await fenster.hoeheSetzen(Number(hoehe));
        await fenster.zeigen();
      },
    },
  );
  const fenster = await offen;
  fenster.auf('schliessenWollen', () => antworten(null));
  fenster.auf('geschlossen', () => antworten(null));
  // A signal that fired while the window was opening sends no further event, so its state is
  // checked here.
  if (erledigt.aborted) antworten(null);
  erledigt.addEventListener('abort', () => antworten(null), { once: true });
  const knopf = await antwort;
  await fenster.schliessen();
  // With two buttons only 0 and 1 pass; null or 2 gives `abbruch`.
  return typeof knopf === 'number' && knopf in meldung.knoepfe ? knopf : meldung.abbruch;
}
