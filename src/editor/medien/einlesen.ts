import { velmo } from '../../bruecke/zugang.ts';
import { aufgezaehlt } from '../../lib/anzeige/zahlen.ts';
import { hatBild } from '../../lib/clip/bauen.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { istDasselbe } from '../../lib/medien/dasselbe.ts';
import { neuesMedium } from '../../lib/medien/neu.ts';
import { ORDNER_HOECHSTENS } from '../../lib/medien/ordnerinhalt.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import { projektname } from '../../lib/medien/projektname.ts';
import { dateienText } from '../../lib/medien/text.ts';
import type { Probeantwort } from '../../lib/medien/typen.ts';
import type { Bausteinrolle } from '../../lib/projekt/typen.ts';
import { rolleAusPfad } from '../../lib/regie/bausteine.ts';
import { istUntertiteldatei } from '../../lib/untertitel/datei.ts';
import { type Lauf, laufBeginnen } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';
import { arbeitAnmelden } from './arbeit.ts';
import { aufbereiten } from './aufbereiten.ts';
import { importMelden, nebenbeiMelden } from './melden.ts';
import { offenerOrdner } from './offenerordner.ts';
import { unlesbareStore } from './unlesbare.ts';
import { untertitelEinlesen } from './untertiteldatei.ts';

/** Called after each file; the id is null when it couldn't be read. */
export type Importfortschritt = (fertig: number, von: number, name: string, assetId: string | null) => void;

/** A file on its way into the project. */
export interface Importdatei {
  pfad: string;
  /** Gives the media folder that it goes to; asked when the file has been read. */
  ordner: () => string | null;
  /** Name of the folder that it came from, when there are more files in that than could be taken. */
  mehr?: string | undefined;
  /** Subtitle files of that folder. */
  untertitel?: readonly string[] | undefined;
}

export interface Import {
  /** The files, or the search for them. */
  dateien: readonly Importdatei[] | Promise<readonly Importdatei[]>;
  /** Status line while it runs. */
  anfang?: (von: number) => string;
  fortschritt?: Importfortschritt;
  /** The role in an ad that the files get, in place of the one that their folder names. */
  rolle?: Bausteinrolle | undefined;
  /** Ends the import. What it writes goes through the run, too. */
  danach?: (ergebnis: Importergebnis, lauf: Lauf) => void;
}

interface Importergebnis {
  ids: string[];
  /** False when the status line tells what is missing: then it is not the time for good news. */
  alles: boolean;
}

const GRUND_HOECHSTENS = 60;
/** So many files are named that came in part or not at all: nothing else tells which they were. */
const GENANNTE = 10;
/** Files that the host reads at the same time; they come into the project in their order all the same. */
const ZUGLEICH = 3;

/** Imports files, from the search for them on, into the project that is open now. Gives the new ids. */
export async function importieren(auftrag: Import): Promise<string[]> {
  const lauf = laufBeginnen<string[]>({ was: 'Der Import', jedeZeitachse: true });
  return (await lauf.tun(() => einlesen(auftrag, lauf))) ?? [];
}

/**
 * Reads files one after another and adds them to the project, as a part of a run. It stops when another one has been
 * opened, or when the user took the import back and went on without it.
 */
export async function einlesen(
  { dateien: gesucht, anfang, fortschritt, rolle, danach }: Import,
  lauf: Lauf,
): Promise<string[]> {
  const alle = await gesucht;
  const dateien = alle.filter(({ pfad }) => !istUntertiteldatei(pfad));
  const untertitel = alle.map(({ pfad }) => pfad).filter(istUntertiteldatei);
  const ids: string[] = [];
  let neue = 0;
  /** Names of the files that couldn't be read, by the reason. */
  const unlesbar = new Map<string, string[]>();
  const mehrspurige: Probeantwort[] = [];
  if (!velmo || !dateien.length) {
    await untertitelEinlesen(untertitel, lauf);
    return ids;
  }
  const { setFehler, setStatus, bausteineZuordnen } = editorStore.getState();
  const von = dateien.length;
  const abhaken = arbeitAnmelden('lesen', von);

  const { probe } = velmo;
  const proben: Promise<Probeantwort | string>[] = [];

  const anfangssatz = anfang?.(von) ?? `Lese ${von} Datei(en)…`;
  importMelden(anfangssatz);
  for (const [i, { pfad, ordner }] of dateien.entries()) {
    for (const naechste of dateien.slice(proben.length, i + ZUGLEICH))
      proben.push(probe(naechste.pfad).then(mitInhalt).catch(fehlerworte));
    const gelesen = await proben[i]!;
    const offen = lauf.schreiben(() => {
      if (typeof gelesen === 'string') {
        const name = nameAusPfad(pfad);
        unlesbar.set(gelesen, [...(unlesbar.get(gelesen) ?? []), name]);
        setFehler(`${name}: ${gelesen}`);
        fortschritt?.(i + 1, von, name, null);
      } else {
        const bekannte = vorhanden(gelesen);
        const id = bekannte ?? aufnehmen(gelesen, ordner(), pfad);
        if (!bekannte) neue++;
        if (rolle) bausteineZuordnen(rolle, [id]);
        ids.push(id);
        if (gelesen.tonspuren > 1) mehrspurige.push(gelesen);
        fortschritt?.(i + 1, von, gelesen.name, id);
      }
    }, []);
    abhaken(offen.ok ? 1 : von - i);
    if (!offen.ok) return ids;
  }
  // Before the last word about the import, so that good news never hides what could not be read.
  await untertitelEinlesen(untertitel, lauf);
  // Taken back by then, they wait for a redo.
  if (ids[0] && !editorStore.getState().project.assets[ids[0]]) return ids;
  const uebrige = [...new Set(dateien.flatMap(({ mehr }) => mehr ?? []))];
  const liegengeblieben = [...new Set(dateien.flatMap((datei) => datei.untertitel ?? []))];
  const hinweise = [
    ...(liegengeblieben.length ? [untertitelText(liegengeblieben)] : []),
    ...(mehrspurige.length ? [spurenText(mehrspurige)] : []),
  ];
  const alles = !unlesbar.size && !hinweise.length && !uebrige.length;
  if (alles && editorStore.getState().statusMessage === anfangssatz)
    importMelden(neue ? `${dateienText(neue)} importiert.` : 'Das ist alles schon im Projekt.');
  danach?.({ ids, alles }, lauf);
  // The last word is about what is missing, whatever the tracks had to say meanwhile.
  const fehlendes = uebrige.length ? [uebrigeText(uebrige)] : [];
  if (unlesbar.size) {
    unlesbareStore.setState({ marke: editorStore.getState().projektMarke, gruende: unlesbar });
    const genannt = [...unlesbar].map(
      ([grund, namen]) => `${aufgezaehlt(namen, GENANNTE)} (${grund.slice(0, GRUND_HOECHSTENS)})`,
    );
    fehlendes.unshift(`${ids.length} von ${von} gelesen — nicht lesbar: ${aufgezaehlt(genannt, GENANNTE)}`);
  }
  if (fehlendes.length) setFehler(fehlendes.join('. '));
  else if (hinweise.length) setStatus(hinweise.join(' '));
  return ids;
}

/** Says that folders have more in them than came. */
const uebrigeText = (ordner: readonly string[]): string =>
  `Nicht alles aus ${aufgezaehlt(ordner.map((name) => `„${name}"`))} ist da: Velmo nimmt ${ORDNER_HOECHSTENS} Dateien auf einmal. Zieh die anderen ohne den Ordner herein.`;

/** Names the subtitles of folders. None come unasked: some cameras write a file of them for each recording. */
const untertitelText = (pfade: readonly string[]): string =>
  `Nicht dabei: ${aufgezaehlt(pfade.map(nameAusPfad))}. Untertitel kommen auf die Timeline, wenn du ihre Datei einzeln hereinziehst.`;

/** Says what is not heard of files with several sound tracks, as screen recorders and cameras write them. */
function spurenText(dateien: readonly Probeantwort[]): string {
  const namen = aufgezaehlt(
    dateien.map(({ name, tonspuren }) => `„${name}" (${tonspuren})`),
    GENANNTE,
  );
  return `Mehrere Tonspuren, zu hören ist nur die erste: ${namen}. Brauchst du die anderen, importiere sie als eigene Dateien.`;
}

/** Refuses a file that nobody could see or hear. */
function mitInhalt(probe: Probeantwort): Probeantwort {
  if (probe.kind === 'other') throw new Error('Darin ist weder Bild noch Ton.');
  return probe;
}

/** The file if the project has it already. */
const vorhanden = (gelesen: Probeantwort): string | undefined =>
  Object.values(editorStore.getState().project.assets).find(
    (medium) => medium.path === gelesen.path && istDasselbe(medium, gelesen),
  )?.id;

/**
 * Adds a file to the project, files it under the role that the folder names from which it came, and has its previews
 * made.
 */
function aufnehmen(probe: Probeantwort, ordnerId: string | null, herkunft: string): string {
  const { addAsset, bausteinEinsortieren, projektTaufen } = editorStore.getState();
  const medium = neuesMedium(probe, ordnerId);
  addAsset(medium);

  const rolle = rolleAusPfad(herkunft);
  if (rolle) bausteinEinsortieren(rolle, medium.id);

  if (hatBild(medium)) projektTaufen(projektname(herkunft));

  aufbereiten(medium, nebenbeiMelden);
  return medium.id;
}

/** Imports files into a media folder, without one into the open folder; null means into none. Gives the new ids. */
export async function importPfade(
  pfade: readonly string[],
  ordnerId?: string | null,
  fortschritt?: Importfortschritt,
): Promise<string[]> {
  const stand = editorStore.getState();
  const ziel = ordnerId === undefined ? offenerOrdner(stand) : ordnerId;
  const dateien = pfade.map((pfad) => ({ pfad, ordner: () => ziel }));
  return importieren({ dateien, fortschritt });
}
