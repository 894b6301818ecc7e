/*
 * Grades the pictures of an excerpt. The duration decides whether scene data is fetched, the plan
 * built from both gives the times at which stills are taken, and each still that loads is measured
 * for quality. The measurements, small grey copies for detecting motion and, if wanted, a picture
 * model's marks then go together into bildStelle, which yields the points and the text. The
 * counter of model answers lives in the closure and runs on across calls of one checker.
 */
import { velmo } from '../../bruecke/zugang.ts';
import type { Fortschritt } from '../../lib/arbeit.ts';
import { hatBewegung } from '../../lib/regie/bildguete.ts';
import { BILDSTELLEN_HOECHSTENS, bildStellenPlanen, langGenug } from '../../lib/regie/bildstellen.ts';
import { bildStelle } from '../../lib/shorts/bildurteil.ts';
import type { Bildeindruck } from '../../lib/shorts/stellen/typen.ts';
import { bildInhaltJeBild } from '../../modelle/bildinhalt.ts';
import { bildGueteVon, grauBild } from '../../zeichnen/bildguete.ts';
import { bildLaden } from '../../zeichnen/bildladen.ts';
import { bilderBei } from '../regie/materialmessung.ts';

/** Width in pixels at which two pictures are compared: a head is some of them. */
const KLEIN = 32;

export interface Bildpruefer {
  pruefen: (von: number, bis: number) => Promise<Bildeindruck | null>;
  /** How often the picture model has answered. */
  antworten: () => number;
}

/** Looks at excerpts of a recording. `mitModell` also asks what they show. */
export function bildprueferBauen(
  pfad: string,
  mitModell: boolean,
  signal: AbortSignal,
  melden: (stand: Fortschritt) => void,
): Bildpruefer {
  let antworten = 0;

  async function pruefen(von: number, bis: number): Promise<Bildeindruck | null> {
    const dauer = bis - von;
    // A failed scene query counts as no scenes, so the plan then rests on the duration alone.
    const szenen = langGenug(dauer) ? await velmo?.akteSzenen(pfad, von, bis).catch(() => null) : null;
    const plan = bildStellenPlanen({ dauer, szenen: szenen?.ok ? szenen.szenen : [] });
    // The plan counts from the start of the excerpt, the recording from its own: with von 40, a
    // place at 2.5 is fetched at 42.5.
    const zeiten = plan.stellen.map(({ zeit }) => von + zeit);
    const bilder = (await bilderBei(pfad, zeiten)).map(({ bild }) => bild);
    // Fetching the stills is not given the signal, so a cancellation during it takes effect here,
    // before the pictures are loaded and measured.
    signal.throwIfAborted();
    const geladene = await Promise.all(bilder.map(bildLaden));
    const messungen = geladene.map((bild) => bild && bildGueteVon(bild));
    const helligkeiten = messungen.flatMap((messung) => (messung ? messung.helligkeit : []));
    // Without a single measured picture there is nothing to judge; null says so instead of a low
    // grade.
    if (!helligkeiten.length) return null;
    const erkennen = async (fragen: readonly string[]) => {
      const gezeigte = bilder.slice(0, BILDSTELLEN_HOECHSTENS);
      const noten = await bildInhaltJeBild(gezeigte, fragen, { signal, melden });
      // An empty answer does not count, so antworten() tells whether the model really contributed.
      if (noten.length) antworten++;
      return noten;
    };
    const kleine = geladene.flatMap((bild) => (bild && grauBild(bild, KLEIN)) ?? []);
    const erkenner = mitModell ? erkennen : null;
    const { punkte, text } = await bildStelle(messungen, helligkeiten, erkenner, hatBewegung(kleine));
    return { punkte, text };
  }
  return { pruefen, antworten: () => antworten };
}
