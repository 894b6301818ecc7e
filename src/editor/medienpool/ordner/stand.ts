import { createStore } from 'zustand/vanilla';
import { velmo } from '../../../bruecke/zugang.ts';
import { KATEGORIEN, type Kategorie } from '../../../lib/bibliothek/kategorien.ts';
import type {
  Bibliothekseintrag,
  Bibliotheksindex,
  Durchsicht,
  Durchsichtstand,
} from '../../../lib/bibliothek/typen.ts';
import { fehlerworte } from '../../../lib/fehlerworte.ts';
import { nameAusPfad } from '../../../lib/medien/pfad.ts';
import { dateienText } from '../../../lib/medien/text.ts';
import { jaFragen } from '../../store/fragen.ts';
import { editorStore } from '../../store/store.ts';

interface Bibliotheksstand extends Bibliotheksindex {
  /** False until the host has told what there is. */
  geladen: boolean;
  laeuft: boolean;
  fortschritt: Durchsichtstand | null;
  /** What the last look through the folders has found. */
  ergebnis: string;
}

/** The media library as the panel shows it. It outlives the panel, for a long look through the folders does too. */
export const bibliotheksStore = createStore<Bibliotheksstand>()(() => ({
  geladen: false,
  ordner: [],
  dateien: [],
  laeuft: false,
  fortschritt: null,
  ergebnis: '',
}));

/** A first look takes long; what it has found so far can be used already. */
const NACHSCHAUEN_MS = 20_000;

const { setState, getState } = bibliotheksStore;

const zeigen = ({ ordner, dateien }: Bibliotheksindex) => setState({ ordner, dateien, geladen: true });

const scheitern = (fehler: unknown) => editorStore.getState().setFehler(fehlerworte(fehler));

/** What a look through the folders has brought, in one line. */
function ergebnisText({ dateien, neu, uebersprungen, kaputt, abgebrochen }: Durchsicht): string {
  return [
    dateienText(dateien.length),
    neu > 0 && `${neu} neu`,
    uebersprungen > 0 && `${uebersprungen} unverändert`,
    kaputt > 0 && `${kaputt} nicht lesbar`,
    abgebrochen && 'abgebrochen',
  ]
    .filter(Boolean)
    .join(' · ');
}

/** Asks the host what there is. */
export async function bibliothekLaden(): Promise<void> {
  await velmo?.bibStand().then(zeigen, scheitern);
}

/** Lets the host look through all folders for what is new. */
export async function bibliothekDurchsehen(): Promise<void> {
  if (!velmo || getState().laeuft) return;
  setState({ laeuft: true, fortschritt: null, ergebnis: '' });
  let gezeigt = performance.now();
  const abmelden = velmo.onBibFortschritt((fortschritt) => {
    setState({ fortschritt });
    if (performance.now() - gezeigt < NACHSCHAUEN_MS) return;
    gezeigt = performance.now();
    void bibliothekLaden();
  });
  try {
    const durchsicht = await velmo.bibDurchsehen();
    zeigen(durchsicht);
    setState({ ergebnis: ergebnisText(durchsicht) });
  } catch (fehler) {
    scheitern(fehler);
  } finally {
    abmelden();
    setState({ laeuft: false, fortschritt: null });
  }
}

/** Asks for a folder and looks through it. */
export async function bibliotheksordnerWaehlen(): Promise<void> {
  const ordner = await velmo?.bibOrdnerWaehlen().catch(scheitern);
  if (!ordner) return;
  setState({ ordner });
  await bibliothekDurchsehen();
}

/** Takes the folder of files that came from web addresses into the library, and looks through it. */
export async function geholtesEinsortieren(): Promise<void> {
  await velmo?.linkInBibliothek().then(zeigen, () => {});
}

/** Takes a folder out of the library, if the user agrees. */
export async function bibliotheksordnerEntfernen(ordner: string): Promise<void> {
  const weg = await jaFragen(`„${nameAusPfad(ordner)}" aus der Bibliothek nehmen?`, {
    text: 'Ordner und Dateien bleiben auf deiner Festplatte. Was du von Hand einsortiert hast, vergisst Velmo.',
    jaWort: 'Herausnehmen',
    gefahr: true,
  });
  if (weg) await velmo?.bibEntfernen(ordner).then(zeigen, scheitern);
}

/** Puts a file into another category; it stays there when its folder is looked through again. */
export async function umsortieren({ pfad, name }: Bibliothekseintrag, kategorie: Kategorie): Promise<void> {
  await velmo?.bibUmsortieren(pfad, kategorie).then((index) => {
    zeigen(index);
    const wohin = KATEGORIEN.find(({ id }) => id === kategorie)!.name;
    editorStore.getState().setStatus(`„${name}" liegt jetzt unter „${wohin}".`);
  }, scheitern);
}
