import { istDatensatz } from '../../../src/lib/datensatz.ts';
import type { Quellangaben } from '../../../src/lib/link/typen.ts';
import { Linkfehler } from './linkfehler.ts';
import { ytLauf } from './ytlauf.ts';

const NICHT_FREI = /premium|subscriber|needs_auth|private/;

/** The user's own settings of yt-dlp may hold cookies, other folders or commands; none of that belongs in here. */
export const OHNE_EIGENES = '--ignore-config';

/** Of a playlist, a channel or a page with several films the first. */
export const NUR_EINER = ['--no-playlist', '--playlist-items', '1'];

/** Asks what lies behind a checked address; nothing is downloaded. */
export async function kopfdaten(programm: string, url: string, signal?: AbortSignal): Promise<Quellangaben> {
  const wie = [...NUR_EINER, '--no-warnings', '--dump-single-json'];
  const netz = ['--socket-timeout', '20', '--retries', '2'];
  const antwort = await ytLauf(programm, [OHNE_EIGENES, ...wie, ...netz, url], { signal });
  let roh: unknown;
  try {
    roh = JSON.parse(antwort);
  } catch {}
  if (!istDatensatz(roh)) throw new Linkfehler('veraltet', 'Die Antwort war nicht lesbar.');

  const erster = Array.isArray(roh.entries) ? roh.entries[0] : undefined;
  const angaben = istDatensatz(erster) ? erster : roh;
  /** The first of some fields that says anything. */
  const text = (...felder: string[]): string =>
    felder
      .map((feld) => angaben[feld])
      .find((wert) => typeof wert === 'string' && wert !== '')
      ?.toString() ?? '';
  const dauer = Number(angaben.duration);
  return {
    titel: text('title', 'id') || 'Import',
    dauer: Number.isFinite(dauer) ? dauer : 0,
    kanal: text('uploader', 'channel', 'extractor_key'),
    seite: text('extractor_key'),
    id: text('id'),
    url: text('webpage_url') || url,
    miniatur: text('thumbnail'),
    live: angaben.is_live === true,
    bezahlt: NICHT_FREI.test(text('availability')),
  };
}
