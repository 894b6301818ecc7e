import { chmod, mkdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { umbenennen } from '../../../skripte/umbenennen.mjs';
import type { Werkzeugstand } from '../../../src/lib/link/typen.ts';
import { kopieren } from '../../ablage/kopieren.ts';
import { dateistand, kurzNachsehen } from '../../dateien/nachsehen.ts';
import type { Benutzerordner } from '../../schale/schale.ts';
import { imPfad, startbar } from '../../startbar.ts';
import { DATEINAMEN } from './bezug.ts';
import type { Ladeprogramm } from './seitenlauf.ts';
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

/** A program that says its version; null when there is none, or it doesn't answer. */
async function angaben(pfad: string): Promise<Ladeprogramm | null> {
  if (!startbar(pfad)) return null;
  const signal = AbortSignal.timeout(FRIST_MS);
  const ausgabe = await ytLauf(pfad, ['--version'], { signal }).catch(() => '');
  const version = ausgabe.split('\n')[0]?.trim();
  return version ? { pfad, version } : null;
}

const UNGEPRUEFT: Werkzeugstand = { pfad: null, version: null, geprueft: 0 };
let gemerkt = UNGEPRUEFT;

/** The program yt-dlp, which reads the pages and downloads. It is the user's own; Velmo never fetches it. */
export function werkzeug({ daten, downloads }: Benutzerordner) {
  const eigenes = join(daten, 'werkzeuge', PROGRAMM);

  return {
    /** Finds one that answers: the one that the environment names, else the newest. It is remembered for a while. */
    async finden(neuSuchen = false): Promise<Werkzeugstand> {
      if (!neuSuchen && gemerkt.pfad && Date.now() - gemerkt.geprueft < GUELTIG_MS) return gemerkt;
      const genannt = await angaben(process.env.VELMO_YTDLP ?? '');
      const orte = [
        eigenes,
        ...imPfad(PROGRAMM),
        ...(UEBLICHE_ORTE[process.platform] ?? UEBLICHE_ORTE_SONST),
      ];
      // One that was set up here long ago must not stand in the way of a new one.
      const alle = genannt ? [genannt] : await Promise.all([...new Set(orte)].map(angaben));
      const [neuestes] = alle
        .filter((eines) => eines !== null)
        .sort((a, b) => b.version.localeCompare(a.version));
      gemerkt = { ...(neuestes ?? UNGEPRUEFT), geprueft: Date.now() };
      return gemerkt;
    },

    /** One among the user's downloads. Any page can put a file there, so it never runs before he has said so. */
    async imDownloadordner(): Promise<string | null> {
      if (!downloads) return null;
      const orte = [join(downloads, 'Velmo'), downloads];
      for (const pfad of orte.flatMap((ort) => DATEINAMEN.map((name) => join(ort, name))))
        if ((await kurzNachsehen(pfad))?.isFile()) return pfad;
      return null;
    },

    /** Takes a copy of the program that the user has chosen, and gives its path. */
    async einrichten(quelle: string): Promise<string> {
      if (!(await dateistand(quelle).catch(() => null))) throw new Error('Diese Datei gibt es nicht.');
      await mkdir(join(daten, 'werkzeuge'), { recursive: true });
      // The one in use may be running, and stays when the chosen file is something else.
      const neues = join(daten, 'werkzeuge', `neu-${PROGRAMM}`);
      try {
        await kopieren(quelle, neues);
        if (process.platform !== 'win32') await chmod(neues, 0o755).catch(() => {});
        if (!(await angaben(neues)))
          throw new Error('Diese Datei ist kein yt-dlp, das auf diesem Rechner läuft.');
        await umbenennen(neues, eigenes);
      } finally {
        await rm(neues, { force: true }).catch(() => {});
      }
      gemerkt = UNGEPRUEFT;
      return eigenes;
    },
  };
}
