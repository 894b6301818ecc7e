/*
 * Rates the picture quality of a recording from a few of its pictures. Two functions choose the
 * times, one by scenes and one by fixed shares; gueteBei fetches, loads and rates the pictures for
 * both.
 */
import { velmo } from '../../bruecke/zugang.ts';
import { type Bildguete, bildGueteZusammen } from '../../lib/regie/bildguete.ts';
import { bildStellenPlanen, langGenug } from '../../lib/regie/bildstellen.ts';
import { bildGueteVon } from '../../zeichnen/bildguete.ts';
import { bildLaden } from '../../zeichnen/bildladen.ts';
import { bilderBei } from './materialmessung.ts';

/**
 * The fixed shares turn a dauer of 10 into 2, 5 and 8, and one of 0.3 into 0.1, 0.15 and 0.24.
 */
async function gueteBei(pfad: string, zeiten: readonly number[]): Promise<Bildguete | null> {
  const bilder = await bilderBei(pfad, zeiten);
  const geladene = await Promise.all(bilder.map(({ bild }) => bildLaden(bild)));
  return bildGueteZusammen(geladene.map((bild) => bild && bildGueteVon(bild)));
}

/** How sharp and how well exposed a recording is, by pictures from its scenes. */
export async function bildGueteMessen(pfad: string, dauer: number): Promise<Bildguete | null> {
  // A short recording, no bridge or a failed search all lead to an empty list of scenes, and the
  // plan is made without them.
  const szenen = langGenug(dauer) ? await velmo?.akteSzenen(pfad, 0, dauer).catch(() => null) : null;
  const plan = bildStellenPlanen({ dauer, szenen: szenen?.ok ? szenen.szenen : [] });
  return gueteBei(
    pfad,
    plan.stellen.map(({ zeit }) => zeit),
  );
}

/** The same by three fixed pictures, for scripts outside the editor. */
export const bildGuetePruefen = (pfad: string, dauer: number): Promise<Bildguete | null> =>
  gueteBei(
    pfad,
    [0.2, 0.5, 0.8].map((anteil) => Math.max(0.1, anteil * dauer)),
  );
