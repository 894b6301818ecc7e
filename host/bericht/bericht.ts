/*
 * Puts an error report into a folder of its own, as a text file and, if one was handed over, a
 * screenshot. berichtSchreiben takes the time once, for the folder name and the text alike, has
 * the lines built from the given data, the machine and the commit, and joins them twice: for the
 * file and for the caller. Nothing is written before the lines are complete, and a failed write
 * reaches the caller.
 */
import { readFile, writeFile } from 'node:fs/promises';
import { arch, cpus, platform, release, totalmem } from 'node:os';
import { join } from 'node:path';
import type { Berichtsdaten } from '../../src/lib/einstellungen/typen.ts';
import { ordnerAnlegen } from '../dateien/nachsehen.ts';
import { anzeige } from '../fassung.ts';
import type { Schale } from '../schale/schale.ts';
import { mitQuellzeilen } from './quellzeilen.ts';

/** The build, in which the host lies beside the pages. */
const BAU = join(import.meta.dirname, '..');

/** The commit that this program was built from; empty where nobody knows. */
const commit = () => readFile(join(BAU, 'stand.txt'), 'utf8').catch(() => '');

const zwei = (zahl: number) => String(zahl).padStart(2, '0');

/** Folder name by the local time of writing. */
function berichtsname(zeit: Date): string {
  // getMonth counts from 0, hence the 1. 9:05:02 on 7 March 2025 gives
  // Bericht_2025-03-07_09-05-02, which sorts by time and has no colon, since Windows allows none
  // in names.
  const tag = [zeit.getFullYear(), zwei(zeit.getMonth() + 1), zwei(zeit.getDate())].join('-');
  return `Bericht_${tag}_${[zeit.getHours(), zeit.getMinutes(), zeit.getSeconds()].map(zwei).join('-')}`;
}

/** The report as the user reads it before sending: circumstances and messages, no media and no project. */
function berichtszeilen(
  { art, text, projekt, fehler = [], status }: Berichtsdaten,
  { fassung }: Pick<Schale, 'fassung'>,
  zeit: Date,
  stand: string,
): string[] {
  // Values begin after 14 characters; a name that long or longer gets no gap, so
  // 'Arbeitsspeicher:' with its 16 is written without this.
  const zeile = (name: string, wert: string) => name.padEnd(14) + wert;
  const abschnitt = (titel: string, striche: number) => ['', titel, '-'.repeat(striche)];
  // May be empty where the system tells nothing; the model is then '?' and the count 0.
  const prozessoren = cpus();
  return [
    'Velmo – Fehlerbericht',
    '='.repeat(24),
    zeile('Datum:', zeit.toLocaleString('de-DE')),
    zeile('Art:', art || 'Fehler'),
    zeile('Version:', stand ? `${anzeige()} (${stand})` : anzeige()),
    zeile('System:', `${platform()} ${release()} (${arch()})`),
    zeile('Prozessor:', `${prozessoren[0]?.model.trim() || '?'} · ${prozessoren.length} Kerne`),
    `Arbeitsspeicher: ${Math.round(totalmem() / 1024 ** 3)} GB`,
    zeile(`${fassung.name}:`, `${fassung.version} · ${fassung.motor} ${fassung.motorVersion}`),
    ...abschnitt('Beschreibung', 12),
    text?.trim() || '(leer)',
    ...abschnitt('Projekt', 7),
    projekt || '(kein Projekt offen)',
    ...abschnitt('Letzte Fehlermeldungen im Programm', 34),
    ...(fehler.length
      ? fehler.map(({ zeit, text }) => `[${zeit}] ${mitQuellzeilen(text, join(BAU, 'seiten'))}`)
      : ['(keine)']),
    '',
    `Letzte Statusmeldung: ${status || '-'}`,
  ];
}

const PNG = 'data:image/png;base64,';

/** Writes a report folder into the user's downloads. */
export async function berichtSchreiben(
  daten: Berichtsdaten,
  schale: Pick<Schale, 'fassung' | 'ordner'>,
): Promise<{ ordner: string; text: string }> {
  const zeit = new Date();
  const ablage = schale.ordner.downloads ?? schale.ordner.dokumente;
  const ordner = join(ablage, 'Velmo-Berichte', berichtsname(zeit));
  const zeilen = berichtszeilen(daten, schale, zeit, await commit());
  await ordnerAnlegen(ordner);
  await writeFile(join(ordner, 'bericht.txt'), zeilen.join('\r\n'), 'utf8');
  // Only a PNG data address is written, without its prefix of 22 characters, since just the rest
  // is base64. With no picture, or one of another kind, the report holds the text alone.
  if (daten.bild?.startsWith(PNG))
    await writeFile(join(ordner, 'bildschirm.png'), daten.bild.slice(PNG.length), 'base64');
  return { ordner, text: zeilen.join('\n') };
}
