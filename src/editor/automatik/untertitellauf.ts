import type { ClipAnimation, TextStil } from '../../lib/projekt/stile.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import type { Zeilenwahl } from '../../lib/sprache/hoeren.ts';
import { alsUntertitel, type Clipzeile, ohneDoppelte } from '../../lib/untertitel/gesprochen.ts';
import { wortschatzMischen } from '../../lib/wortschatz/eintraege.ts';
import { zeilenKorrigieren } from '../../lib/wortschatz/korrektur.ts';
import { erkenneSprache } from '../../modelle/sprache.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { einstellungenLesen } from '../programm/einstellungsstand.ts';
import { editorStore } from '../store/store.ts';

/** The recognised lines. They stay when the dialog closes by accident, until they are inserted or heard anew. */
export const untertitellauf = laufplatz<Clipzeile[]>();

const VERALTET =
  'Seit der Erkennung hat sich der Clip oder die Zeitachse geändert. Die Zeilen würden an der falschen Stelle landen - bitte noch einmal erkennen.';

/** Writes down what clips say, one after another. */
export async function captionsErkennen(clips: readonly Clip[], wahl: Zeilenwahl): Promise<void> {
  const { assets } = editorStore.getState().project;
  const lauf = laufBeginnen<Clipzeile[]>({
    was: 'Die Spracherkennung',
    // The lines of several clips follow each of them, whatever happens to it.
    clipIds: clips.length === 1 ? [clips[0]!.id] : [],
    verworfen: () => VERALTET,
    still: true,
    platz: untertitellauf,
  });
  await lauf.tun(async ({ signal, melden }) => {
    melden({ text: 'Ton wird vorbereitet…', prozent: 2 });
    const namen = wortschatzMischen((await einstellungenLesen())?.wortschatz ?? []);
    const zeilen: Clipzeile[] = [];
    for (const [i, { id: clipId, assetId, in: von, out: bis }] of clips.entries()) {
      if (!assetId) continue;
      const wo = clips.length > 1 ? `Clip ${i + 1} von ${clips.length}: ` : '';
      const gehoert = await erkenneSprache(assets[assetId]!.path, von, bis, wahl, {
        signal,
        melden: ({ text, prozent }) =>
          melden({ text: wo + text, prozent: (100 * i + prozent) / clips.length }),
      });
      zeilen.push(...zeilenKorrigieren(gehoert, namen).map((zeile) => ({ ...zeile, clipId, assetId })));
    }
    const eigene = ohneDoppelte(zeilen, editorStore.getState().project.clips);
    if (!eigene.length) throw new Error('Keine Sprache gefunden. Sitzt der Ton auf einer stummen Spur?');
    return eigene;
  });
}

/** Puts the lines on the timeline, in the place of all subtitles there are; tells whether it did. */
export function captionsEinsetzen(stil: Partial<TextStil>, ein: ClipAnimation['ein']): boolean {
  const { lauf, ergebnis } = untertitellauf.getState();
  if (!lauf || !ergebnis) return false;
  const eingesetzt = lauf.schreiben(() => {
    const { project, untertitelEinsetzen, setStatus } = editorStore.getState();
    const alte = project.clips.some(({ istUntertitel }) => istUntertitel);
    const animation = ein === 'keine' ? undefined : { ein, dauerEin: 0.25 };
    const gesagt = ({ clips }: Projekt) => alsUntertitel(ergebnis, clips);
    const anzahl = untertitelEinsetzen(gesagt, stil, true, animation);
    if (anzahl) setStatus(`${anzahl} Untertitelzeilen erzeugt${alte ? ' – die alten wurden ersetzt' : ''}.`);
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
export function zeileAendern(zeile: Clipzeile, text: string | null): void {
  untertitellauf.setState(({ ergebnis }) => ({
    ergebnis:
      ergebnis?.flatMap((eine) => (eine !== zeile ? eine : text === null ? [] : { ...eine, text })) ?? null,
  }));
}

/** Forgets lines that belong to nothing that is open. */
export function alteZeilenVergessen(): void {
  const { lauf, phase } = untertitellauf.getState();
  if (phase !== 'laeuft' && !(phase === 'ergebnis' && lauf?.gilt())) lauf?.abbrechen();
}
