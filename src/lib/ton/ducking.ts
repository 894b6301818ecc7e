import { kfListe } from '../keyframes/liste.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { faktorZuDb } from './klang.ts';
import { istHoerbar } from './stumm.ts';

/** What of a project is heard. */
export type Tonprojekt = Pick<Projekt, 'clips' | 'tracks' | 'assets'>;

/** A stretch in which somebody speaks over a clip, in seconds of the clip. */
export type Sprechfenster = [von: Sekunden<'clip'>, bis: Sekunden<'clip'>];

/** What is left of a clip's volume while somebody speaks. */
const DUCK_PEGEL = 0.28;
/** Seconds in which the volume falls before a window and comes back after it. */
export const DUCK_RAMPE = 0.18;

/** Decibels below full scale under which one hardly hears a recording, such as that of an empty room. */
const KAUM_HOERBAR = -38;

/** Pauses up to this many seconds don't bring the volume back. */
const LUECKE = 0.4;
const KUERZESTES_FENSTER = 0.05;

/** How loud a clip gets; one whose file nobody has measured yet counts as loud. */
function lautesteStelle(clip: Clip, { assets }: Tonprojekt): number {
  const punkte = kfListe(clip, 'volume').map(({ v }) => v);
  const pegel = assets[clip.assetId ?? '']?.pegel?.laut ?? 0;
  return pegel + faktorZuDb(Math.max(0, ...(punkte.length ? punkte : [clip.volume])));
}

/**
 * The stretches in which others speak over a clip that ducks. They begin and end where the speech does, also beside
 * the clip: a cut under speech is not heard. What nobody hears, or hardly, ducks nothing.
 */
export function duckFenster(projekt: Tonprojekt, musik: Clip): Sprechfenster[] {
  const hoerbar = istHoerbar(projekt);
  const spricht = (clip: Clip) =>
    !clip.ducking &&
    clip.trackId !== musik.trackId &&
    hoerbar(clip) &&
    lautesteStelle(clip, projekt) > KAUM_HOERBAR;
  const einzelne = projekt.clips
    .filter(spricht)
    .map((clip): Sprechfenster => [clip.start - musik.start, clipEnde(clip) - musik.start])
    .sort(([a], [b]) => a - b);

  const fenster: Sprechfenster[] = [];
  for (const [von, bis] of einzelne) {
    const letztes = fenster.at(-1);
    if (letztes && von <= letztes[1] + LUECKE) letztes[1] = Math.max(letztes[1], bis);
    else fenster.push([von, bis]);
  }
  const laenge = clipDauer(musik);
  return fenster.filter(
    ([von, bis]) => bis - von > KUERZESTES_FENSTER && bis + DUCK_RAMPE > 0 && von - DUCK_RAMPE < laenge,
  );
}

/** What the windows leave of the volume at clip time `u`. */
export function duckFaktor(fenster: readonly Sprechfenster[], u: Sekunden<'clip'>): number {
  const tiefen = fenster.map(([von, bis]) => Math.min(u - von, bis - u) + DUCK_RAMPE);
  return 1 - (1 - DUCK_PEGEL) * Math.min(1, Math.max(0, ...tiefen) / DUCK_RAMPE);
}
