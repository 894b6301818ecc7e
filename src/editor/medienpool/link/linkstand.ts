import { createStore } from 'zustand/vanilla';
import { velmo } from '../../../bruecke/zugang.ts';
import type { Arbeit } from '../../../lib/arbeit.ts';
import { fehlerworte } from '../../../lib/fehlerworte.ts';
import type { Linkart, Linkfortschritt, Werkzeugantwort } from '../../../lib/link/typen.ts';
import { type Linkzeile, laeuftNoch, nachEreignis, zeileSetzen } from '../../../lib/link/zeilen.ts';
import { type Laufschritt, laufBeginnen } from '../../lauf/lauf.ts';
import { importPfade } from '../../medien/einlesen.ts';
import { editorStore } from '../../store/store.ts';
import { geholtesEinsortieren } from '../ordner/stand.ts';

interface Linkstand {
  /** Whether the download program is there; null until the host has told. */
  werkzeug: Werkzeugantwort | null;
  zeilen: readonly Linkzeile[];
}

/** Imports from web addresses. They go on while the panel is out of sight, and so does this. */
export const linkStore = createStore<Linkstand>()(() => ({ werkzeug: null, zeilen: [] }));

const { setState } = linkStore;

/** A download as a run: it shows how far it is, and ends with its last event. */
interface Download {
  melden: (schritt: Laufschritt) => void;
  beenden: (fehler: string) => void;
}
const downloads = new Map<string, Download>();

function downloadBeginnen(auftrag: string): Download {
  let download!: Download;
  const arbeit = ({ signal, melden }: Arbeit<Laufschritt>) =>
    new Promise<null>((fertig, gescheitert) => {
      signal.addEventListener('abort', () => void velmo?.linkAbbrechen(auftrag));
      const beenden = (fehler: string) => (fehler ? gescheitert(new Error(fehler)) : fertig(null));
      download = { melden, beenden };
    });
  void laufBeginnen<null>({ was: 'Der Download', ueberdauert: true }).tun(arbeit);
  downloads.set(auftrag, download);
  return download;
}

/** Lets the run of a download follow its row. */
function laufFolgt(auftrag: string): void {
  const zeile = linkStore.getState().zeilen.find((eine) => eine.auftrag === auftrag);
  if (!zeile) return;
  const { titel, anteil, stand, text } = zeile;
  if (laeuftNoch(zeile)) {
    const { melden } = downloads.get(auftrag) ?? downloadBeginnen(auftrag);
    melden({ text: titel ? `Download „${titel}"` : 'Download', prozent: anteil });
    return;
  }
  downloads.get(auftrag)?.beenden(stand === 'fehler' ? text : '');
  downloads.delete(auftrag);
}

function beachten(ereignis: Linkfortschritt): void {
  setState(({ zeilen }) => ({ zeilen: zeileSetzen(zeilen, ereignis.auftrag, nachEreignis(ereignis)) }));
  laufFolgt(ereignis.auftrag);
  if (ereignis.stand !== 'fertig' && ereignis.stand !== 'schon-da') return;
  const { setStatus } = editorStore.getState();
  setStatus(
    ereignis.stand === 'fertig'
      ? `„${ereignis.titel}" ist geprüft und liegt in deiner Bibliothek.`
      : `„${ereignis.titel}" war schon geholt – nichts noch einmal geladen.`,
  );
  void geholtesEinsortieren();
}

let verfolgt = false;

/** Asks for the download program, at first and whenever the user wants it looked for again. */
export async function werkzeugSuchen(neuSuchen = false): Promise<void> {
  if (!verfolgt) velmo?.onLinkFortschritt(beachten);
  verfolgt = true;
  const werkzeug = await velmo?.linkWerkzeug(neuSuchen).catch(() => null);
  setState({ werkzeug: werkzeug ?? null });
}

/** Lets the user point to the download program. */
export async function werkzeugEinrichten(): Promise<void> {
  try {
    const werkzeug = await velmo?.linkEinrichten();
    if (werkzeug) setState({ werkzeug });
  } catch (fehler) {
    editorStore.getState().setFehler(fehlerworte(fehler));
  }
}

/** Begins an import. Its own events may come before the answer. */
export async function linkHolen(
  url: string,
  art: Linkart,
  zusatz?: Parameters<NonNullable<typeof velmo>['linkHolen']>[2],
): Promise<void> {
  const antwort = await velmo?.linkHolen(url, art, zusatz);
  if (!antwort) return;
  setState(({ zeilen }) => ({ zeilen: zeileSetzen(zeilen, antwort.auftrag, () => ({ url, art })) }));
  laufFolgt(antwort.auftrag);
}

/** Brings a fetched file into the open project. */
export async function geholtesImportieren({ ziel, titel }: Linkzeile): Promise<void> {
  const ids = await importPfade([ziel]);
  if (ids.length)
    editorStore
      .getState()
      .setStatus(
        `„${titel || 'Import'}" liegt im Medien-Pool – von dort auf die Zeitachse ziehen. Strg+Z macht das Einfügen rückgängig.`,
      );
}
