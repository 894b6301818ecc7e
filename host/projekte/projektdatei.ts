import { readdir, rm } from 'node:fs/promises';
import { basename, dirname, join, resolve } from 'node:path';
import { umbenennen as dateiUmbenennen } from '../../skripte/umbenennen.mjs';
import { ohneSchreibweise } from '../../src/lib/medien/dateiname.ts';
import type { Geoeffnet } from '../../src/lib/projektdatei/geoeffnet.ts';
import type { Unterschied } from '../../src/lib/projektdatei/unterschied.ts';
import { fehlercode, fehlertext } from '../ablage/fehlertext.ts';
import { nacheinander } from '../ablage/reihe.ts';
import { wegraeumen } from '../ablage/reste.ts';
import { neuSchreiben, schreibresteEntfernen, sicherSchreiben } from '../ablage/schreiben.ts';
import { nachsehen, ordnerAnlegen } from '../dateien/nachsehen.ts';
import { abdruck, alsEigeneMerken, gesehenMerken, herkunftVon, istFremd, markeVon } from './fremdfassung.ts';
import { mitGeduld, wennFrei } from './geduld.ts';
import { laufwerkMerken, laufwerkPruefen } from './laufwerk.ts';
import { dateiLesen, projektLesen } from './lesen.ts';
import { neuVerknuepfen, projekttext, type Rohprojekt, relPfadeSetzen } from './medienpfade.ts';
import {
  anschliessen,
  aufheben,
  fortgesetzt,
  grundlageAblegen,
  grundlagenLoesen,
  grundlagenOrdnen,
  nachbarDesVerschollenen,
  nachtragVerwerfen,
  verdraengt,
  verwaist,
} from './nachtrag.ts';
import { autoName, freierPfad, PROJEKT_ENDUNG, sauberName } from './namen.ts';

/** The file that holds a project now, the name of this state, which changes go on from, and the project's origin. */
interface Gespeichert {
  path: string;
  fassung: string;
  herkunft: string;
  /** Whether the file was gone, renamed perhaps, and has been made anew. */
  vermisst: boolean;
}

/**
 * Saves a whole project. The version that it began with stays beside it as long as it is open: a mishap would soon push
 * out the last good one otherwise. What another computer has written meanwhile is never replaced, unless the user has
 * just chosen that file: then the project goes on in a new one beside it. `herkunft` is what the project's opening or
 * first save has given.
 */
export function speichern(
  projekt: Rohprojekt,
  pfad: string,
  gewaehlt = false,
  herkunft?: string,
): Promise<Gespeichert> {
  return nacheinander(pfad, async () => {
    const gespeichert = await schreiben(projekt, pfad, gewaehlt ? 'ersetzen' : 'daneben', herkunft);
    return gespeichert!;
  });
}

/** The same; where the file can't be written, the open project is kept beside it. Then there is also a reason to tell. */
export const speichernOderAufheben = (
  ...wie: Parameters<typeof speichern>
): Promise<Gespeichert | { fehler: string; fassung: string | null }> =>
  speichern(...wie).catch(async (fehler) => {
    const [projekt, pfad, , herkunft] = wie;
    return { fehler: fehlertext(fehler), fassung: await aufheben(pfad, projekt, herkunft) };
  });

/**
 * The same for the open project, of which only the changes since the state `fassung` are told. Null when the whole record
 * is needed.
 */
export function fortschreiben(pfad: string, fassung: string, anders: Unterschied): Promise<string | null> {
  return nacheinander(pfad, async () => {
    const stand = fortgesetzt(pfad, fassung, anders);
    const gespeichert = stand && (await schreiben(stand.projekt, pfad, 'lassen', stand.herkunft));
    return gespeichert?.fassung ?? null;
  });
}

/** Where another computer's version lies, a project is written `daneben`, over it, or not at all; then there is nothing to give. */
async function schreiben(
  projekt: Rohprojekt,
  pfad: string,
  beiFremder: 'daneben' | 'ersetzen' | 'lassen',
  bisher?: string,
): Promise<Gespeichert | null> {
  await relPfadeSetzen(projekt, pfad);
  const inhalt = Buffer.from(projekttext(projekt));
  const marke = abdruck(inhalt);
  const herkunft = alsEigeneMerken(marke, bisher);
  const gewaehlt = beiFremder === 'ersetzen';
  let vermisst = false;
  let zurueck = async () => {};
  const path = await mitGeduld(pfad, inhalt.length, async (istSpaet) => {
    for (;;) {
      const liegtDort = await markeVon(pfad);
      // A write that came too late for its own save.
      if (liegtDort === marke) return pfad;
      vermisst = !gewaehlt && liegtDort === null && bisher !== undefined;
      if (beiFremder === 'lassen' && vermisst) return null;
      if (vermisst) await laufwerkPruefen(pfad);
      if (!gewaehlt && istFremd(liegtDort, bisher))
        return beiFremder === 'daneben' ? danebenSchreiben(pfad, inhalt) : null;
      // By now the supplement may have more than what is written here.
      if (!istSpaet()) zurueck = await grundlagenLoesen(pfad);
      if (await ersetzen(pfad, inhalt, marke, gewaehlt ? undefined : liegtDort)) return pfad;
      await zurueck();
    }
  }).catch(async (fehler) => {
    await zurueck();
    throw fehler;
  });
  if (!path) return null;
  await laufwerkMerken(path);
  await nachtragVerwerfen(pfad);
  const fassung = anschliessen(path, { projekt, marke, text: inhalt, herkunft });
  return { path, fassung, herkunft, vermisst };
}

/** What was last written to each project file since that was opened; anything else there is kept as its backup. */
const zwischenstaende = new Map<string, string>();

/** Puts a new text into a file. False when the text `alte` doesn't lie there any more as soon as the new one is written. */
async function ersetzen(pfad: string, inhalt: Buffer, marke: string, alte?: string | null): Promise<boolean> {
  let ueberholt = false;
  let vorige: string | null = null;
  const vorTausch = async () => {
    vorige = await markeVon(pfad);
    ueberholt = alte !== undefined && vorige !== alte;
    if (ueberholt) throw new Error('Another version has come.');
    return vorige !== zwischenstaende.get(resolve(pfad));
  };
  try {
    gesehenMerken(pfad, marke, await sicherSchreiben(pfad, inhalt, { vorTausch }));
    if (vorige) zwischenstaende.set(resolve(pfad), marke);
    return true;
  } catch (fehler) {
    if (ueberholt) return false;
    throw fehlercode(fehler) === 'ENOENT' ? new Error(ohneOrdner(dirname(pfad))) : fehler;
  }
}

/** The folder was renamed, moved or thrown away while its project was open, or its drive has gone. */
const ohneOrdner = (ordner: string) =>
  `Der Ordner „${basename(ordner)}" ist nicht mehr da. Bring ihn zurück oder speichere an einem anderen Ort.`;

/** Opens a project and finds media that moved with it. `text` is its JSON, where the file has it as it is. */
export function oeffnen(pfad: string): Promise<Geoeffnet & { data: Rohprojekt; text: Buffer | null }> {
  return nacheinander(pfad, async () => {
    wennFrei(pfad);
    await schreibresteEntfernen(pfad);
    const zurueck = await zurueckholen(pfad).catch(() => null);
    const { projekt, marke, text: inhalt, nachtrag } = await projektLesen(pfad);
    await laufwerkMerken(pfad);
    zwischenstaende.delete(resolve(pfad));
    const herkunft = alsEigeneMerken(marke);
    const fassung = anschliessen(pfad, { projekt, marke, text: inhalt, herkunft }, nachtrag);
    const neuVerknuepft = await neuVerknuepfen(projekt, pfad);
    await grundlagenOrdnen(pfad, marke);
    const daneben = zurueck ?? (await danebenLegen(projekt, pfad, marke).catch(() => null));
    const nachgetragen = !!nachtrag;
    const text = nachgetragen || neuVerknuepft ? null : inhalt;
    return { path: pfad, data: projekt, text, neuVerknuepft, fassung, herkunft, nachgetragen, daneben };
  });
}

/** Puts a file back that somebody else has renamed, moved or deleted, if only this computer has the last changes in it. */
async function zurueckholen(pfad: string): Promise<Geoeffnet['daneben']> {
  const nachbar = await nachbarDesVerschollenen(pfad);
  const altes = nachbar && (await verdraengt(pfad, null));
  if (!altes) return null;
  await neuSchreiben(pfad, projekttext(altes.projekt), nachbar);
  await nachtragVerwerfen(pfad, altes.nachtrag);
  return { path: pfad, anstelle: pfad };
}

/** Puts what somebody else's version has displaced into a file of its own, as a save would have done. */
async function danebenLegen(projekt: Rohprojekt, pfad: string, marke: string): Promise<Geoeffnet['daneben']> {
  const altes = (await verdraengt(pfad, marke)) ?? (await verwaist(projekt, pfad, marke));
  if (!altes) return null;
  const name = basename(altes.pfad, PROJEKT_ENDUNG);
  const ziel = await unterFreiemNamen(dirname(pfad), name, projekttext(altes.projekt), pfad);
  if (altes.pfad === pfad) await nachtragVerwerfen(pfad, altes.nachtrag);
  else await grundlageAblegen(altes.nachtrag);
  return { path: ziel, anstelle: altes.pfad };
}

/** Free path in the project folder for a project that was never saved. */
export async function autoPfad(ordner: string, name: string): Promise<string> {
  await ordnerAnlegen(ordner);
  return freierPfad(ordner, autoName(name));
}

/** Gives a project and its file a new name; the old file goes only when the new one is complete. */
export function umbenennen(pfad: string, wunsch: string): Promise<{ path: string; name: string }> {
  const name = sauberName(wunsch);
  return nacheinander(pfad, async () => {
    wennFrei(pfad);
    const { projekt, marke, nachtrag } = await projektLesen(pfad);
    const inhalt = Buffer.from(projekttext({ ...projekt, name }));
    const neue = abdruck(inhalt);
    // The editor may have this project open as it was before another computer changed the file.
    const herkunft = herkunftVon(marke);
    if (herkunft) alsEigeneMerken(neue, herkunft);
    const gewuenscht = join(dirname(pfad), name + PROJEKT_ENDUNG);
    if (basename(pfad) === basename(gewuenscht) || (await istDieselbe(pfad, gewuenscht))) {
      await grundlagenLoesen(pfad);
      await ersetzen(pfad, inhalt, neue);
      await nachtragVerwerfen(pfad, nachtrag?.name ?? null);
      await dateiUmbenennen(pfad, gewuenscht);
      return { path: gewuenscht, name };
    }
    const ziel = await unterFreiemNamen(dirname(pfad), name, inhalt, pfad);
    // Else one project would go on as two.
    await rm(pfad, { recursive: true, force: true, maxRetries: 8 }).catch(async (fehler) => {
      await wegraeumen(ziel);
      throw fehler;
    });
    await nachtragVerwerfen(pfad, nachtrag?.name ?? null);
    return { path: ziel, name };
  });
}

/**
 * Whether another spelling of a name finds the same file, as "Urlaub" finds "urlaub" where letter case doesn't count.
 * Its folder tells: network folders give a file another number under each spelling.
 */
async function istDieselbe(pfad: string, anderer: string): Promise<boolean> {
  if (ohneSchreibweise(pfad) !== ohneSchreibweise(anderer) || !(await nachsehen(anderer))) return false;
  return !(await readdir(dirname(anderer))).includes(basename(anderer));
}

/** Puts a copy beside a project. */
export function duplizieren(pfad: string): Promise<{ path: string; name: string }> {
  return nacheinander(pfad, async () => {
    wennFrei(pfad);
    const { projekt } = await projektLesen(pfad);
    return alsEigenes(projekt, pfad, 'Kopie');
  });
}

/** Makes a project of its own from a backup copy, which stays as it is: beside it, or in the folder `sonst`. */
export async function ausSicherung(pfad: string, sonst: string): Promise<string> {
  const { projekt } = await dateiLesen(pfad);
  const { path } = await alsEigenes(projekt, pfad, 'Sicherung').catch(async (fehler) => {
    // Backups of whole drives can only be read.
    if (!['EROFS', 'EACCES', 'EPERM'].includes(fehlercode(fehler) ?? '')) throw fehler;
    await ordnerAnlegen(sonst);
    return alsEigenes(projekt, pfad, 'Sicherung', sonst);
  });
  return path;
}

/** Puts a project that came from a file into a new one beside it. */
async function alsEigenes(projekt: Rohprojekt, pfad: string, zusatz: string, ordner = dirname(pfad)) {
  const [datei = ''] = basename(pfad).split(PROJEKT_ENDUNG);
  const alt = typeof projekt.name === 'string' && projekt.name ? projekt.name : datei;
  const name = sauberName(`${alt} ${zusatz}`);
  const text = projekttext({ ...projekt, name });
  return { path: await unterFreiemNamen(ordner, name, text, pfad), name };
}

const danebenSchreiben = (pfad: string, text: string | Buffer): Promise<string> =>
  unterFreiemNamen(dirname(pfad), basename(pfad, PROJEKT_ENDUNG), text, pfad);

/**
 * Writes to the first free name, also when another program takes it at the same moment. Whoever shares the file `vorbild`
 * shares the new one, too.
 */
async function unterFreiemNamen(
  ordner: string,
  name: string,
  text: string | Buffer,
  vorbild: string,
): Promise<string> {
  for (;;) {
    const ziel = await freierPfad(ordner, name);
    try {
      await neuSchreiben(ziel, text, vorbild);
      return ziel;
    } catch (fehler) {
      if (fehlercode(fehler) !== 'EEXIST') throw fehler;
    }
  }
}
