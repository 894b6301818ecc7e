import { createHash } from 'node:crypto';
import type { Stats } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { resolve } from 'node:path';
import { befristet } from '../auftraege/befristet.ts';
import { nachsehen } from '../dateien/nachsehen.ts';

/**
 * Marks of the project files that this program has last read or written; the oldest go first. Each has the mark of the
 * text from which its project was once opened, since whoever reads a file may still not go on from it.
 */
const eigene = new Map<string, string>();
const HOECHSTENS = 200;

/** Tells the text of one project file from any other. */
export const abdruck = (text: string | Buffer): string => createHash('sha256').update(text).digest('hex');

/**
 * Notes the mark of a project file, before it is written or after it was read. Gives its origin: that of the project that
 * is written, or the one that a text already has.
 */
export function alsEigeneMerken(marke: string, herkunft = eigene.get(marke) ?? marke): string {
  eigene.delete(marke);
  eigene.set(marke, herkunft);
  const [aelteste] = eigene.keys();
  if (aelteste && eigene.size > HOECHSTENS) eigene.delete(aelteste);
  return herkunft;
}

/** Origin of a text which this program has read or written itself. */
export const herkunftVon = (marke: string): string | undefined => eigene.get(marke);

/** What lay at a path when it was last looked at. */
const gesehen = new Map<string, { marke: string; stand: Stats }>();

/** Notes what has just been written to a path, or was read there after `stand` had been taken. */
export function gesehenMerken(pfad: string, marke: string, stand: Stats): void {
  gesehen.set(resolve(pfad), { marke, stand });
}

/** Texts that are being read: a drive that hangs then must not get another thread each time. */
const imLesen = new Map<string, Promise<Buffer | null>>();

function einmalLesen(pfad: string): Promise<Buffer | null> {
  const lauf =
    imLesen.get(pfad) ??
    readFile(pfad)
      .catch(() => null)
      .finally(() => imLesen.delete(pfad));
  imLesen.set(pfad, lauf);
  return lauf;
}

/**
 * Mark of the file at a path, null without one. It is only read where it is another one than at the last look. Fails
 * when its drive doesn't answer within `frist` milliseconds.
 */
export async function markeVon(pfad: string, frist?: number): Promise<string | null> {
  const stand = await nachsehen(pfad, frist);
  if (!stand) return null;
  const alt = gesehen.get(resolve(pfad));
  if (alt && (['ino', 'size', 'mtimeMs'] as const).every((feld) => alt.stand[feld] === stand[feld]))
    return alt.marke;
  const inhalt = await (frist
    ? befristet(einmalLesen(pfad), frist, 'The drive is asleep.')
    : einmalLesen(pfad));
  if (!inhalt) return null;
  const marke = abdruck(inhalt);
  gesehenMerken(pfad, marke, stand);
  return marke;
}

/**
 * Whether the text of a mark is one that the project of an origin has never had: another computer's version, which a
 * shared folder or a service that syncs has put into its file. A new date alone doesn't count. Whoever names no origin
 * goes on from all that this program has seen.
 */
export function istFremd(marke: string | null, herkunft?: string): marke is string {
  if (marke === null) return false;
  const ihre = herkunftVon(marke);
  return ihre === undefined || (herkunft !== undefined && ihre !== herkunft);
}

/** How long somebody who only wants to know waits for a drive. */
const GEDULD_MS = 2000;

/** Mark of the version that another computer has put into the file of a project; null while there is none. */
export async function fremdeFassung(pfad: string, herkunft?: string): Promise<string | null> {
  const marke = await markeVon(pfad, GEDULD_MS).catch(() => null);
  return istFremd(marke, herkunft) ? marke : null;
}
