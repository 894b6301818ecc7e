/*
 * Answers the requests of a window that concern media files: it turns the untyped arguments into
 * numbers, paths and rectangles and hands them to the media modules. No handler works on a file
 * itself. Failures leave in different shapes, and a caller depends on which: previews give null or
 * an empty list through oder, measurements give a result with ok and fehler through alsErgebnis,
 * while probe and kachelbild let the error through. Long work reports its progress to the window
 * that asked, by melden.
 */
import { join } from 'node:path';
import type { Rechteck } from '../../src/lib/projekt/typen.ts';
import { fehlercode, keinPlatz } from '../ablage/fehlertext.ts';
import { type Antworten, melden } from '../bruecke.ts';
import { alsDatensatz, alsListe, alsMass, alsPfad, alsText, alsZahl } from '../eingang.ts';
import { cacheGrenzeBytes, readSettings } from '../einstellungen/einstellungen.ts';
import { alsErgebnis, oder } from '../hub/antwort.ts';
import { proxy } from '../medien/arbeitskopie.ts';
import { ABTASTUNG_HOECHSTENS, BEWEGUNG_FPS, KARTE_FPS, RASTER } from '../medien/bewegung/abtastung.ts';
import { bewegungJeZone, bewegungsKarte, folgenSpur } from '../medien/bewegung/bewegung.ts';
import { filmstrip, filmstripBereich } from '../medien/filmstreifen.ts';
import { filterBild } from '../medien/filterbild.ts';
import { probeMitBild } from '../medien/importprobe.ts';
import { kachelbild } from '../medien/kachelbild.ts';
import { musikListe } from '../medien/musik.ts';
import { stand, wiedergabe } from '../medien/planer.ts';
import { rohton } from '../medien/rohton.ts';
import { stabilisieren, stabilisierenAbbrechen, vergroesserung } from '../medien/stabilisieren.ts';
import { lautheit } from '../medien/ton/lautheit.ts';
import { tonseiten } from '../medien/ton/seiten.ts';
import { FENSTER_HOECHSTENS, TONFENSTER, tonProfil } from '../medien/ton/tonprofil.ts';
import { thumbnail } from '../medien/vorschau.ts';
import { waveform } from '../medien/wellenform.ts';
import type { Programm } from '../programm.ts';

/**
 * This text and the next reach the user as the message of an error from makeProxy. They are kept
 * for the two failures that the user can cure, so no other failure may use them.
 */
const KOPIE_OHNE_PLATZ =
  'Auf dem Laufwerk des Zwischenspeichers ist kein Platz mehr. Räum dort auf, dann geht es von selbst weiter.';
const KOPIE_OHNE_SPEICHER =
  'Der Arbeitsspeicher hat nicht gereicht. Schließ andere Programme, dann geht es von selbst weiter.';
const KACHELHOEHE = 320;
const STREIFENHOEHE = 110;
const FEHLERTEXT_HOECHSTENS = 600;
const BILDHOEHE_HOECHSTENS = 2160;
const RASTER_HOECHSTENS = 256;
/**
 * Exactly sixteen lowercase hex digits. The anchors make a longer text fail as a whole instead of
 * yielding a part of it, and without the g flag exec keeps no position between calls.
 */
const ABDRUCK = /^[0-9a-f]{16}$/;

/**
 * Builds new objects with just the four numbers, so further fields of the input go no further. No
 * entry is filtered out here, which keeps the nth rectangle in the nth place for whoever matches
 * results to zones by position.
 */
const alsRechtecke = (wert: unknown): Rechteck[] =>
  alsListe(wert)
    .map(alsDatensatz)
    .map(({ x, y, b, h }) => ({ x: alsZahl(x), y: alsZahl(y), b: alsZahl(b), h: alsZahl(h) }));

/** What a file is, its previews and working copy, its measurements, and the planner of that work. */
export function medienAnfragen({ schale: { ordner } }: Programm): Partial<Antworten> {
  /** Where files lie that projects go on to need. */
  const eigener = (name: string) =>
    ordner.videos ? join(ordner.videos, 'Velmo', name) : join(ordner.daten, name);
  // Passed on as a function and not as a number, so the settings are asked at the time of the call
  // and not once when the handlers are made.
  const cacheGrenze = async () => cacheGrenzeBytes(await readSettings(ordner));

  return {
    // Converted files go to Velmo/Umgewandelt below the videos folder, or to Umgewandelt in the
    // data folder when the system names no videos folder.
    probe: (_von, pfad) => probeMitBild(alsPfad(pfad), eigener('Umgewandelt')),

    kachelbild: (_von, pfad, angaben) => {
      const { kind, duration, inhaltAbdruck } = alsDatensatz(angaben);
      // Whatever isn't exactly 'image' is treated as a video. A fingerprint that doesn't match
      // ABDRUCK becomes the empty text, so the request goes on without one instead of failing.
      return kachelbild(alsPfad(pfad), {
        kind: kind === 'image' ? kind : 'video',
        duration: alsZahl(duration),
        inhaltAbdruck: ABDRUCK.exec(alsText(inhaltAbdruck))?.[0] ?? '',
      });
    },

    // A negative time becomes 0, the start of the file. The height falls back to 320 and is held
    // to 2160, so a window can't order a picture of unlimited size.
    thumbAt: (_von, pfad, zeit, hoehe) =>
      oder(null, () =>
        thumbnail(
          alsPfad(pfad),
          Math.max(0, alsZahl(zeit)),
          alsMass(hoehe, KACHELHOEHE, BILDHOEHE_HOECHSTENS),
        ),
      ),

    // The window chooses how many pictures it gets, 8 if it names no number, but not their height:
    // both strips use the same 110, so their pictures fit together.
    filmstrip: (_von, pfad, dauer, anzahl) =>
      oder([], () => filmstrip(alsPfad(pfad), alsZahl(dauer), alsZahl(anzahl, 8), STREIFENHOEHE)),

    filmstripBereich: (_von, pfad, von, bis, anzahl) =>
      oder([], () =>
        filmstripBereich(alsPfad(pfad), alsZahl(von), alsZahl(bis), alsZahl(anzahl, 24), STREIFENHOEHE),
      ),

    waveform: (_von, pfad, dauer) => oder([], () => waveform(alsPfad(pfad), alsZahl(dauer))),

    tonseiten: (_von, pfad) => oder(null, () => tonseiten(alsPfad(pfad))),

    // Tells two failures apart from the rest: a full drive and too little memory are thrown with a
    // text for the user, and any other failure becomes null.
    makeProxy: async (_von, pfad, art) => {
      try {
        // The await is needed although the promise is returned anyway: without it a rejection
        // would leave the try block unseen, and the catch below would never sort it.
        return await proxy(alsPfad(pfad), art === 'audio' ? 'audio' : 'video', cacheGrenze);
      } catch (fehler) {
        if (keinPlatz(fehler)) throw new Error(KOPIE_OHNE_PLATZ);
        if (fehlercode(fehler) === 'ENOMEM') throw new Error(KOPIE_OHNE_SPEICHER);
        return null;
      }
    },

    // The arrow around alsText hands over the text alone. Given directly to map, the function
    // would also receive the index as its second argument.
    filterBild: (_von, pfad, zeit, breite, filter) =>
      oder(null, () =>
        filterBild(
          alsPfad(pfad),
          alsZahl(zeit),
          alsZahl(breite),
          alsListe(filter).map((text) => alsText(text)),
        ),
      ),

    pcm: (_von, pfad, von, bis) => oder(null, () => rohton(alsPfad(pfad), alsZahl(von), alsZahl(bis))),

    listMusic: (_von, pfad) => oder([], () => musikListe(alsPfad(pfad))),

    // alsErgebnis instead of oder, so the window learns why a measurement failed and can't mistake
    // a failure for a file without motion.
    bewegung: (_von, pfad, von, bis, zonen, fps) =>
      alsErgebnis(() =>
        bewegungJeZone(
          alsPfad(pfad),
          alsZahl(von),
          alsZahl(bis),
          alsRechtecke(zonen),
          alsMass(fps, BEWEGUNG_FPS, ABTASTUNG_HOECHSTENS),
        ),
      ),

    // Columns and rows have to be whole numbers. Rounding up turns 12.3 into 13 and 0.4 into 1,
    // never into 0, and because the limit of 256 is whole itself, rounding after the limit can't
    // exceed it.
    bewegungsKarte: (_von, pfad, von, bis, spalten, zeilen, fps) =>
      alsErgebnis(() =>
        bewegungsKarte(
          alsPfad(pfad),
          alsZahl(von),
          alsZahl(bis),
          Math.ceil(alsMass(spalten, RASTER.gb, RASTER_HOECHSTENS)),
          Math.ceil(alsMass(zeilen, RASTER.gh, RASTER_HOECHSTENS)),
          alsMass(fps, KARTE_FPS, ABTASTUNG_HOECHSTENS),
        ),
      ),

    folgenSpur: (_von, pfad, von, bis, felder, fps) =>
      alsErgebnis(() =>
        folgenSpur(
          alsPfad(pfad),
          alsZahl(von),
          alsZahl(bis),
          alsRechtecke(felder),
          alsMass(fps, BEWEGUNG_FPS, ABTASTUNG_HOECHSTENS),
        ),
      ),

    // Here the first argument is used: progress, in seconds, goes back to the window that asked
    // and to no other.
    tonProfil: (fenster, pfad, von, bis, laenge) =>
      alsErgebnis(() =>
        tonProfil(
          alsPfad(pfad),
          alsZahl(von),
          alsZahl(bis),
          alsMass(laenge, TONFENSTER, FENSTER_HOECHSTENS),
          (sek) => melden(fenster, 'onTonProfilFortschritt', { sek }),
        ),
      ),

    lautheit: (_von, pfad, von, bis) =>
      alsErgebnis(async () => ({ wert: await lautheit(alsPfad(pfad), alsZahl(von), alsZahl(bis)) })),

    stabilisieren: async (fenster, pfad, staerke, dauer) => {
      const melde = (prozent: number) => melden(fenster, 'onStabFortschritt', prozent);
      const ergebnis = await alsErgebnis(async () => {
        // The arguments are converted inside alsErgebnis, so an error from the conversion becomes
        // an answer with ok false, like a failure of the work itself.
        const [quelle, kraft, sekunden] = [alsPfad(pfad), alsZahl(staerke), alsZahl(dauer)];
        const neue = await stabilisieren(quelle, kraft, eigener('Stabilisiert'), melde, sekunden);
        // The enlargement is read from the new file, so this can only run once stabilisieren has
        // finished.
        return { pfad: neue, groesser: await vergroesserung(neue) };
      });
      // Keeps the end of a long error text: of 1000 characters the last 600 remain, and a shorter
      // text stays whole. Error output of tools tends to name the cause last.
      return ergebnis.ok ? ergebnis : { ok: false, fehler: ergebnis.fehler.slice(-FEHLERTEXT_HOECHSTENS) };
    },

    // Inside the arrow the name means the imported function, not this property, so it doesn't call
    // itself. The answer is true whether or not anything was running.
    stabilisierenAbbrechen: () => {
      stabilisierenAbbrechen();
      return true;
    },

    planerStand: () => stand(),
    // Any truthy value counts as playing, so even the text 'false' would; the window has to send a
    // real boolean.
    planerWiedergabe: (_von, spielt) => wiedergabe(Boolean(spielt)),
  };
}
