import { constants } from 'node:buffer';
import { readFile } from 'node:fs/promises';
import { basename } from 'node:path';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import { fehlertext } from '../ablage/fehlertext.ts';
import { dateistand, nachsehen } from '../dateien/nachsehen.ts';
import { abdruck, gesehenMerken } from './fremdfassung.ts';
import { type Rohprojekt, relPfadeSetzen } from './medienpfade.ts';
import { ergaenzt, type Fund } from './nachtrag.ts';

const HOECHSTENS_MB = Math.round(constants.MAX_STRING_LENGTH / 1024 ** 2);

/** A project as it was saved last. */
export interface Gelesen {
  projekt: Rohprojekt;
  /** Mark of its file. */
  marke: string;
  /** The file's own text. */
  text: Buffer;
  /** The supplement with changes that the file itself lacks. */
  nachtrag?: Fund;
}

/** Reads a project file. Whoever wants to know what is in one comes by here: its supplement belongs to it. */
export async function projektLesen(pfad: string): Promise<Gelesen> {
  const datei = await dateiLesen(pfad);
  const ganz = await ergaenzt(datei.projekt, pfad, datei.marke);
  // As seen from where they were saved, so that media which came last are found again too.
  if (ganz) await relPfadeSetzen(ganz.projekt, ganz.nachtrag.pfad);
  return { ...datei, ...ganz };
}

/** The same for a backup copy, which is all that there is of its version. */
export async function dateiLesen(pfad: string): Promise<Gelesen> {
  // The start page asks for many at once, and each read on a sleeping drive would hold a thread.
  const stand = await dateistand(pfad);
  if (stand.size > constants.MAX_STRING_LENGTH)
    throw new Error(`„${basename(pfad)}" ist zu groß: Velmo öffnet Projekte bis ${HOECHSTENS_MB} MB.`);
  const text = await readFile(pfad).catch((fehler) => {
    throw new Error(fehlertext(fehler));
  });
  const marke = abdruck(text);
  gesehenMerken(pfad, marke, stand);
  return { projekt: await deuten(text.toString(), pfad), marke, text };
}

async function deuten(text: string, pfad: string): Promise<Rohprojekt> {
  let projekt: unknown;
  try {
    projekt = JSON.parse(text);
  } catch {
    const rat = (await nachsehen(`${pfad}.sicherung`))
      ? ` Daneben liegt eine Sicherung: Wähle unter „Projekt öffnen…" die Datei „${basename(pfad)}.sicherung".`
      : '';
    throw new Error(`Die Datei „${basename(pfad)}" ist beschädigt oder kein Projekt.${rat}`);
  }
  if (!istDatensatz(projekt)) throw new Error(`Die Datei „${basename(pfad)}" ist kein Projekt.`);
  return projekt;
}
