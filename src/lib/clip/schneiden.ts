import { farbKfAusschnitt } from '../farbe/farbkeyframes.ts';
import { kfZeitVerschieben } from '../keyframes/karte.ts';
import { tabellenKfAusschnitt, tabellenWert } from '../keyframes/tabelle.ts';
import type { GradeWerte } from '../projekt/farbtypen.ts';
import type { Clip, Farbvariante } from '../projekt/typen.ts';
import { tempoKurveAusschnitt } from '../tempo/kurve.ts';
import { hatTempoKurve, quellPosition, quellZeitBei } from '../tempo/zeiten.ts';
import { blendenAnEnden } from './enden.ts';

/**
 * Moves everything that a clip keeps in clip time, so that each value stays at its moment when the clip
 * begins `um` seconds later. Nothing is lost on the way: moved back, all is as before. A new field in clip
 * time belongs here.
 */
export function clipzeitVerschieben(clip: Clip, um: number): Clip {
  const neu = farbeAb(clip, um);
  if (clip.varianteA) neu.varianteA = farbeAb(clip.varianteA, um);
  if (clip.varianteB) neu.varianteB = farbeAb(clip.varianteB, um);
  if (clip.zuschnittKf) neu.zuschnittKf = verschoben(clip.zuschnittKf, um);
  if (clip.kf) neu.kf = kfZeitVerschieben(clip.kf, um);
  if (clip.vfx) {
    neu.vfx = clip.vfx.map((glied) => (glied.kf ? { ...glied, kf: kfZeitVerschieben(glied.kf, um) } : glied));
  }
  if (clip.masken) {
    neu.masken = clip.masken.map((maske) =>
      maske.formen.length > 1 ? { ...maske, formen: verschoben(maske.formen, um) } : maske,
    );
  }
  if (clip.text?.worte) {
    const worte = clip.text.worte.map((wort) => ({ ...wort, von: wort.von - um, bis: wort.bis - um }));
    neu.text = { ...clip.text, worte };
  }
  return neu;
}

/**
 * Cuts everything that a clip keeps in clip time to the range from `von` to `bis`, or to its end. Whatever
 * takes a piece out of a clip calls this, so that each value in the piece is what it was at that moment.
 * Place and source range stay as they are. Where curves run into the range, the points outside stay.
 */
export function clipzeitAusschnitt(clip: Clip, von: number, bis?: number): Clip {
  const dauer = bis === undefined ? undefined : bis - von;
  const ab = clipzeitVerschieben(clip, von);
  const neu = zuschnittBis(farbeBis(ab, dauer), dauer);
  if (ab.varianteA) neu.varianteA = farbeBis(ab.varianteA, dauer);
  if (ab.varianteB) neu.varianteB = farbeBis(ab.varianteB, dauer);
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

function farbeAb<T extends Farbvariante>(stand: T, um: number): T {
  const neu = farbstandAb(stand, um);
  if (stand.farbKf) neu.farbKf = verschoben(stand.farbKf, um).map((kf) => farbstandAb(kf, um));
  return neu;
}

function farbeBis<T extends Farbvariante>(stand: T, dauer?: number): T {
  const neu = { ...stand };
  const farbKf = farbKfAusschnitt(stand.farbKf, 0, dauer);
  if (farbKf) neu.farbKf = farbKf;
  else delete neu.farbKf;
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

function zuschnittBis(clip: Clip, dauer?: number): Clip {
  const { zuschnitt, zuschnittFest, zuschnittKf = [] } = clip;
  const neu = { ...clip };
  const ausschnitt = tabellenKfAusschnitt(zuschnittKf, 0, dauer);
  if (ausschnitt) {
    neu.zuschnittKf = ausschnitt;
    return neu;
  }
  delete neu.zuschnittKf;
  // Behind its last point the crop stands still, away from where it would lie without any.
  if (zuschnitt && !zuschnittFest && zuschnittKf.length > 1) {
    const { x, y } = tabellenWert(zuschnittKf, 0);
    neu.zuschnitt = { ...zuschnitt, x, y };
  }
  return neu;
}

function verschoben<P extends { t: number }>(punkte: readonly P[], von: number): P[] {
  return punkte.map((punkt) => ({ ...punkt, t: punkt.t - von }));
}
