import { velmo } from '../../bruecke/zugang.ts';
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import type { Arbeit } from '../../lib/arbeit.ts';
import { geltendeUebergaenge } from '../../lib/bild/uebergang.ts';
import { einfacherName, imOrdner } from '../../lib/export/wahl.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import { istHoerbar } from '../../lib/ton/stumm.ts';
import { jaFragen } from '../store/fragen.ts';
import { type Filmstand, tonstand } from './filmstand.ts';
import { exportStarten } from './starten.ts';

/** Ways of a timeline into other programs: its cut, and each track's sound. */

/** What was written where, and what the user should know about it. */
export interface Weitergabe {
  pfad: string;
  text: string;
}

/** Writes the cut for other editing programs; null when the user has chosen no place for it. */
export async function xmlAusgeben(projekt: Filmstand): Promise<Weitergabe | null> {
  const ziel = await velmo?.chooseExportTarget(`${einfacherName(projekt.name)}.xml`);
  if (!ziel) return null;
  const { projektAlsXml } = await import('../../lib/export/fcp7xml.ts');
  const { xml, ausgelassen } = projektAlsXml(projekt);
  const pfad = /\.xml$/i.test(ziel) ? ziel : `${ziel}.xml`;
  if (!(await velmo!.textDatei(pfad, xml).catch(() => false)))
    throw new Error('Die XML-Datei konnte nicht gespeichert werden.');
  const fehlt = ausgelassen
    ? ` ${ausgelassen} Titel/Aufkleber sind nicht enthalten (kennen andere Programme nicht).`
    : '';
  const uebergaenge = geltendeUebergaenge(projekt).length;
  const ohne = uebergaenge
    ? ` Nicht dabei: ${mitWort(uebergaenge, 'Übergang', 'Übergänge')}. Setz sie dort neu.`
    : '';
  const text = 'XML gespeichert. In deinem anderen Schnittprogramm über „Datei › Importieren" öffnen.';
  return { pfad, text: text + fehlt + ohne };
}

/** The tracks of which something is heard. */
function tonspuren(projekt: Projekt) {
  const klingt = new Set(projekt.clips.filter(istHoerbar(projekt)).map(({ trackId }) => trackId));
  return projekt.tracks.filter(({ id }) => klingt.has(id));
}

/** Asks once about all files that are there already. */
async function darfErsetzen(pfade: readonly string[]): Promise<boolean> {
  const da = await Promise.all(pfade.map((pfad) => velmo?.gibtEs(pfad)));
  const anzahl = da.filter(Boolean).length;
  if (!anzahl) return true;
  return jaFragen('Dateien überschreiben?', {
    text: `${anzahl} von ${pfade.length} Tonspuren gibt es in diesem Ordner schon.`,
    jaWort: 'Überschreiben',
  });
}

/** Writes each track's sound into a file of its own, all of one length; null when no folder was chosen. */
export async function tonspurenEinzeln(
  offenes: Projekt,
  { signal, melden }: Arbeit,
): Promise<Weitergabe | null> {
  // Whoever listens to one track alone wants files of all.
  const projekt = { ...offenes, tracks: offenes.tracks.map((spur) => ({ ...spur, solo: false })) };
  const spuren = tonspuren(projekt);
  if (!spuren.length) throw new Error('Keine Spur mit Ton gefunden.');
  const ordner = await velmo?.chooseFolder();
  if (!ordner) return null;
  const ziel = (k: number, name: string) => {
    const nummer = String(k + 1).padStart(2, '0');
    return imOrdner(ordner, `${einfacherName(projekt.name)}_${nummer}_${einfacherName(name)}.wav`);
  };
  if (!(await darfErsetzen(spuren.map(({ name }, k) => ziel(k, name))))) return null;
  const { width, height, fps, sampleRate } = projekt.settings;
  for (const [k, { id, name }] of spuren.entries()) {
    const text = `Spur ${k + 1} von ${spuren.length}: ${name}…`;
    melden({ text, prozent: 0 });
    await exportStarten(
      {
        projekt: tonstand(projekt),
        output: { path: ziel(k, name), codec: 'audio', width, height, fps, nurSpur: id },
      },
      {
        signal,
        melden: ({ prozent }) => melden({ text, prozent }),
      },
    );
  }
  const khz = `als WAV gespeichert (${sampleRate / 1000} kHz)`;
  const text =
    spuren.length === 1
      ? `1 Tonspur ${khz}. Im Tonprogramm auf 0:00 legen.`
      : `${spuren.length} Tonspuren ${khz}. Im Tonprogramm alle Dateien auf 0:00 legen – sie sind gleich lang.`;
  return { pfad: ordner, text };
}
