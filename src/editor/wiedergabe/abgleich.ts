import { begrenzt } from '../../lib/begrenzt.ts';
import type { Einsatz } from '../../lib/wiedergabe/einsatz.ts';
import { zeigtBild } from './elementbild.ts';
import { klangSetzen } from './klangkette.ts';
import { messVersatz, messVideo, zaehlSprung } from './messung.ts';
import { nachlaufrate } from './nachlauf.ts';
import { halteBei, springe, springtNoch, sprungdauer, sucheVergessen } from './sprung.ts';
import type { Stellung } from './stellung.ts';

/** Seconds at normal speed by which an element may stray from the clock before it has to jump. */
const SPRUNGWEIT = 0.25;
/** A silent one that is behind has longer: the clock waits for it, and a jump costs more than it brings. */
const SPRUNGWEIT_STUMM = 0.5;

/** The speeds that browsers can play. */
const RATE_MIN = 0.0625;
const RATE_MAX = 16;

/**
 * Keeps a video element in step with the clock: its place, speed and sound, and whether it plays. Gives the seconds
 * by which one in full swing is behind. While the film `wartet` for others, it goes on soon from about where it is.
 */
export function medienAbgleichen(
  video: HTMLVideoElement,
  einsatz: Einsatz,
  { um, wartet }: Pick<Stellung, 'um' | 'wartet'>,
): number | null {
  const { quellzeit, lautstaerke, laeuft, clip } = einsatz;
  const hoerbar = lautstaerke > 0;
  if (video.muted === hoerbar) video.muted = !hoerbar;
  if (!laeuft) {
    video.pause();
    // If it looked for the exact place, the film would have to wait for that, too.
    const nah = Math.abs(quellzeit - video.currentTime) <= SPRUNGWEIT_STUMM;
    if (!wartet || !nah) halteBei(video, quellzeit);
    return null;
  }

  if (hoerbar) klangSetzen(video, einsatz, lautstaerke);
  sucheVergessen(video);
  // A file that is over before its clip keeps its last picture, as in the film; to play it would begin anew.
  if (video.ended && quellzeit > video.currentTime - SPRUNGWEIT) return null;
  messVideo(video);
  messVersatz(video.currentTime, quellzeit);
  const tonhoehe = clip.tonhoehe !== false;
  if (video.preservesPitch !== tonhoehe) video.preservesPitch = tonhoehe;
  const tempo = begrenzt(Math.round(einsatz.tempo * 100) / 100, RATE_MIN, RATE_MAX);
  // A busy page comes late to its frames, and the element has gone on meanwhile.
  const jetzt = quellzeit + (tempo * (performance.now() - um)) / 1000;
  const rueckstand = (jetzt - video.currentTime) / Math.max(1, tempo);
  const weit = rueckstand > 0 && !hoerbar ? SPRUNGWEIT_STUMM : SPRUNGWEIT;
  if (Math.abs(rueckstand) <= weit) {
    const rate = begrenzt(nachlaufrate(tempo, video.playbackRate, rueckstand, hoerbar), RATE_MIN, RATE_MAX);
    if (video.playbackRate !== rate) video.playbackRate = rate;
  } else if (!springtNoch(video)) {
    // The film goes on while the element looks for its place.
    springe(video, jetzt + tempo * sprungdauer(video));
    zaehlSprung();
  }
  const imGang = !video.paused && (video.seeking || zeigtBild(video));
  // A refusal to play leaves a silent picture that follows by jumps.
  if (video.paused) video.play().catch(() => {});
  return imGang ? rueckstand : null;
}
