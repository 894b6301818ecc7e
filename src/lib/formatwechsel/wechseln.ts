import { begrenzt } from '../begrenzt.ts';
import type { Pixelmass } from '../bild/zelle.ts';
import { ausschnittBei } from '../bild/zuschnitt.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { quelleZuClipZeit } from '../tempo/zeiten.ts';
import { istGesperrt } from '../zeitachse/sperre.ts';
import { auflageInRahmen, kompositionsmitten } from './auflagen.ts';
import { bildclips } from './einfach.ts';
import { type Clipmotiv, einpassen } from './einpassen.ts';
import type { Formatwahl, Motivfund } from './typen.ts';

export type Formatinhalt = Pick<Projekt, 'settings' | 'tracks' | 'clips' | 'assets'>;

/** What another format makes of the open timeline, and how many pictures it has placed. */
export interface Formatergebnis extends Pick<Projekt, 'settings' | 'clips'> {
  bearbeitet: number;
  mitMotiv: number;
  /** Clips on locked tracks stay as they are. */
  gesperrt: number;
}

/** The subjects that were found in what a clip of a file shows. Of a new piece of a clip that is the nearest one. */
function motiveVon(clip: Clip, quelle: Pixelmass, funde: readonly Motivfund[]): Clipmotiv[] {
  const abstand = ({ zeit }: Motivfund) => Math.max(clip.in - zeit, zeit - clip.out, 0);
  const nahe = Math.min(...funde.map(abstand));
  const motive = funde.flatMap((fund) => {
    if (!fund.punkt || abstand(fund) > nahe) return [];
    const t = Math.max(0, quelleZuClipZeit(clip, fund.zeit));
    const { x, y, b, h } = ausschnittBei(clip, t, quelle);
    return [{ t, x: begrenzt((fund.punkt.x - x) / b, 0, 1), y: begrenzt((fund.punkt.y - y) / h, 0, 1) }];
  });
  // A shot that is used twice was searched twice.
  return motive.sort((a, b) => a.t - b.t);
}

/** Gives the open timeline a frame of another shape, in which its clips are laid anew. */
export function formatWechseln(
  { settings, tracks, clips, assets }: Formatinhalt,
  { breite, hoehe, fuellen, folgen }: Formatwahl,
  funde: readonly Motivfund[],
): Formatergebnis {
  const alt = { b: settings.width, h: settings.height };
  const neu = { b: breite, h: hoehe };
  const faktor = Math.min(neu.b / alt.b, neu.h / alt.h);
  const wechsel = { alt, neu, faktor, mitten: kompositionsmitten(clips) };
  const gesperrt = istGesperrt(tracks);
  const bilder = new Set(bildclips({ clips, tracks, assets }));
  const jeMedium = new Map<string, Motivfund[]>(clips.map(({ assetId }) => [assetId ?? '', []]));
  for (const fund of funde) jeMedium.get(fund.assetId)?.push(fund);
  const zahlen = { bearbeitet: 0, mitMotiv: 0, gesperrt: 0 };

  const gewechselt = (clip: Clip): Clip => {
    const { text, sticker } = clip;
    if (!bilder.has(clip) && !text && !sticker) return clip;
    if (gesperrt(clip)) {
      zahlen.gesperrt++;
      return clip;
    }
    if (text || sticker) return { ...clip, ...auflageInRahmen(clip, wechsel) };
    const { width, height } = assets[clip.assetId!]!;
    const quelle = width && height ? { b: width, h: height } : alt;
    const motive = motiveVon(clip, quelle, jeMedium.get(clip.assetId!)!);
    const { b, h } = ausschnittBei(clip, 0, quelle);
    const bild = { b: b * quelle.b, h: h * quelle.h };
    zahlen.bearbeitet++;
    if (motive.length) zahlen.mitMotiv++;
    return { ...clip, ...einpassen(clip, bild, { alt, neu, fuellen, folgen }, motive) };
  };
  return {
    clips: clips.map(gewechselt),
    settings: { ...settings, width: breite, height: hoehe },
    ...zahlen,
  };
}
