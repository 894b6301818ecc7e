import { wuerfelTextAus } from '../../../src/lib/farbe/cubetext.ts';
import { mischungBei } from '../../../src/lib/farbe/farbverlauf.ts';
import { type Korrekturstufe, korrekturBei } from '../../../src/lib/farbe/korrektur.ts';
import type { Farbwuerfel } from '../../../src/lib/farbe/wuerfel.ts';
import type { Quellfarbe } from '../../../src/lib/projekt/farbtypen.ts';
import type { Clip } from '../../../src/lib/projekt/typen.ts';
import type { Sekunden } from '../../../src/lib/sekunden.ts';
import type { Filmlauf } from '../lauf.ts';

/** Frames in which the same colours are mixed: all stages of a grade at two colour keyframes. */
export interface Farbabschnitt {
  /** Frames of the film; `bis` is the first one after them. */
  von: number;
  bis: number;
  a: readonly Korrekturstufe[];
  b: readonly Korrekturstufe[];
  /** How much of the second each frame has. */
  anteile: number[];
}

/** The colours of a clip from a frame of the film on; `zeiten` are the clip times of the frames. */
export function farbabschnitte(
  clip: Clip,
  von: number,
  zeiten: readonly Sekunden<'clip'>[],
  kamera?: Quellfarbe,
): Farbabschnitt[] {
  const bei = (zeit: number) => korrekturBei(clip, zeit, kamera);
  const abschnitte: (Farbabschnitt & { kf: readonly unknown[] })[] = [];
  zeiten.forEach((zeit, i) => {
    const mischung = mischungBei(clip.farbKf ?? [], zeit);
    const kf = [mischung?.a, mischung?.b];
    const letzter = abschnitte.at(-1);
    if (letzter && kf.every((einer, k) => einer === letzter.kf[k])) {
      letzter.anteile.push(mischung?.anteil ?? 0);
      letzter.bis += 1;
    } else {
      const [a, b] = mischung ? [bei(mischung.a.t), bei(mischung.b.t)] : [bei(zeit), []];
      abschnitte.push({ von: von + i, bis: von + i + 1, a, b, anteile: [mischung?.anteil ?? 0], kf });
    }
  });
  return abschnitte;
}

const texte = new WeakMap<Farbwuerfel, string>();

function tabelle(lauf: Filmlauf, wuerfel: Farbwuerfel): string {
  const text = texte.get(wuerfel) ?? wuerfelTextAus(wuerfel);
  texte.set(wuerfel, text);
  return `lut3d=file=${lauf.datei(text, 'cube')}:interp=trilinear`;
}

const zahl = (wert: number) => String(Math.round(wert * 10_000) / 10_000 + 0);

/** Gives a picture the colours of one stage, inside its window or outside, or tells by them what that blurs. */
export function faerben(
  lauf: Filmlauf,
  marke: string,
  abschnitte: readonly Farbabschnitt[],
  stufe: number,
  seite: 'innen' | 'aussen' | 'auswahl',
): string {
  const { graph } = lauf;
  // Half a frame before its time, so that no rounding touches it.
  const ab = (frame: number) => Math.max(0, lauf.zeit(frame - 0.5)).toFixed(6);
  return abschnitte.reduce((bild, { von, bis, a, b, anteile }) => {
    const [eine, andere] = [a[stufe]?.[seite] ?? null, b[stufe]?.[seite] ?? null];
    const wann = abschnitte.length > 1 ? `:enable='between(t,${ab(von)},${ab(bis)})'` : '';
    const durch = (wuerfel: Farbwuerfel | null) => (wuerfel ? [tabelle(lauf, wuerfel) + wann] : []);
    if (eine === andere || anteile.every((anteil) => anteil === 0))
      return eine ? graph.kette([bild], ...durch(eine)) : bild;

    const [links, rechts] = graph.kopien(bild, 2);
    const name = graph.marke();
    const befehle = anteile.map(
      (anteil, i) => `${ab(von + i)} mix@${name} weights '${zahl(1 - anteil)} ${zahl(anteil)}';\n`,
    );
    const steuern = `sendcmd=f=${lauf.datei(befehle.join(''))}`;
    const seiten = [graph.kette([links], ...durch(eine)), graph.kette([rechts], ...durch(andere), steuern)];
    return graph.kette(seiten, `mix@${name}=inputs=2:weights='1 0'${wann}`);
  }, marke);
}
