import { fileUrl } from '../../lib/medien/adresse.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import { untertitelText } from '../../lib/untertitel/datei.ts';
import type { Lauf } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';

/** Puts the lines of subtitle files that came with an import onto the timeline, as a part of its undo step. */
export async function untertitelEinlesen(pfade: readonly string[], lauf: Lauf): Promise<void> {
  const { untertitelAusSrt, setStatus, setFehler } = editorStore.getState();
  for (const pfad of pfade) {
    const text = await lesen(pfad);
    const name = nameAusPfad(pfad);
    if (lauf.woanders()) {
      setFehler(`${name}: Inzwischen ist eine andere Zeitachse offen. Zieh die Datei noch einmal auf ihre.`);
      continue;
    }
    lauf.schreiben(() => {
      const anzahl = text === null ? 0 : untertitelAusSrt(text);
      if (anzahl) setStatus(`${anzahl} Untertitel aus „${name}" auf die Timeline gelegt.`);
      else
        setFehler(`${name}: ${text === null ? 'lässt sich nicht lesen' : 'darin stehen keine Untertitel'}.`);
    });
  }
}

async function lesen(pfad: string): Promise<string | null> {
  try {
    const antwort = await fetch(fileUrl(pfad));
    return antwort.ok ? untertitelText(new Uint8Array(await antwort.arrayBuffer())) : null;
  } catch {
    return null;
  }
}
