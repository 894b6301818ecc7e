import { begrenzt } from '../begrenzt.ts';
import type { Clip, Projekt, Uebergang } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { uebergangsDauerBegrenzen } from '../uebergaenge/dauer.ts';
import { clipsUnterKopf, EBENEN_TOLERANZ } from './unterkopf.ts';

/** A gap up to this many seconds comes from rounding; it never shows a frame of its own. */
const LUECKE = 0.01;

/** A transition that counts, with the two clips that it joins. */
export interface GeltenderUebergang {
  uebergang: Uebergang;
  a: Clip;
  b: Clip;
  /** The track on which its clips lie; the stored one may be from before they were moved. */
  spurId: string;
  /** Timeline times at which it begins and at which the left clip ends. */
  von: Sekunden<'film'>;
  bis: Sekunden<'film'>;
}

/** What a track shows at a time: a clip, or a transition in the place of its two clips. */
export type Bildteil =
  | { art: 'clip'; clip: Clip }
  | {
      art: 'uebergang';
      geltend: GeltenderUebergang;
      /** Only this one of its clips shows, the other side is empty. */
      nur?: Clip;
    };

type Schnitt = Pick<Projekt, 'clips' | 'transitions'>;

/** Whether one clip begins where the other one ends. */
export function stossenAneinander(a: Clip, b: Clip): boolean {
  const luecke = b.start - clipEnde(a);
  return luecke >= -EBENEN_TOLERANZ && luecke <= LUECKE;
}

/** What counted last, by transition: as long as its clips are the same, it stays the same record. */
const zuletzt = new WeakMap<Uebergang, GeltenderUebergang>();

function geltend(uebergang: Uebergang, a: Clip | undefined, b: Clip | undefined): GeltenderUebergang | null {
  if (!a || !b || a.disabled || b.disabled || a.trackId !== b.trackId || !stossenAneinander(a, b))
    return null;
  const bekannt = zuletzt.get(uebergang);
  if (bekannt?.a === a && bekannt.b === b) return bekannt;
  const bis = clipEnde(a);
  const von = bis - uebergangsDauerBegrenzen(uebergang.duration, a, b);
  const neu = { uebergang, a, b, spurId: a.trackId, von, bis };
  zuletzt.set(uebergang, neu);
  return neu;
}

const KEINE: readonly GeltenderUebergang[] = [];

/** What was found for a list of clips. Stored records never change; drafts of them would. */
const gefunden = new WeakMap<
  readonly Clip[],
  { transitions: readonly Uebergang[]; liste: GeltenderUebergang[] }
>();

/**
 * The transitions that count, in the project's order: both clips exist, are switched on, lie on one track and
 * touch. The others stay in the project and count again when their clips are put back together.
 */
export function geltendeUebergaenge({ clips, transitions }: Schnitt): readonly GeltenderUebergang[] {
  if (!transitions.length) return KEINE;
  const bekannt = gefunden.get(clips);
  if (bekannt?.transitions === transitions) return bekannt.liste;
  const beteiligte = new Set(transitions.flatMap(({ aClipId, bClipId }) => [aClipId, bClipId]));
  const jeId = new Map(clips.filter(({ id }) => beteiligte.has(id)).map((clip) => [clip.id, clip]));
  const liste = transitions
    .map((uebergang) => geltend(uebergang, jeId.get(uebergang.aClipId), jeId.get(uebergang.bClipId)))
    .filter((einer) => einer !== null);
  gefunden.set(clips, { transitions, liste });
  return liste;
}

/** The transition that a track shows at a time. */
export function uebergangUnterKopf(
  schnitt: Schnitt,
  spurId: string,
  zeit: Sekunden<'film'>,
): GeltenderUebergang | null {
  return (
    geltendeUebergaenge(schnitt).find(
      (einer) => einer.spurId === spurId && einer.von <= zeit && zeit <= einer.bis,
    ) ?? null
  );
}

/** How far a transition has come at a time, from 0 to 1. */
export const uebergangsstand = ({ von, bis }: GeltenderUebergang, zeit: Sekunden<'film'>): number =>
  begrenzt((zeit - von) / (bis - von), 0, 1);

/** Seconds before the cut at which the outgoing clip stays: from there on, the frame after its last would show. */
const LETZTES_BILD = 0.01;

/** A clip of a transition with the timeline time at which it is shown, and whether it moves. */
export interface Uebergangsseite {
  clip: Clip;
  zeit: Sekunden<'film'>;
  laeuft: boolean;
}

/** Both clips of a transition at a time. The incoming one shows its first frame until the cut. */
export function uebergangsSeiten(
  { a, b, bis }: GeltenderUebergang,
  zeit: Sekunden<'film'>,
): [a: Uebergangsseite, b: Uebergangsseite] {
  const letztes = bis - LETZTES_BILD;
  return [
    { clip: a, zeit: Math.min(zeit, letztes), laeuft: zeit <= letztes },
    { clip: b, zeit: Math.max(zeit, b.start), laeuft: zeit >= b.start },
  ];
}

/** What a track shows at a time, the lowest first. A transition stands where the first of its clips would. */
export function spurbild(schnitt: Schnitt, spurId: string, zeit: Sekunden<'film'>): Bildteil[] {
  const clips = clipsUnterKopf(schnitt, spurId, zeit);
  const laufend = uebergangUnterKopf(schnitt, spurId, zeit);
  const beteiligt = ({ id }: Clip) => id === laufend?.a.id || id === laufend?.b.id;
  const stelle = clips.findIndex(beteiligt);
  return clips.flatMap((clip, i): Bildteil[] => {
    if (!laufend || !beteiligt(clip)) return [{ art: 'clip', clip }];
    return i === stelle ? [{ art: 'uebergang', geltend: laufend }] : [];
  });
}
