/*
 * Answers a window's requests about After Effects: finding installations, preparing a hand-over,
 * starting the program, rendering and reading the results. Values from the window are untyped, so
 * they are mostly converted here before the functions that do the work see them. The handlers
 * share one description of the computer.
 */
import type { AeBegleitdaten } from '../../src/lib/aftereffects/typen.ts';
import { begleitLesen, ergebnisse, fruehereUebergabe, vorbereiten } from '../aftereffects/austausch.ts';
import { argPruefen } from '../aftereffects/pruefen.ts';
import { rendern } from '../aftereffects/rendern.ts';
import { starten } from '../aftereffects/starten.ts';
import { aeUmgebung, erkennen } from '../aftereffects/suche.ts';
import { Auftrag } from '../auftraege/auftrag.ts';
import { type Antworten, melden } from '../bruecke.ts';
import { alsDatensatz, alsPfad, alsText, alsZahl } from '../eingang.ts';
import { alsErgebnis } from '../hub/antwort.ts';
import type { Programm } from '../programm.ts';
import { darfDorthin } from './schreibort.ts';

/** The hand-over of clips to After Effects. */
export function afterEffectsAnfragen(programm: Programm): Partial<Antworten> {
  // Platform and folders are settled once, when the handlers are built; the installations
  // themselves are looked up at each request.
  const umgebung = aeUmgebung(programm.schale.ordner);

  return {
    // The empty list comes first and is replaced by a found one, so the window gets an array even
    // if the search fails.
    aeErkennen: async () => ({
      platt: umgebung.platt,
      liste: [],
      ...(await alsErgebnis(async () => ({ liste: await erkennen(umgebung) }))),
    }),

    aeVorbereiten: (_von, wert) =>
      alsErgebnis(() => {
        const gesendet = alsDatensatz(wert);
        // NaN as the fallback keeps a missing number distinguishable from a real 0.
        const zahl = (feld: string) => alsZahl(gesendet[feld], Number.NaN);
        const vorhaben = {
          name: alsText(gesendet.name),
          quelle: alsText(gesendet.quelle),
          kompName: alsText(gesendet.kompName),
          hinweis: alsText(gesendet.hinweis),
          breite: zahl('breite'),
          hoehe: zahl('hoehe'),
          fps: zahl('fps'),
          dauer: zahl('dauer'),
          startFrame: zahl('startFrame'),
          begleit: alsDatensatz(gesendet.begleit) as unknown as AeBegleitdaten,
        };
        return vorbereiten(vorhaben, umgebung);
      }),

    aeFruehere: (_von, name) => fruehereUebergabe(alsText(name), umgebung),

    // The script is passed on unconverted because starten puts it through pruefeSkript itself. The
    // empty object is the successful result, as starten yields nothing.
    aeStarten: (_von, app, skript) =>
      alsErgebnis(() => starten(alsText(app), skript, umgebung).then(() => ({}))),

    aeRendern: (von, aerender, wert) =>
      alsErgebnis(async () => {
        const gesendet = alsDatensatz(wert);
        // Frames without a number become NaN, for which rendern leaves out the switch, so the
        // render has no limit on that side.
        const auftrag = {
          projekt: alsText(gesendet.projekt),
          komp: alsText(gesendet.komp),
          ziel: alsPfad(argPruefen(gesendet.ziel, 'Die Zieldatei')),
          rsVorlage: alsText(gesendet.rsVorlage),
          omVorlage: alsText(gesendet.omVorlage),
          von: alsZahl(gesendet.von, Number.NaN),
          bis: alsZahl(gesendet.bis, Number.NaN),
        };
        // Has to stand before the job is created: a target outside the permitted places must not
        // start a render.
        if (!(await darfDorthin(programm, auftrag.ziel)))
          throw new Error('Dieser Speicherort wurde noch nicht freigegeben. Wähle den Ordner noch einmal.');
        const lauf = Auftrag.sofort<{ ziel: string; log: string }, string>((arbeit) =>
          rendern(alsText(aerender), auftrag, arbeit, umgebung),
        );
        // Here `von` is the window that asked, not the first frame as in the job; progress lines
        // go to that window.
        return lauf.ergebnis({ melden: (zeile) => melden(von, 'onAeFortschritt', zeile) });
      }),

    // Files and accompanying data are read as one unit: if either read fails, the list stays
    // empty.
    aeErgebnisse: async (_von, ordner) => ({
      dateien: [],
      ...(await alsErgebnis(async () => {
        const pfad = alsPfad(ordner);
        return { dateien: await ergebnisse(pfad), begleit: await begleitLesen(pfad) };
      })),
    }),
  };
}
