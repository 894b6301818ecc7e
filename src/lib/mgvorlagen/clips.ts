import { neuerClip } from '../clip/bauen.ts';
import { CLIPFARBE } from '../clip/standard.ts';
import { trimmen } from '../clip/trimmen.ts';
import { neueId } from '../projekt/id.ts';
import { STANDARD_TEXTSTIL } from '../projekt/standard.ts';
import type { StickerStil, TextStil } from '../projekt/stile.ts';
import type { Clip, Keyframe, KfKarte } from '../projekt/typen.ts';
import { STICKER_STANDARD } from '../sticker/standard.ts';
import { textStilBasis } from '../textvorlagen/aussehen.ts';
import { kurzeKante, laengenMal } from '../textvorlagen/vorlage.ts';
import { mgStandardTexte } from './tabelle.ts';
import type { MgTeil, MgVorlagenEintrag } from './typen.ts';

/** The frame that the templates are meant for. */
const RAHMEN = { width: 1920, height: 1080 };

/** Seconds that every part lasts at least. */
const MINDESTENS = 0.2;

/** A clip of a template, and the layer on whose track it belongs. */
export interface MgClip {
  ebene: number;
  clip: Clip;
}

interface Einsatz {
  start: number;
  /** By the keys of the template's fields; one that is empty or missing gets its default. */
  texte: Readonly<Record<string, string>>;
  farbe: string;
  /** Frame of the project. */
  rahmen: { width: number; height: number };
  /** Seconds that it lasts; without it as long as the template. What goes out does so at its end. */
  dauer?: number;
}

/**
 * The clips of a template, still without a track. In a frame of another shape or size the composition keeps its
 * proportions and lies about its own point.
 */
export function mgClips(
  vorlage: MgVorlagenEintrag,
  { start, texte, farbe, rahmen, dauer = vorlage.dauer }: Einsatz,
): MgClip[] {
  const eingetragen = Object.entries(texte).filter(([, text]) => text.trim());
  const teile = vorlage.teile({ ...mgStandardTexte(vorlage), ...Object.fromEntries(eingetragen) }, farbe);
  const faktor = kurzeKante(rahmen.width, rahmen.height) / RAHMEN.height;
  const breiter = (faktor * RAHMEN.width) / rahmen.width;
  const hoeher = (faktor * RAHMEN.height) / rahmen.height;
  const [ankerX, ankerY] = vorlage.anker;
  const ort = ({ x, y }: { x: number; y: number }) => ({
    x: ankerX + (x - ankerX) * breiter,
    y: ankerY + (y - ankerY) * hoeher,
  });
  const wege = { posX: breiter, posY: hoeher, scale: 1, opacity: 1 };

  const text = (stil: TextStil & { x: number; y: number }): TextStil => ({
    ...STANDARD_TEXTSTIL,
    ...textStilBasis,
    ...stil,
    ...ort(stil),
    ...laengenMal(stil, faktor),
    size: Math.round((stil.size ?? 0) * faktor),
  });
  const sticker = (form: MgTeil['sticker'] & object): StickerStil => ({
    ...STICKER_STANDARD,
    ...form,
    ...ort(form),
    art: 'form',
    groesse: form.groesse * hoeher,
    strichstaerke: (form.strichstaerke ?? STICKER_STANDARD.strichstaerke) * hoeher,
    ...(form.laenge && { laenge: form.laenge * hoeher }),
  });

  const gebaut = (teil: MgTeil) =>
    neuerClip({
      trackId: '',
      start: start + teil.ab,
      type: teil.text ? 'text' : 'sticker',
      out: Math.max(MINDESTENS, vorlage.dauer - teil.ab),
      muted: true,
      label: teil.label,
      color: teil.text ? CLIPFARBE.text : CLIPFARBE.sticker,
      ...(teil.text && { text: text(teil.text) }),
      ...(teil.sticker && { sticker: sticker(teil.sticker) }),
      kf: Object.fromEntries(
        Object.entries(teil.kf).map(([feld, liste]) => [
          feld,
          amRand(liste, wege[feld as keyof typeof wege], vorlage.dauer - teil.ab),
        ]),
      ) satisfies KfKarte,
      ...(teil.vfx && {
        vfx: teil.vfx.map(({ art, werte }) => ({ id: neueId('vfx'), art, an: true, werte })),
      }),
    });
  return teile.map((teil) => ({
    ebene: teil.ebene,
    clip: trimmen(gebaut(teil), undefined, 'right', dauer - vorlage.dauer),
  }));
}

/** The way in another frame. What comes in the second half is the exit, and goes with the clip's end. */
const amRand = (liste: readonly Keyframe[], faktor: number, dauer: number): Keyframe[] =>
  liste.map((punkt) => ({
    ...punkt,
    v: punkt.v * faktor,
    ...(punkt.t > dauer / 2 && { amEnde: true as const }),
  }));
