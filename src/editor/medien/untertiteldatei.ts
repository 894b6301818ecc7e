import { velmo } from '../../bruecke/zugang.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import type { Untertiteltext } from '../../lib/untertitel/datei.ts';
import type { Lauf } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';

const GERATEN = ' Die Datei ist nicht in UTF-8 gespeichert: Sieh nach, ob alle Buchstaben stimmen.';

/** Puts the lines of a file onto the timeline, and says how many there are. */
function einsetzen({ text, geraten }: Untertiteltext, gesetzt: (anzahl: number) => string): number {
  const { untertitelAusSrt, setStatus } = editorStore.getState();
  const anzahl = untertitelAusSrt(text);
  if (anzahl) setStatus(gesetzt(anzahl) + (geraten ? GERATEN : ''));
  return anzahl;
}

/** Asks for a subtitle file and puts its lines onto the timeline. */
export async function untertitelLaden(): Promise<void> {
  try {
    const datei = await velmo?.untertiteldatei();
    if (datei) einsetzen(datei, (anzahl) => `${anzahl} Untertitel aus der Datei übernommen.`);
  } catch (fehler) {
    editorStore.getState().setFehler(fehlerworte(fehler));
  }
}

/** Puts the lines of subtitle files that came with an import onto the timeline, as a part of its undo step. */
export async function untertitelEinlesen(pfade: readonly string[], lauf: Lauf): Promise<void> {
  const { setFehler } = editorStore.getState();
  for (const pfad of pfade) {
    const datei = (await velmo?.untertiteldatei(pfad).catch(() => null)) ?? null;
    const name = nameAusPfad(pfad);
    if (lauf.woanders()) {
      setFehler(`${name}: Inzwischen ist eine andere Zeitachse offen. Zieh die Datei noch einmal auf ihre.`);
      continue;
    }
    lauf.schreiben(() => {
      if (!datei) setFehler(`${name}: lässt sich nicht lesen.`);
      else if (!einsetzen(datei, (anzahl) => `${anzahl} Untertitel aus „${name}" auf die Timeline gelegt.`))
        setFehler(`${name}: darin stehen keine Untertitel.`);
    });
  }
}
