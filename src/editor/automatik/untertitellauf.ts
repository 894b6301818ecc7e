import { mitWort } from '../../lib/anzeige/zahlen.ts';
import type { ClipAnimation, TextStil } from '../../lib/projekt/stile.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { gehoerteClips, type Hoerbereich } from '../../lib/sprache/hoerbereiche.ts';
import type { Zeilenwahl } from '../../lib/sprache/hoeren.ts';
import {
  alsUntertitel,
  hoerzeiten,
  ohneDoppelte,
  type Redezeile,
  redestuecke,
  redezeilen,
  zeilenImFilm,
} from '../../lib/untertitel/gesprochen.ts';
import { wortschatzMischen } from '../../lib/wortschatz/eintraege.ts';
import { zeilenKorrigieren } from '../../lib/wortschatz/korrektur.ts';
import { stueckeErkennen } from '../../modelle/sprache.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { einstellungenLesen } from '../programm/einstellungsstand.ts';
import { editorStore } from '../store/store.ts';

/** What was recognised. */
interface Mitschrift {
  zeilen: Redezeile[];
  /** All that was listened to. */
  stuecke: Hoerbereich[];
  /** Clips that weren't meant. Those that come later are pieces of the meant ones. */
  andere: ReadonlySet<string>;
}

/** The recognised lines. They stay when the dialog closes by accident, until they are inserted or heard anew. */
export const untertitellauf = laufplatz<Mitschrift>();

const VERALTET =
  'Seit der Erkennung hat sich der Clip oder die Zeitachse geändert. Die Zeilen würden an der falschen Stelle landen - bitte noch einmal erkennen.';

type Clips = Pick<Projekt, 'clips'>;

const gemeinte = ({ andere, stuecke }: Mitschrift, { clips }: Clips) => gehoerteClips(clips, stuecke, andere);

/** The lines as the timeline plays them now, whatever was cut, trimmed or moved since they were heard. */
export const zeilenJetzt = (mitschrift: Mitschrift, projekt: Clips) =>
  zeilenImFilm(mitschrift.zeilen, gemeinte(mitschrift, projekt));

/** The times of the film that were listened to, as they lie now. */
const zeitenJetzt = (mitschrift: Mitschrift, projekt: Clips) =>
  hoerzeiten(mitschrift.stuecke, gemeinte(mitschrift, projekt));

/** Writes down what clips say, the pieces of a cut recording in one go. */
export async function captionsErkennen(clips: readonly Clip[], wahl: Zeilenwahl): Promise<void> {
  const { project } = editorStore.getState();
  const gemeinte = new Set(clips);
  const andere = new Set(project.clips.filter((clip) => !gemeinte.has(clip)).map(({ id }) => id));
  const lauf = laufBeginnen<Mitschrift>({
    was: 'Die Spracherkennung',
    verworfen: () => VERALTET,
    still: true,
    platz: untertitellauf,
  });
  await lauf.tun(async (arbeit) => {
    arbeit.melden({ text: 'Ton wird vorbereitet…', prozent: 2 });
    const namen = wortschatzMischen((await einstellungenLesen())?.wortschatz ?? []);
    const stuecke = redestuecke(clips);
    const stellen = stuecke.map(({ assetId, von, bis }) => ({
      datei: project.assets[assetId]!.path,
      von,
      bis,
    }));
    const gehoert = await stueckeErkennen(stellen, wahl, arbeit);
    const zeilen = ohneDoppelte(redezeilen(zeilenKorrigieren(gehoert, namen), stuecke), clips, project);
    if (!zeilen.length) throw new Error('Keine Sprache gefunden. Sitzt der Ton auf einer stummen Spur?');
    return { zeilen, stuecke, andere };
  });
}

/** Puts the lines on the timeline, in the place of what their clips had in their language; tells whether it did. */
export function captionsEinsetzen(stil: Partial<TextStil>, ein: ClipAnimation['ein']): boolean {
  const { lauf, ergebnis } = untertitellauf.getState();
  if (!lauf || !ergebnis) return false;
  const eingesetzt = lauf.schreiben(() => {
    const { project, untertitelEinsetzen, setStatus } = editorStore.getState();
    const animation = ein === 'keine' ? undefined : { ein, dauerEin: 0.25 };
    const gesagt = (projekt: Projekt) => alsUntertitel(zeilenJetzt(ergebnis, projekt));
    const anzahl = untertitelEinsetzen(gesagt, stil, (projekt) => zeitenJetzt(ergebnis, projekt), animation);
    const noch = new Set(editorStore.getState().project.clips);
    const ersetzt = project.clips.some((clip) => clip.istUntertitel && !noch.has(clip));
    if (anzahl)
      setStatus(
        `${mitWort(anzahl, 'Untertitelzeile', 'Untertitelzeilen')} erzeugt${ersetzt ? ' – die alten wurden ersetzt' : ''}.`,
      );
    return anzahl;
  });
  // Old subtitles on a locked track would stand beside the new ones: the lines wait in the dialog.
  if (!eingesetzt.ok) return false;
  // The clips that said them are gone.
  if (!eingesetzt.wert) return lauf.verwerfen('').ok;
  lauf.abbrechen();
  return true;
}

/** Writes another text into a line, or takes it out. */
export function zeileAendern(zeile: Redezeile, text: string | null): void {
  untertitellauf.setState(({ ergebnis }) => ({
    ergebnis: ergebnis && {
      ...ergebnis,
      zeilen: ergebnis.zeilen.flatMap((eine) =>
        eine !== zeile ? eine : text === null ? [] : { ...eine, text },
      ),
    },
  }));
}

/** Forgets lines that belong to nothing that is open. */
export function alteZeilenVergessen(): void {
  const { lauf, phase } = untertitellauf.getState();
  if (phase !== 'laeuft' && !(phase === 'ergebnis' && lauf?.gilt())) lauf?.abbrechen();
}
