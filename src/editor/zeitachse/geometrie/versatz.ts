import { feldnamen } from '../../../lib/datensatz.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import type { Bahnclips } from './bahnclips.ts';

/** Seconds within which two clips moved equally far. */
const RUNDUNG = 1e-6;

/** Seconds by which all clips of a lane moved together since an earlier state; null when anything else changed. */
export function gemeinsamerVersatz(vorher: Bahnclips, jetzt: Bahnclips): number | null {
  if (vorher === jetzt) return 0;
  const [a, b] = [vorher.clips[0], jetzt.clips[0]];
  if (!a || !b || vorher.clips.length !== jetzt.clips.length) return null;
  const versatz = b.start - a.start;
  const alle = jetzt.clips.every((clip, i) => nurVerschoben(vorher.clips[i]!, clip, versatz));
  return alle ? versatz : null;
}

function nurVerschoben(a: Clip, b: Clip, versatz: number): boolean {
  if (Math.abs(b.start - a.start - versatz) > RUNDUNG) return false;
  if (a === b) return true;
  const felder = feldnamen(b);
  return (
    felder.length === Object.keys(a).length && felder.every((feld) => feld === 'start' || a[feld] === b[feld])
  );
}
