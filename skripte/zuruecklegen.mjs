// Undoes the exchange of the program's files that an update has begun and not finished.
// No dependencies: after a power cut in the middle, this is what brings the old version back.
import { existsSync } from 'node:fs';
import { readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as warten } from 'node:timers/promises';
import { umbenennen } from './umbenennen.mjs';

/** An exchange takes a moment; what takes longer than this was broken off. */
const TAUSCH_MS = 3000;

/** Only while this folder is there, the files of two versions may stand side by side. */
export const austauschordner = (ordner) => join(ordner, '.velmo', 'austausch');

/** Brings the old version back; what was brought back before stays. */
export async function zuruecklegen(ordner) {
  const austausch = austauschordner(ordner);
  if (!existsSync(austausch)) return;
  const namen = JSON.parse(await readFile(join(austausch, 'namen.json'), 'utf8'));
  for (const name of namen.reverse()) {
    const [hier, neu, alt] = [join(ordner, name), join(austausch, 'neu', name), join(austausch, 'alt', name)];
    if (!existsSync(neu)) await umbenennen(hier, neu);
    if (existsSync(alt)) await umbenennen(alt, hier);
  }
  // In one step, since half of the folder would mislead the next call.
  const rest = `${austausch}-rest`;
  await rm(rest, { recursive: true, force: true });
  await umbenennen(austausch, rest);
  await rm(rest, { recursive: true, force: true }).catch(() => {});
}

/** Does the same before a start, unless another program is exchanging the files at this moment. */
export async function abgebrochenesZuruecklegen(ordner) {
  const frist = Date.now() + TAUSCH_MS;
  while (existsSync(austauschordner(ordner)) && Date.now() < frist) await warten(100);
  await zuruecklegen(ordner);
}
