/*
 * Answers requests about project files, from the save dialog to the trash. Paths and data are
 * converted first, then the project modules do the work on disk. A folder the user picks in a
 * dialog is added to freigegeben, the set that belongs to the program and that darfDorthin
 * consults later. Failures differ by request: saving and opening by path answer with a record that
 * holds the error text, several others go through alsErgebnis, and openProject simply rejects.
 */
import { dirname, join } from 'node:path';
import type { Arbeit } from '../../src/lib/arbeit.ts';
import { Jsontext } from '../../src/lib/leitung/paket.ts';
import { istUnterschied } from '../../src/lib/projektdatei/unterschied.ts';
import { fehlertext } from '../ablage/fehlertext.ts';
import { nacheinander } from '../ablage/reihe.ts';
import { Auftrag } from '../auftraege/auftrag.ts';
import { type Antworten, melden } from '../bruecke.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import { alsPfad, alsText } from '../eingang.ts';
import { projektOrdner } from '../einstellungen/einstellungen.ts';
import { alsErgebnis, gelingt } from '../hub/antwort.ts';
import type { Programm } from '../programm.ts';
import { alsProjektdatensatz, alsProjektpfad, alsSicherungspfad } from '../projekte/eingang.ts';
import { fremdeFassung } from '../projekte/fremdfassung.ts';
import { grundlagenLoesen, nachtraegeAblegen, nachtragen } from '../projekte/nachtrag.ts';
import { dialogName, PROJEKT_ENDUNG } from '../projekte/namen.ts';
import { type Packstand, packen } from '../projekte/packen.ts';
import {
  ausSicherung,
  autoPfad,
  duplizieren,
  fortschreiben,
  oeffnen,
  speichernOderAufheben,
  umbenennen,
} from '../projekte/projektdatei.ts';
import type { Benutzerordner, Fenster } from '../schale/schale.ts';

const projektdateien = (...endungen: string[]) => ({
  sorte: 'Projekt',
  filter: [{ name: 'Velmo Projekt', endungen }],
});

/** Opens a project for a window, which reads a long one from the file's own text. */
async function geoeffnet(pfad: unknown, ordner: Benutzerordner) {
  // A backup isn't opened itself: ausSicherung is given it together with the project folder, and
  // what that returns is opened. Any other path has to pass as a project path.
  const sicherung = alsSicherungspfad(pfad);
  const { text, data, ...rest } = await oeffnen(
    sicherung ? await ausSicherung(sicherung, await projektOrdner(ordner)) : alsProjektpfad(pfad),
  );
  return { canceled: false, ...rest, data: text ? new Jsontext(text, data) : data } as const;
}

/** Project files: save, open, pack and what the start page does with them. */
export function projektAnfragen({ schale, freigegeben }: Programm): Partial<Antworten> {
  const zielWaehlen = (name: string, von: Fenster) =>
    schale.dateiSichern(
      {
        titel: 'Projekt speichern',
        vorschlag: dialogName(name) + PROJEKT_ENDUNG,
        ...projektdateien('velmoproj'),
      },
      von,
    );

  // Runs once while the handlers are made, so the folder is named before the first request can
  // arrive.
  nachtraegeAblegen(join(schale.ordner.daten, 'nachtraege'));

  return {
    saveProject: async (von, projekt, pfad, herkunft) => {
      try {
        const daten = alsProjektdatensatz(projekt);
        // The data are converted before the dialog opens, because the suggested file name comes
        // from them.
        const ziel = pfad ? alsProjektpfad(pfad) : await zielWaehlen(alsText(daten.name), von);
        if (!ziel) return { canceled: true };
        // Only a target from the dialog releases its folder. Doing so for a path sent by the
        // window would let a page release any folder it likes.
        if (!pfad) freigegeben.add(dirname(ziel));
        const bisher = herkunft ? alsText(herkunft) : undefined;
        return { canceled: false, ...(await speichernOderAufheben(daten, ziel, !pfad, bisher)) };
      } catch (fehler) {
        return { canceled: false, fehler: fehlertext(fehler), fassung: null };
      }
    },

    projektNachtragen: async (_von, pfad, fassung, anders, ganz) => {
      if (!istUnterschied(anders)) throw new Error('Das ist keine Änderung an einem Projekt.');
      // Both functions take the same arguments. Only a real true selects fortschreiben; a missing
      // or merely truthy value means nachtragen.
      return (ganz === true ? fortschreiben : nachtragen)(alsProjektpfad(pfad), alsText(fassung), anders);
    },

    fremdeFassung: (_von, pfad, herkunft) => fremdeFassung(alsProjektpfad(pfad), alsText(herkunft)),

    openProject: async (von) => {
      const wahl = { titel: 'Projekt öffnen', ...projektdateien('velmoproj', 'sicherung') };
      // A dismissed dialog gives no list, the empty one stands in, and pfad is undefined.
      const [pfad] = (await schale.dateiOeffnen(wahl, von)) ?? [];
      if (!pfad) return { canceled: true };
      freigegeben.add(dirname(pfad));
      return geoeffnet(pfad, schale.ordner);
    },

    openProjectPath: async (_von, pfad) => {
      try {
        return await geoeffnet(pfad, schale.ordner);
      } catch (fehler) {
        // canceled is true here as well, so a window must look at error to tell a failure from a
        // user who changed his mind.
        return { canceled: true, error: `Projekt konnte nicht geöffnet werden: ${fehlertext(fehler)}` };
      }
    },

    autoPath: async (_von, name) => autoPfad(await projektOrdner(schale.ordner), alsText(name)),

    projektPacken: (von, projekt, ordner) =>
      alsErgebnis(() => {
        const [daten, ziel] = [alsProjektdatensatz(projekt), alsPfad(ordner)];
        // The job starts at once, before anybody listens, but ergebnis passes on the latest
        // progress to whoever joins. No signal is given here, so the window can't cancel it; the
        // end of the program still does, since the job is among the open ones.
        return Auftrag.sofort((arbeit: Arbeit<Packstand>) => packen(daten, ziel, arbeit)).ergebnis({
          melden: (stand) => melden(von, 'onPackenFortschritt', stand),
        });
      }),

    projektUmbenennen: (_von, pfad, name) =>
      alsErgebnis(() => umbenennen(alsProjektpfad(pfad), alsText(name))),

    projektDuplizieren: (_von, pfad) => alsErgebnis(() => duplizieren(alsProjektpfad(pfad))),

    projektLoeschen: (_von, pfad) =>
      alsErgebnis(async () => {
        const datei = alsProjektpfad(pfad);
        // Looking, detaching and moving form one turn under the file's path, so other work queued
        // for the same path can't come between them.
        await nacheinander(datei, async () => {
          // A file that is already gone counts as deleted: the answer is the same empty record.
          if (!(await nachsehen(datei))) return;
          // What a crash has kept of it belongs to the file in the trash, and to no other project.
          const zurueck = await grundlagenLoesen(datei);
          // If the trash refuses the file, what was detached is put back first, and then the error
          // goes on so that the window hears of it.
          await schale.inPapierkorb(datei).catch(async (fehler) => {
            await zurueck();
            throw fehler;
          });
        });
        return {};
      }),

    projektZeigen: (_von, pfad) => gelingt(() => schale.imDateimanagerZeigen(alsProjektpfad(pfad))),
  };
}
