/*
 * Takes export orders from windows, checks them and hands them to the export plan, either to run
 * at once or to wait in the queue. Attachments such as text pictures, masks and tables are put
 * into a folder beforehand, and that folder later identifies the order in progress messages and
 * when cancelling. Effects are drawn by the editor window: a drawing job goes out to it as a
 * message, and the picture comes back as a separate request with the same number.
 */
import { extname, join } from 'node:path';
import { EXPORT_ENDUNGEN } from '../../src/lib/export/endung.ts';
import type { ExportNutzlast } from '../../src/lib/export/nutzlast.ts';
import { nutzlastPruefen } from '../../src/lib/export/pruefen.ts';
import { type Antworten, melden } from '../bruecke.ts';
import { alsPfad, alsText, alsZahl } from '../eingang.ts';
import {
  beilagenAnlegen,
  beilagenUebernehmen,
  bildAblegen,
  folgeAnlegen,
  frameAblegen,
  tabelleAblegen,
} from '../export/beilagen.ts';
import { erkennen } from '../export/beschleuniger.ts';
import { fenstermaler } from '../export/fenstermaler.ts';
import { malerAnmelden } from '../export/maler.ts';
import { exporteNotieren } from '../export/notiz.ts';
import {
  abbrechen,
  abbrechenMitOrdner,
  abonnieren,
  aufraeumen,
  einreihen,
  exportliste,
  sofort,
} from '../export/plan.ts';
import { alsErgebnis, gelingt } from '../hub/antwort.ts';
import type { Programm } from '../programm.ts';
import { darfDorthin } from './schreibort.ts';

/** Exports, their list, what is drawn for them, and the encoders that this machine has. */
export function exportAnfragen(programm: Programm): Partial<Antworten> {
  // The editor is looked up at each message and not once, because the window can be closed and
  // opened again while exports go on.
  abonnieren((stand) => melden(programm.editor(), 'onExportPlan', stand));
  void exporteNotieren(join(programm.schale.ordner.daten, 'offene-exporte.json'));

  const { maler, neueSeite, weiter, dauert, gescheitert } = fenstermaler(
    (nr, auftrag) => {
      // Without an editor nobody would ever answer the job, so it fails here with a text for the
      // user instead of waiting.
      const editor = programm.editor();
      if (!editor)
        throw new Error(
          'Effekte brauchen das Fenster von Velmo. Öffne es und starte den Export noch einmal.',
        );
      melden(editor, 'onMalen', nr, auftrag);
    },
    () => programm.editor()?.ohneSeite ?? false,
  );
  malerAnmelden(maler);

  /** A request as it may run: whole, and with a target that the user picked. */
  async function gepruefte(wert: unknown): Promise<ExportNutzlast> {
    const nutzlast = nutzlastPruefen(wert);
    const path = alsPfad(nutzlast.output.path);
    // Compared in lower case, so "Film.MP4" passes where ".mp4" is allowed for the codec.
    if (!EXPORT_ENDUNGEN[nutzlast.output.codec].includes(extname(path).toLowerCase()))
      throw new Error('Der Dateiname passt nicht zum Format. Wähle einen anderen.');
    if (!(await darfDorthin(programm, path)))
      throw new Error('Dieser Speicherort wurde noch nicht freigegeben. Wähle den Ordner noch einmal.');
    // A script has had nothing drawn before.
    const ordner = nutzlast.ordner || (await beilagenAnlegen());
    // Stays behind both checks. Taken over earlier, a refused order would count as a standing
    // export, and export.test.ts expects that it doesn't.
    beilagenUebernehmen(ordner);
    // The order carries the checked path and a folder that is filled in even when the request had
    // none; startExport relies on that folder for its messages.
    return { ...nutzlast, ordner, output: { ...nutzlast.output, path } };
  }

  return {
    exportVorbereiten: () => beilagenAnlegen(),
    renderTextImage: (_von, ordner, png, clipId) => bildAblegen(alsText(ordner), png, alsText(clipId)),
    maskenOrdner: (_von, ordner, clipId) => folgeAnlegen(alsText(ordner), alsText(clipId)),
    maskenBild: (_von, ordner, folge, frame, png, bis) =>
      gelingt(() => frameAblegen(alsText(ordner), alsText(folge), alsZahl(frame), png, alsZahl(bis))),
    gradeCube: (_von, ordner, text) => tabelleAblegen(alsText(ordner), alsText(text)),

    malenBereit: () => neueSeite(),
    // Anything but a Buffer is passed on as null, so the drawing job still gets its answer.
    malen: (_von, nr, bild) => weiter(alsZahl(nr), Buffer.isBuffer(bild) ? bild : null),
    malenDauert: (_von, nr) => dauert(alsZahl(nr)),
    malenGescheitert: (_von, nr, grund) => gescheitert(alsZahl(nr), alsText(grund)),

    startExport: (von, nutzlast) =>
      alsErgebnis(async () => {
        const auftrag = await gepruefte(nutzlast);
        // Progress goes to the window that asked, while the state of the whole plan goes to the
        // editor. The folder tells the window which export is meant, and cancelExport takes the
        // same one.
        return sofort(auftrag, (stand) => melden(von, 'onExportProgress', stand, auftrag.ordner));
      }),
    cancelExport: (_von, ordner) => abbrechenMitOrdner(alsText(ordner)),

    // Unlike startExport this isn't wrapped in alsErgebnis, so a refused order rejects the
    // request.
    exportEinreihen: async (_von, nutzlast, name) => einreihen(await gepruefte(nutzlast), alsText(name)),
    exportPlan: () => exportliste(),
    exportPlanAbbrechen: (_von, id) => abbrechen(alsText(id)),
    exportPlanAufraeumen: () => {
      // Must run first, so that the list returned is the one after tidying up.
      aufraeumen();
      return exportliste();
    },

    beschleuniger: (_von, neu) => erkennen(undefined, Boolean(neu)),
  };
}
