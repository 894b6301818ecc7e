import { begrenzt } from '../begrenzt.ts';
import { UEBERGAENGE } from './tabelle.ts';

/**
 * The kind that passes through grey. FFmpeg has it, too, but leaves the greys of pictures in RGB to chance: there it is a
 * crossfade of pictures that lose their colours (`farbreste`).
 */
export const UEBER_GRAU = 'fadegrays';

/** The curve of a soft edge, as in the monitor. */
const weich = (anteil: number) => {
  const t = begrenzt(anteil, 0, 1);
  return t * t * (3 - 2 * t);
};

/** Shares of their colours that the old and the new picture have on the way through grey, at a progress from 0 to 1. */
export const farbreste = (stand: number): [alt: number, neu: number] => [
  weich(1 - stand / 0.2),
  weich(stand / 0.8),
];

/**
 * The options by which FFmpeg's `xfade` shows a type. `bekannte` are the types that the installed version names itself.
 * Both inputs must be in `gbrap` with premultiplied alpha: only then colours and transparent borders fade as the monitor
 * shows them.
 */
export function xfadeOptionen(type: string, bekannte: ReadonlySet<string>): string {
  const zeile = UEBERGAENGE.find((eine) => eine.type === type);
  // What only a newer Velmo knows is a crossfade in the monitor, too.
  if (!zeile || type === UEBER_GRAU) return 'transition=fade';
  if (bekannte.has(type)) return `transition=${type}`;
  if (zeile.film) return `transition=custom:expr='${zeile.film}'`;
  throw new Error(
    `Den Übergang „${zeile.label}" kann das installierte FFmpeg nicht. Nimm einen anderen oder aktualisiere FFmpeg.`,
  );
}
