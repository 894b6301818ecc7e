import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

/** A model as its files: bytes, or a record that becomes JSON. */
export type Modelldateien = Record<string, object>;

/** Puts a model where the program looks for the one with this id. */
export function modellAblegen(ordner: string, id: string, dateien: Modelldateien): void {
  for (const [name, inhalt] of Object.entries(dateien)) {
    const pfad = join(ordner, id, name);
    mkdirSync(dirname(pfad), { recursive: true });
    writeFileSync(pfad, inhalt instanceof Uint8Array ? inhalt : JSON.stringify(inhalt));
  }
}

/** A token that stands for no text. */
export const sonderzeichen = (content: string, id: number) => ({
  id,
  content,
  special: true,
  single_word: false,
  lstrip: false,
  rstrip: false,
  normalized: false,
});
