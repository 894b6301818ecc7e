import { type FileHandle, open } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { nachsehen } from '../../dateien/nachsehen.ts';

const ARTEN: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.wasm': 'application/wasm',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.webp': 'image/webp',
  '.gif': 'image/gif',
  '.bmp': 'image/bmp',
  '.avif': 'image/avif',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.woff': 'font/woff',
  '.ttf': 'font/ttf',
  '.otf': 'font/otf',
  '.mp4': 'video/mp4',
  '.m4v': 'video/mp4',
  // The browser reads these by their content, but refuses them under their own names.
  '.mov': 'video/mp4',
  '.mkv': 'video/webm',
  '.webm': 'video/webm',
  '.mp3': 'audio/mpeg',
  '.m4a': 'audio/mp4',
  '.aac': 'audio/aac',
  '.wav': 'audio/wav',
  '.flac': 'audio/flac',
  '.ogg': 'audio/ogg',
  '.opus': 'audio/ogg',
};

/**
 * Longest answer to a player that asks for all the rest of a file. It would hold the whole answer's connection
 * while it pauses, and with six of them the browser lets no other request of any page through.
 */
const STUECK = 2 * 1024 ** 2;

/** How a playlist begins, whatever its name says. The browser would play the files that it names in the film's place. */
const ABSPIELLISTE = '#EXTM3U';

async function istAbspielliste(datei: FileHandle): Promise<boolean> {
  const { buffer, bytesRead } = await datei.read(
    Buffer.alloc(ABSPIELLISTE.length),
    0,
    ABSPIELLISTE.length,
    0,
  );
  return buffer.toString('latin1', 0, bytesRead) === ABSPIELLISTE;
}

/** Answers with a regular file or the part that was asked for. Folders, devices and what is missing are 404. */
export async function dateiSenden(
  anfrage: IncomingMessage,
  antwort: ServerResponse,
  pfad: string,
): Promise<void> {
  const info = await nachsehen(pfad).catch(() => null);
  if (!info?.isFile()) return ablehnen(antwort, 404);

  const bereich = bereichLesen(anfrage.headers.range, info.size);
  antwort.setHeader('Content-Type', ARTEN[extname(pfad).toLowerCase()] ?? 'application/octet-stream');
  antwort.setHeader('Accept-Ranges', 'bytes');
  if (bereich === 'unerfuellbar') {
    antwort.setHeader('Content-Range', `bytes */${info.size}`);
    return ablehnen(antwort, 416);
  }
  const { von, bis } = bereich ?? { von: 0, bis: info.size - 1 };
  antwort.statusCode = bereich ? 206 : 200;
  if (bereich) antwort.setHeader('Content-Range', `bytes ${von}-${bis}/${info.size}`);
  antwort.setHeader('Content-Length', bis - von + 1);
  if (anfrage.method === 'HEAD' || bis < von) {
    antwort.end();
    return;
  }

  const datei = await open(pfad).catch(() => null);
  if (!datei) return ablehnen(antwort, 403);
  if (von === 0 && (await istAbspielliste(datei).catch(() => false))) {
    await datei.close();
    return ablehnen(antwort, 403);
  }
  // Seeking cancels reads all the time; the pipeline closes the file then too.
  await pipeline(datei.createReadStream({ start: von, end: bis, highWaterMark: 512 * 1024 }), antwort).catch(
    () => {},
  );
}

/** Answers with a status and nothing else. */
export function ablehnen(antwort: ServerResponse, status: number): void {
  antwort.removeHeader('Content-Length');
  antwort.removeHeader('Content-Type');
  antwort.statusCode = status;
  antwort.end();
}

interface Bereich {
  von: number;
  bis: number;
}

/**
 * Reads a request for one range of bytes, which may get less than it asks for. What can't be read, or asks for several,
 * means the whole file.
 */
function bereichLesen(kopf: string | undefined, groesse: number): Bereich | 'unerfuellbar' | null {
  const treffer = /^bytes=(\d*)-(\d*)$/.exec(kopf?.trim() ?? '');
  if (!treffer || (treffer[1] === '' && treffer[2] === '')) return null;
  const [, anfang = '', ende = ''] = treffer;
  if (anfang === '') {
    const laenge = Math.min(Number(ende), groesse);
    return laenge === 0 ? 'unerfuellbar' : { von: groesse - laenge, bis: groesse - 1 };
  }
  const von = Number(anfang);
  const bis = ende === '' ? Math.min(von + STUECK, groesse) - 1 : Math.min(Number(ende), groesse - 1);
  if (ende !== '' && Number(ende) < von) return null;
  return von >= groesse ? 'unerfuellbar' : { von, bis };
}
