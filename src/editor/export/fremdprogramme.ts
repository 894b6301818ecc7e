import { velmo } from '../../bruecke/zugang.ts';
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import type { Arbeit } from '../../lib/arbeit.ts';
import { filmclips } from '../../lib/bild/filmclips.ts';
import { geltendeUebergaenge } from '../../lib/bild/uebergang.ts';
import { mitFaktor } from '../../lib/clip/endenfest.ts';
import { einfacherName, imOrdner } from '../../lib/export/wahl.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { letztesEnde } from '../../lib/tempo/dauer.ts';
import { DUCK_RAMPE, duckFaktor, duckFenster } from '../../lib/ton/ducking.ts';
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

/** The tracks of which something is heard when nothing else plays. */
function tonspuren({ tracks, clips, assets }: Projekt) {
  const klingt = new Set(
    clips
      .filter(({ type, muted, disabled, assetId }) => {
        return type === 'media' && !muted && !disabled && assets[assetId ?? '']?.hasAudio;
      })
      .map(({ trackId }) => trackId),
  );
  return tracks.filter(({ id, muted }) => !muted && klingt.has(id));
}

/** Music that is as quiet under speech as in the film, also where that speech is in another file. */
function festGeduckt(clip: Clip, projekt: Projekt): Clip {
  const fenster = clip.ducking ? duckFenster(projekt, clip) : [];
  if (!fenster.length) return clip;
  const knicke = fenster.flatMap(([von, bis]) => [von - DUCK_RAMPE, von, bis, bis + DUCK_RAMPE]);
  return { ...mitFaktor(clip, 'volume', (u) => duckFaktor(fenster, u), knicke), ducking: false };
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
  projekt: Projekt,
  { signal, melden }: Arbeit,
): Promise<Weitergabe | null> {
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
  const allein = (gewaehlte?: string) => ({
    ...projekt,
    tracks: projekt.tracks.map((spur) => ({ ...spur, solo: spur.id === gewaehlte })),
  });
  const clips = projekt.clips.map((clip) => festGeduckt(clip, allein()));
  const nurSpur = (gewaehlte?: string) => ({ ...allein(gewaehlte), clips });
  const mindestens = letztesEnde(filmclips(nurSpur()));
  for (const [k, { id, name }] of spuren.entries()) {
    const text = `Spur ${k + 1} von ${spuren.length}: ${name}…`;
    melden({ text, prozent: 0 });
    await exportStarten(
      {
        projekt: tonstand(nurSpur(id)),
        output: { path: ziel(k, name), codec: 'audio', width, height, fps, mindestens },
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
