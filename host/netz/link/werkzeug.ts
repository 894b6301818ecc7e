import { chmod, mkdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { umbenennen } from '../../../skripte/umbenennen.mjs';
import type { Werkzeugstand } from '../../../src/lib/link/typen.ts';
import { kopieren } from '../../ablage/kopieren.ts';
import { dateistand, kurzNachsehen } from '../../dateien/nachsehen.ts';
import type { Benutzerordner } from '../../schale/schale.ts';
import { imPfad, startbar } from '../../startbar.ts';
import { ytLauf } from './ytlauf.ts';

const PROGRAMM = process.platform === 'win32' ? 'yt-dlp.exe' : 'yt-dlp';
const FRIST_MS = 8000;
const GUELTIG_MS = 30_000;

const { LOCALAPPDATA } = process.env;
const UEBLICHE_ORTE: Partial<Record<NodeJS.Platform, string[]>> = {
  darwin: ['/opt/homebrew/bin/yt-dlp', '/usr/local/bin/yt-dlp', '/usr/bin/yt-dlp'],
  win32: [
    ...(LOCALAPPDATA ? [join(LOCALAPPDATA, 'Programs', 'yt-dlp', 'yt-dlp.exe')] : []),
    'C:\\yt-dlp\\yt-dlp.exe',
  ],
};
const UEBLICHE_ORTE_SONST = ['/usr/local/bin/yt-dlp', '/usr/bin/yt-dlp', '/snap/bin/yt-dlp'];

const HOLEN: Partial<Record<NodeJS.Platform, string>> = {
  darwin:
    'yt-dlp ist auf diesem Mac nicht installiert. Velmo liefert es bewusst nicht mit. Im Terminal: brew install yt-dlp',
  win32:
    'yt-dlp ist auf diesem Rechner nicht installiert. Velmo liefert es bewusst nicht mit. Mit winget: winget install yt-dlp.yt-dlp',
};
const HOLEN_SONST =
  'yt-dlp ist nicht installiert. Velmo liefert es bewusst nicht mit. Zum Beispiel: sudo apt install yt-dlp';

/** What the user can do when yt-dlp is missing. */
export const fehltMeldung = (system = process.platform): string => HOLEN[system] ?? HOLEN_SONST;

/** First line of what a program says about its version; null when it doesn't answer. */
async function versionVon(pfad: string): Promise<string | null> {
  const ausgabe = await ytLauf(pfad, ['--version'], { signal: AbortSignal.timeout(FRIST_MS) }).catch(
    () => '',
  );
  return ausgabe.split('\n')[0]?.trim() || null;
}

const UNGEPRUEFT: Werkzeugstand = { pfad: null, version: null, geprueft: 0 };
let gemerkt = UNGEPRUEFT;

/** The program yt-dlp, which reads the pages and downloads. It is the user's own; Velmo never fetches it. */
export function werkzeug({ daten, downloads }: Benutzerordner) {
  const eigenes = join(daten, 'werkzeuge', PROGRAMM);

  return {
    /** Finds one that answers. A success is remembered for a while. */
    async finden(neuSuchen = false): Promise<Werkzeugstand> {
      if (!neuSuchen && gemerkt.pfad && Date.now() - gemerkt.geprueft < GUELTIG_MS) return gemerkt;
      const orte = [
        process.env.VELMO_YTDLP ?? '',
        eigenes,
        ...imPfad(PROGRAMM),
        ...(UEBLICHE_ORTE[process.platform] ?? UEBLICHE_ORTE_SONST),
      ];
      for (const pfad of new Set(orte.filter(startbar))) {
        const version = await versionVon(pfad);
        if (version) {
          gemerkt = { pfad, version, geprueft: Date.now() };
          return gemerkt;
        }
      }
      gemerkt = { ...UNGEPRUEFT, geprueft: Date.now() };
      return gemerkt;
    },

    /** One among the user's downloads. Any page can put a file there, so it never runs before he has said so. */
    async imDownloadordner(): Promise<string | null> {
      if (!downloads) return null;
      for (const pfad of [join(downloads, 'Velmo', PROGRAMM), join(downloads, PROGRAMM)])
        if ((await kurzNachsehen(pfad))?.isFile()) return pfad;
      return null;
    },

    /** Takes a copy of the program that the user has chosen, and gives its path. */
    async einrichten(quelle: string): Promise<string> {
      if (!(await dateistand(quelle).catch(() => null))) throw new Error('Diese Datei gibt es nicht.');
      await mkdir(join(daten, 'werkzeuge'), { recursive: true });
      // The one in use may be running.
      const neues = `${eigenes}.neu`;
      try {
        await kopieren(quelle, neues);
        if (process.platform !== 'win32') await chmod(neues, 0o755).catch(() => {});
        await umbenennen(neues, eigenes);
      } finally {
        await rm(neues, { force: true }).catch(() => {});
      }
      gemerkt = UNGEPRUEFT;
      return eigenes;
    },
  };
}

export type Werkzeug = ReturnType<typeof werkzeug>;
