import { join } from 'node:path';
import type { Rechteck } from '../../src/lib/projekt/typen.ts';
import { alsErgebnis } from '../ablage/fehlertext.ts';
import { cacheGrenzeBytes, readSettings } from '../einstellungen/einstellungen.ts';
import { alsDatensatz, alsPfad, alsText, alsZahl } from '../hub/eingang.ts';
import { type Antworten, melden } from '../hub/hub.ts';
import { proxy } from '../medien/arbeitskopie.ts';
import { BEWEGUNG_FPS, KARTE_FPS, RASTER } from '../medien/bewegung/abtastung.ts';
import { bewegungJeZone, bewegungsKarte, folgenSpur } from '../medien/bewegung/bewegung.ts';
import { filmstrip, filmstripBereich } from '../medien/filmstreifen.ts';
import { filterBild } from '../medien/filterbild.ts';
import { probeMitBild } from '../medien/importprobe.ts';
import { musikListe } from '../medien/musik.ts';
import { stand, wiedergabe } from '../medien/planer.ts';
import { rohton } from '../medien/rohton.ts';
import { stabilisieren, stabilisierenAbbrechen } from '../medien/stabilisieren.ts';
import { lautheit } from '../medien/ton/lautheit.ts';
import { TONFENSTER, tonProfil } from '../medien/ton/tonprofil.ts';
import { thumbnail } from '../medien/vorschau.ts';
import { waveform } from '../medien/wellenform.ts';
import type { Programm } from '../start/programm.ts';

const KACHELHOEHE = 320;
const STREIFENHOEHE = 110;
const FEHLERTEXT_HOECHSTENS = 600;

const alsListe = (wert: unknown): unknown[] => (Array.isArray(wert) ? wert : []);

const alsRechtecke = (wert: unknown): Rechteck[] =>
  alsListe(wert)
    .map(alsDatensatz)
    .map(({ x, y, b, h }) => ({ x: alsZahl(x), y: alsZahl(y), b: alsZahl(b), h: alsZahl(h) }));

/** A preview that can't be made leaves the asset without it; that is no failure of the request. */
async function oder<T, E>(ersatz: E, arbeit: () => Promise<T>): Promise<T | E> {
  try {
    return await arbeit();
  } catch {
    return ersatz;
  }
}

/** What a file is, its previews and working copy, its measurements, and the planner of that work. */
export function medienAnfragen({ schale: { ordner } }: Programm): Partial<Antworten> {
  const stabilOrdner = ordner.videos
    ? join(ordner.videos, 'Velmo', 'Stabilisiert')
    : join(ordner.daten, 'Stabilisiert');
  const cacheGrenze = async () => cacheGrenzeBytes(await readSettings(ordner));

  return {
    probe: (_von, pfad) => probeMitBild(alsPfad(pfad)),

    thumbAt: (_von, pfad, zeit, hoehe) =>
      oder(null, () => thumbnail(alsPfad(pfad), Math.max(0, alsZahl(zeit)), alsZahl(hoehe, KACHELHOEHE))),

    filmstrip: (_von, pfad, dauer, anzahl) =>
      oder([], () => filmstrip(alsPfad(pfad), alsZahl(dauer), alsZahl(anzahl, 8), STREIFENHOEHE)),

    filmstripBereich: (_von, pfad, von, bis, anzahl) =>
      oder([], () =>
        filmstripBereich(alsPfad(pfad), alsZahl(von), alsZahl(bis), alsZahl(anzahl, 24), STREIFENHOEHE),
      ),

    waveform: (_von, pfad, dauer) => oder([], () => waveform(alsPfad(pfad), alsZahl(dauer))),

    makeProxy: (_von, pfad, art) =>
      oder(null, () => proxy(alsPfad(pfad), art === 'audio' ? 'audio' : 'video', cacheGrenze)),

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

    bewegung: (_von, pfad, von, bis, zonen, fps) =>
      alsErgebnis(() =>
        bewegungJeZone(
          alsPfad(pfad),
          alsZahl(von),
          alsZahl(bis),
          alsRechtecke(zonen),
          alsZahl(fps, BEWEGUNG_FPS),
        ),
      ),

    bewegungsKarte: (_von, pfad, von, bis, spalten, zeilen, fps) =>
      alsErgebnis(() =>
        bewegungsKarte(
          alsPfad(pfad),
          alsZahl(von),
          alsZahl(bis),
          alsZahl(spalten, RASTER.gb),
          alsZahl(zeilen, RASTER.gh),
          alsZahl(fps, KARTE_FPS),
        ),
      ),

    folgenSpur: (_von, pfad, von, bis, felder, fps) =>
      alsErgebnis(() =>
        folgenSpur(
          alsPfad(pfad),
          alsZahl(von),
          alsZahl(bis),
          alsRechtecke(felder),
          alsZahl(fps, BEWEGUNG_FPS),
        ),
      ),

    tonProfil: (fenster, pfad, von, bis, laenge) =>
      alsErgebnis(() =>
        tonProfil(alsPfad(pfad), alsZahl(von), alsZahl(bis), alsZahl(laenge, TONFENSTER), (sek) =>
          melden(fenster, 'onTonProfilFortschritt', { sek }),
        ),
      ),

    lautheit: (_von, pfad, von, bis) =>
      alsErgebnis(async () => ({ wert: await lautheit(alsPfad(pfad), alsZahl(von), alsZahl(bis)) })),

    stabilisieren: async (fenster, pfad, staerke, dauer) => {
      const melde = (prozent: number) => melden(fenster, 'onStabFortschritt', prozent);
      const ergebnis = await alsErgebnis(async () => ({
        pfad: await stabilisieren(alsPfad(pfad), alsZahl(staerke), stabilOrdner, melde, alsZahl(dauer)),
      }));
      return ergebnis.ok ? ergebnis : { ok: false, fehler: ergebnis.fehler.slice(-FEHLERTEXT_HOECHSTENS) };
    },

    stabilisierenAbbrechen: () => {
      stabilisierenAbbrechen();
      return true;
    },

    planerStand: () => stand(),
    planerWiedergabe: (_von, spielt) => wiedergabe(Boolean(spielt)),
  };
}
