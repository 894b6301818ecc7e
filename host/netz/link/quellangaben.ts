import { istDatensatz } from '../../../src/lib/datensatz.ts';
import type { Quellangaben } from '../../../src/lib/link/typen.ts';
import { Linkfehler } from './linkfehler.ts';
import { type Ladeprogramm, seitenlauf } from './seitenlauf.ts';

const NICHT_FREI = /premium|subscriber|needs_auth|private/;

/** Of a playlist, a channel or a page with several films the first that can be had: the newest are often for members only. */
const DER_ERSTE = ['--playlist-items', '1:10', '--max-downloads', '1'];

/** Asks what lies behind a checked address; nothing is downloaded. */
export async function kopfdaten(
  programm: Ladeprogramm,
  url: string,
  signal?: AbortSignal,
): Promise<Quellangaben> {
  const antwort = await seitenlauf(programm, url, [...DER_ERSTE, '--dump-json', '--retries', '2'], {
    signal,
  });
  if (!antwort) throw new Linkfehler('weg', 'Dahinter liegt kein Film.');
  let angaben: unknown;
  try {
    angaben = JSON.parse(antwort);
  } catch {}
  if (!istDatensatz(angaben)) throw new Linkfehler('veraltet', 'Die Antwort war nicht lesbar.');

  /** The first of some fields that says anything. */
  const text = (...felder: string[]): string =>
    felder
      .map((feld) => angaben[feld])
      .find((wert): wert is string => typeof wert === 'string' && wert !== '') ?? '';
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
    ausListe: typeof angaben.playlist_index === 'number',
  };
}
