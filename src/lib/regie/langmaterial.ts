/** All that turns long material into a plan, for scripts outside the editor. */
export { langplanBauen, rollenVerteilen } from './langplan.ts';
export { ausschnitteWaehlen, SATZ_MAX, SATZ_MIN, saetzeBewerten, zusammenlegen } from './satzwertung.ts';
