/*
 * Answers requests around fault reports: a picture of the editor, saving or mailing a report, the
 * crash log, disk space and the system check. Extras that may fail, such as the picture or showing
 * the log in the file manager, are caught on the spot, so they don't spoil the main answer.
 */
import { statfs } from 'node:fs/promises';
import type { Berichtsdaten } from '../../src/lib/einstellungen/typen.ts';
import { protokollLesen } from '../bericht/absturz.ts';
import { berichtSchreiben } from '../bericht/bericht.ts';
import { mailadresse } from '../bericht/mailadresse.ts';
import type { Antworten } from '../bruecke.ts';
import { ordnerAnlegen } from '../dateien/nachsehen.ts';
import { alsDatensatz, alsListe, alsText } from '../eingang.ts';
import { projektOrdner } from '../einstellungen/einstellungen.ts';
import { anzeige } from '../fassung.ts';
import { alsErgebnis } from '../hub/antwort.ts';
import { systemPruefung } from '../medien/systempruefung.ts';
import type { Programm } from '../programm.ts';

const BILD_BREITE = 1920;

/**
 * Rebuilds the report field by field, so that additional fields from the window don't travel
 * along.
 */
function alsBericht(wert: unknown): Berichtsdaten {
  const { art, text, projekt, fehler, status, bild } = alsDatensatz(wert);
  return {
    art: alsText(art),
    text: alsText(text),
    projekt: alsText(projekt),
    fehler: alsListe(fehler)
      .map(alsDatensatz)
      .map((meldung) => ({ zeit: alsText(meldung.zeit), text: alsText(meldung.text) })),
    status: alsText(status),
    bild: alsText(bild),
  };
}

/** Fault reports, the crash log and the checks of this machine. */
export function berichtAnfragen({ schale, editor }: Programm): Partial<Antworten> {
  return {
    berichtBildschirm: async () => {
      try {
        // Without an editor window the result is undefined and the answer null, the same as after
        // a failed capture; a report can do without the picture.
        const bild = await editor()?.aufnehmen(BILD_BREITE);
        return bild ? `data:image/png;base64,${bild.toString('base64')}` : null;
      } catch {
        return null;
      }
    },

    berichtSpeichern: (_von, daten) => alsErgebnis(() => berichtSchreiben(alsBericht(daten), schale)),

    // The second callback turns a rejection into false, so the window can tell that no mail
    // program opened.
    berichtMail: (_von, betreff, text) =>
      schale.mailOeffnen(mailadresse(alsText(betreff), alsText(text))).then(
        () => true,
        () => false,
      ),

    absturzProtokoll: (_von, zeigen) =>
      alsErgebnis(async () => {
        const protokoll = protokollLesen(schale);
        // A file manager that fails to open is ignored, since the log has already been read and is
        // still returned.
        if (zeigen && protokoll.da) await schale.imDateimanagerZeigen(protokoll.pfad).catch(() => {});
        return protokoll;
      }),

    speicherPlatz: () =>
      alsErgebnis(async () => {
        const ordner = await projektOrdner(schale.ordner);
        // statfs fails on a path that doesn't exist, so the folder is created first.
        await ordnerAnlegen(ordner);
        // bavail counts the blocks open to ordinary users, and the block size turns them into
        // bytes: 1,000,000 blocks of 4096 give 4,096,000,000 bytes.
        const { bavail, blocks, bsize } = await statfs(ordner);
        return { ordner, frei: bavail * bsize, gesamt: blocks * bsize };
      }),

    // appVersion comes after the spread, so it wins over a field of the same name.
    systemPruefen: () => alsErgebnis(async () => ({ ...(await systemPruefung()), appVersion: anzeige() })),
  };
}
