/*
 * Answers a window's requests for file dialogs, subtitle files, media folders and facts about
 * paths. Arguments arrive as unknown and pass through the converters of eingang.ts before they are
 * used. Whatever the user picks in a dialog leaves its folder in `freigegeben`, a set on the
 * shared `programm`, so the choice outlives the request that made it. textDatei writes without a
 * dialog, so it has to ask darfDorthin first, while the subtitle and LUT exports write to the
 * target that their own dialog has just returned.
 */
import { dirname, extname, resolve } from 'node:path';
import { istUntertiteldatei } from '../../src/lib/untertitel/datei.ts';
import { nacheinander } from '../ablage/reihe.ts';
import { sicherSchreiben } from '../ablage/schreiben.ts';
import type { Antworten } from '../bruecke.ts';
import { fehlende, veraenderte } from '../dateien/fehlende.ts';
import { importOrdnerLesen } from '../dateien/importordner.ts';
import { AUDIO_EXT, HANDYFOTO_EXT, IMAGE_EXT, VIDEO_EXT } from '../dateien/medienendungen.ts';
import { nachsehen, vermutlichDa } from '../dateien/nachsehen.ts';
import { untertitelLesen } from '../dateien/untertiteldatei.ts';
import { alsDatensatz, alsListe, alsPfad, alsText, alsZahl } from '../eingang.ts';
import { gelingt, oder } from '../hub/antwort.ts';
import type { Programm } from '../programm.ts';
import type { Dateifilter } from '../schale/schale.ts';
import { darfDorthin } from './schreibort.ts';

const BILDER = [...IMAGE_EXT, ...HANDYFOTO_EXT];
const ALLE: Dateifilter = { name: 'Alle Dateien', endungen: ['*'] };
/**
 * Lower case and with the dot, because textDatei compares them with what extname yields. The
 * endings in a Dateifilter have no dot, so the two kinds of list can't be swapped.
 */
const TEXT_ENDUNGEN = new Set(['.srt', '.txt', '.cube', '.xml', '.json']);

/** What the export dialog offers, by the ending of the proposed name. */
const EXPORT_FILTER: Record<string, Dateifilter[]> = {
  '.xml': [{ name: 'XML für andere Schnittprogramme (FCP7)', endungen: ['xml'] }],
  '.m4a': [{ name: 'AAC-Audio', endungen: ['m4a'] }],
  '.wav': [{ name: 'WAV-Audio', endungen: ['wav'] }],
  '.mov': [
    { name: 'MOV (ProRes)', endungen: ['mov'] },
    { name: 'MP4 Video', endungen: ['mp4'] },
  ],
};
const EXPORT_STANDARD: Dateifilter[] = [
  { name: 'MP4 Video', endungen: ['mp4'] },
  { name: 'MOV', endungen: ['mov'] },
];

/** What some system doesn't take in the name of a file. */
const UNERLAUBT = /[\\/:*?"<>|]/g;

/**
 * Both refusals in untertiteldatei use this text, so a wrong kind of file and a failed read look
 * the same to the window.
 */
const UNLESBAR = 'Die Untertiteldatei lässt sich nicht lesen.';

const schreiben = (ziel: string, text: unknown) =>
  nacheinander(ziel, () => sicherSchreiben(ziel, alsText(text)));

/** What lies at a path; null for nothing, and for what is no path. */
const auskunft = (pfad: unknown) => oder(null, () => nachsehen(alsPfad(pfad)));
/**
 * The path is converted inside the callback, so a value that alsPfad refuses ends as false here
 * and not as a rejected request. istOrdner gets the same through the null of auskunft.
 */
const gibtEs = (pfad: unknown) => oder(false, async () => vermutlichDa(alsPfad(pfad)));
const istOrdner = async (pfad: unknown) => (await auskunft(pfad))?.isDirectory() ?? false;

/** File dialogs, facts about files, and the file manager. */
export function dateiAnfragen(programm: Programm): Partial<Antworten> {
  const { schale, freigegeben } = programm;
  // Enters the folder of the file, not the file itself: /a/b/film.mp4 adds /a/b. resolve makes the
  // entry absolute and free of dot segments, and the set swallows repeats.
  const freigeben = (pfad: string) => freigegeben.add(resolve(dirname(pfad)));

  async function ordnerFragen(titel: string | undefined, von: Parameters<Antworten['chooseFolder']>[0]) {
    const ordner = await schale.ordnerWaehlen({ titel }, von);
    // The chosen folder goes in directly. Through freigeben it would be its parent that gets
    // entered.
    if (ordner) freigegeben.add(resolve(ordner));
    return ordner;
  }

  async function untertitelFragen(von: Parameters<Antworten['importSubtitles']>[0]) {
    const filter = [{ name: 'Untertitel', endungen: ['srt', 'vtt'] }, ALLE];
    const wahl = { titel: 'Untertitel laden', sorte: 'Untertitel', filter };
    // A cancelled dialog and an empty choice both leave `pfad` undefined, which the end of the
    // function turns into null.
    const [pfad] = (await schale.dateiOeffnen(wahl, von)) ?? [];
    if (pfad) freigeben(pfad);
    return pfad ?? null;
  }

  return {
    importMedia: async (von) => {
      const pfade = await schale.dateiOeffnen(
        {
          titel: 'Medien importieren',
          mehrere: true,
          filter: [
            { name: 'Alle Medien', endungen: [...VIDEO_EXT, ...AUDIO_EXT, ...BILDER] },
            { name: 'Video', endungen: VIDEO_EXT },
            { name: 'Audio', endungen: AUDIO_EXT },
            { name: 'Bilder', endungen: BILDER },
            ALLE,
          ],
        },
        von,
      );
      for (const pfad of pfade ?? []) freigeben(pfad);
      return pfade ?? [];
    },

    importOrdner: async (von, ordner) => {
      // A folder named in the request is read without a dialog and adds nothing to `freigegeben`;
      // only a pick through ordnerFragen does. Cancelling gives null.
      const pfad = ordner ? alsPfad(ordner) : await ordnerFragen('Ordner importieren', von);
      return pfad ? importOrdnerLesen(pfad) : null;
    },

    // The answer has one entry for each path, in the same order, with null where there is no
    // folder, so the caller can match them by index.
    ordnerInhalte: (_von, pfade) =>
      Promise.all(
        alsListe(pfade).map(async (pfad) =>
          (await istOrdner(pfad)) ? importOrdnerLesen(alsPfad(pfad)) : null,
        ),
      ),

    chooseFolder: (von) => ordnerFragen(undefined, von),

    importSubtitles: async (von) => {
      const pfad = await untertitelFragen(von);
      // Null stands for a cancelled dialog and also for a file that can't be read. Whoever needs
      // to tell the two apart uses untertiteldatei, which throws on a failed read.
      return (
        pfad &&
        untertitelLesen(pfad).then(
          ({ text }) => text,
          () => null,
        )
      );
    },

    untertiteldatei: async (von, gewuenscht) => {
      // Only undefined opens the dialog. Any other value, null included, counts as a path and goes
      // through alsPfad.
      const pfad = gewuenscht === undefined ? await untertitelFragen(von) : alsPfad(gewuenscht);
      if (!pfad) return null;
      // Applies to a path from the request only. The dialog also offers all files, so a pick from
      // there goes straight to reading and fails there if it is no use.
      if (gewuenscht !== undefined && !istUntertiteldatei(pfad)) throw new Error(UNLESBAR);
      return untertitelLesen(pfad).catch(() => {
        throw new Error(UNLESBAR);
      });
    },

    exportSubtitles: async (von, text, name) => {
      const vorschlag = alsText(name) || 'untertitel.srt';
      const filter = [{ name: 'SRT', endungen: ['srt'] }];
      const wahl = { titel: 'Untertitel sichern', sorte: 'Untertitel', vorschlag, filter };
      const ziel = await schale.dateiSichern(wahl, von);
      if (!ziel) return null;
      await schreiben(ziel, text);
      // Comes after the write, so a target that couldn't be written rejects the request before its
      // folder is entered.
      freigeben(ziel);
      return ziel;
    },

    eigenfilterLut: async (von, name, text) => {
      // Only the proposal is cleaned up, one underscore for each character: "Warm/Kalt: 2" becomes
      // "Warm_Kalt_ 2.cube". The name that comes back from the dialog is used as it is.
      const vorschlag = `${(alsText(name) || 'VELMO-Filter').replace(UNERLAUBT, '_')}.cube`;
      const filter = [{ name: 'LUT', endungen: ['cube'] }];
      const ziel = await schale.dateiSichern(
        { titel: 'Als LUT speichern', sorte: 'LUT', vorschlag, filter },
        von,
      );
      if (!ziel) return null;
      await schreiben(ziel, text);
      freigeben(ziel);
      return ziel;
    },

    chooseExportTarget: async (von, wunsch) => {
      const vorschlag = alsText(wunsch) || 'export.mp4';
      // "Film.MOV" is looked up as ".mov" and offers MOV before MP4. A name without an ending, or
      // with one that isn't listed, gets the standard pair.
      const filter = EXPORT_FILTER[extname(vorschlag).toLowerCase()] ?? EXPORT_STANDARD;
      const ziel = await schale.dateiSichern({ titel: 'Video exportieren', vorschlag, filter }, von);
      if (ziel) freigeben(ziel);
      return ziel;
    },

    istOrdner: (_von, pfad) => istOrdner(pfad),

    gibtEs: (_von, pfad) => gibtEs(pfad),

    fehlende: async (_von, pfade) => {
      const liste = alsListe(pfade).map((pfad) => alsText(pfad));
      const fort = await fehlende(liste);
      // Filtering the converted list keeps the order and the repeats of the request, which the set
      // alone would lose.
      return liste.filter((pfad) => fort.has(pfad));
    },

    veraenderte: (_von, dateien) =>
      veraenderte(
        alsListe(dateien).map((datei) => {
          const { path, bytes } = alsDatensatz(datei);
          return { path: alsText(path), bytes: alsZahl(bytes) };
        }),
      ),

    dateiStand: async (_von, pfad) => {
      const stand = await auskunft(pfad);
      // mtimeMs can have a fraction; rounding gives whole milliseconds that compare cleanly later.
      // A missing file stays null.
      return stand && { bytes: stand.size, geaendert: Math.round(stand.mtimeMs) };
    },

    textDatei: async (_von, pfad, text) => {
      // Resolved once, before the checks, so that the folder check, the ending check and the write
      // see the same path. A refusal answers false, but a write that fails rejects.
      const ziel = resolve(alsText(pfad));
      if (!(await darfDorthin(programm, ziel)) || !TEXT_ENDUNGEN.has(extname(ziel).toLowerCase()))
        return false;
      await schreiben(ziel, text);
      return true;
    },

    oeffneOrdner: async (_von, pfad) => {
      // A file or a missing path stops here with false, so the file manager is only asked to open
      // what is a folder.
      if (!(await istOrdner(pfad))) return false;
      return gelingt(() => schale.ordnerZeigen(alsPfad(pfad)));
    },

    reveal: (_von, pfad) => gelingt(() => schale.imDateimanagerZeigen(alsPfad(pfad))),
  };
}
