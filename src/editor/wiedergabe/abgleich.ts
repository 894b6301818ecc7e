import { begrenzt } from '../../lib/begrenzt.ts';
import type { Einsatz } from '../../lib/wiedergabe/einsatz.ts';
import { klangSetzen } from './klangkette.ts';
import { messVersatz, messVideo, zaehlSprung } from './messung.ts';
import { halteBei, springe, springtNoch, sprungdauer, sucheVergessen } from './sprung.ts';

/** Seconds at normal speed by which an element may stray from the clock before it has to jump. */
const SPRUNGWEIT = 0.25;

/**
 * An element that strays by more than `ab` seconds is faster or slower by up to the share `schub`, until it is back
 * with the clock. That is heard a little, so what is heard may stray farther and comes back slowly.
 */
const NACHLAUF = { hoerbar: { ab: 0.035, schub: 0.04 }, stumm: { ab: 0.03, schub: 0.25 } };
/** Close enough to go on at the plain speed. */
const EINGEHOLT = 0.008;

/** The speeds that browsers can play. */
const RATE_MIN = 0.0625;
const RATE_MAX = 16;

/** The speed at which an element plays that has `bisher` and is `rueckstand` seconds behind the clock. */
function nachlaufrate(tempo: number, bisher: number, rueckstand: number, hoerbar: boolean): number {
  const { ab, schub } = NACHLAUF[hoerbar ? 'hoerbar' : 'stumm'];
  const holtAuf = Math.sign(bisher - tempo) === Math.sign(rueckstand);
  if (Math.abs(rueckstand) <= (holtAuf ? EINGEHOLT : ab)) return tempo;
  // One speed until it is there: each change costs the browser a moment.
  return holtAuf ? bisher : tempo * (1 + Math.sign(rueckstand) * schub);
}

/**
 * Keeps a video element in step with the clock: its place, speed and sound, and whether it plays. Gives the seconds
 * by which a playing one is behind.
 */
export function medienAbgleichen(video: HTMLVideoElement, einsatz: Einsatz): number | null {
  const { quellzeit, lautstaerke, laeuft, clip } = einsatz;
  const hoerbar = lautstaerke > 0;
  if (video.muted === hoerbar) video.muted = !hoerbar;
  if (!laeuft) {
    video.pause();
    halteBei(video, quellzeit);
    return null;
  }

  if (hoerbar) klangSetzen(video, clip, lautstaerke);
  sucheVergessen(video);
  messVideo(video);
  messVersatz(video.currentTime, quellzeit);
  const tonhoehe = clip.tonhoehe !== false;
  if (video.preservesPitch !== tonhoehe) video.preservesPitch = tonhoehe;
  const tempo = begrenzt(Math.round(einsatz.tempo * 100) / 100, RATE_MIN, RATE_MAX);
  const rueckstand = (quellzeit - video.currentTime) / Math.max(1, tempo);
  if (Math.abs(rueckstand) <= SPRUNGWEIT) {
    const rate = begrenzt(nachlaufrate(tempo, video.playbackRate, rueckstand, hoerbar), RATE_MIN, RATE_MAX);
    if (video.playbackRate !== rate) video.playbackRate = rate;
  } else if (!springtNoch(video)) {
    // The film goes on while the element looks for its place.
    springe(video, quellzeit + tempo * sprungdauer(video));
    zaehlSprung();
  }
  // A refusal to play leaves a silent picture that follows by jumps.
  if (video.paused) video.play().catch(() => {});
  return rueckstand;
}
