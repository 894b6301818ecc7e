import { farbKfAusschnitt } from '../farbe/farbkeyframes.ts';
import { kfZeitVerschieben } from '../keyframes/karte.ts';
import { tabellenKfAusschnitt, tabellenWert } from '../keyframes/tabelle.ts';
import type { GradeWerte } from '../projekt/farbtypen.ts';
import type { Clip, Farbvariante } from '../projekt/typen.ts';
import { tempoKurveAusschnitt } from '../tempo/kurve.ts';
import { hatTempoKurve, quellPosition, quellZeitBei } from '../tempo/zeiten.ts';
import { blendenAnEnden } from './enden.ts';

/**
 * Cuts everything that a clip keeps in clip time to the range from `von` to `bis`, or to its end. Whatever
 * takes a piece out of a clip calls this, so that each value in the piece is what it was at that moment.
 * Place and source range stay as they are. A new field in clip time belongs here.
 */
export function clipzeitAusschnitt(clip: Clip, von: number, bis?: number): Clip {
  const neu = farbeAusschnitt(clip, von, bis);
  if (clip.varianteA) neu.varianteA = farbeAusschnitt(clip.varianteA, von, bis);
  if (clip.varianteB) neu.varianteB = farbeAusschnitt(clip.varianteB, von, bis);
  delete neu.zuschnittKf;
  Object.assign(neu, zuschnittAusschnitt(clip, von, bis));

  // These keep the points outside the range: a curve that runs into it needs them, and so does an undone trim.
  if (clip.kf) neu.kf = kfZeitVerschieben(clip.kf, von);
  if (clip.vfx) {
    neu.vfx = clip.vfx.map((glied) =>
      glied.kf ? { ...glied, kf: kfZeitVerschieben(glied.kf, von) } : glied,
    );
  }
  if (clip.masken) {
    neu.masken = clip.masken.map((maske) =>
      maske.formen.length > 1 ? { ...maske, formen: verschoben(maske.formen, von) } : maske,
    );
  }
  if (clip.text?.worte) {
    const worte = clip.text.worte.map((wort) => ({ ...wort, von: wort.von - von, bis: wort.bis - von }));
    neu.text = { ...clip.text, worte };
  }
  return neu;
}

/** The piece of a clip from one clip time to another, or to its end, where it stood on the timeline. */
export function clipAusschnitt(clip: Clip, von: number, bis?: number): Clip {
  const neu = clipzeitAusschnitt(clip, von, bis);
  neu.start = clip.start + von;
  neu.in = quellZeitBei(clip, von);
  if (bis !== undefined) neu.out = quellZeitBei(clip, bis);
  if (hatTempoKurve(clip)) {
    const position = (quellzeit: number) => quellPosition(clip, quellzeit);
    neu.tempoKurve = tempoKurveAusschnitt(clip.tempoKurve, position(neu.in), position(neu.out));
  }
  return neu;
}

/** Both parts of a clip that is cut at a time of the timeline. Only the right one gets the new id. */
export function clipTeilen(clip: Clip, zeit: number, neueId: string): { links: Clip; rechts: Clip } {
  const schnitt = zeit - clip.start;
  const rechts = { ...clipAusschnitt(clip, schnitt), id: neueId, start: zeit };
  return {
    links: blendenAnEnden(clipAusschnitt(clip, 0, schnitt), true, false),
    rechts: blendenAnEnden(rechts, false, true),
  };
}

function farbeAusschnitt<T extends Farbvariante>(stand: T, von: number, bis?: number): T {
  const neu = farbstandAb(stand, von);
  const farbKf = farbKfAusschnitt(stand.farbKf, von, bis);
  if (farbKf) neu.farbKf = farbKf.map((kf) => ({ ...kf, ...farbstandAb(kf, von) }));
  return neu;
}

/** The window of every correction step follows its path in clip time. */
function farbstandAb<T extends Pick<Farbvariante, 'grade' | 'gradeKnoten'>>(stand: T, von: number): T {
  const neu = { ...stand };
  if (stand.grade) neu.grade = fensterAb(stand.grade, von);
  if (stand.gradeKnoten) {
    neu.gradeKnoten = stand.gradeKnoten.map((knoten) => ({ ...knoten, werte: fensterAb(knoten.werte, von) }));
  }
  return neu;
}

function fensterAb(werte: GradeWerte, von: number): GradeWerte {
  const { fenster } = werte;
  if (!fenster?.verlauf?.length) return werte;
  return { ...werte, fenster: { ...fenster, verlauf: verschoben(fenster.verlauf, von) } };
}

function zuschnittAusschnitt(
  { zuschnitt, zuschnittFest, zuschnittKf = [] }: Clip,
  von: number,
  bis?: number,
): Pick<Clip, 'zuschnitt' | 'zuschnittKf'> {
  const ausschnitt = tabellenKfAusschnitt(zuschnittKf, von, bis);
  if (ausschnitt) return { zuschnittKf: ausschnitt };
  // Behind its last point the crop stands still, away from where it would lie without any.
  if (!zuschnitt || zuschnittFest || zuschnittKf.length < 2) return {};
  const { x, y } = tabellenWert(zuschnittKf, von);
  return { zuschnitt: { ...zuschnitt, x, y } };
}

function verschoben<P extends { t: number }>(punkte: readonly P[], von: number): P[] {
  return punkte.map((punkt) => ({ ...punkt, t: punkt.t - von }));
}
