/*
 * Answers requests for measurements of media files: the analysis record with its scenes and
 * movement, and the pauses and scenes for the auto-cut. Whatever a window sends is first turned
 * into paths, numbers and known options, and only then reaches the measuring functions. The record
 * requests share one path through akteFuer, while the auto-cut has its own analysis and reports
 * progress.
 */
import { KLEINSTES_STUECK, LUFT, stueckeAusStille } from '../../src/lib/medien/stuecke.ts';
import { AKTENTEILE, type Aktenoptionen } from '../../src/lib/medien/typen.ts';
import { type Antworten, melden } from '../bruecke.ts';
import { alsDatensatz, alsListe, alsMass, alsPfad, alsZahl } from '../eingang.ts';
import { alsErgebnis } from '../hub/antwort.ts';
import { akteFuer, zaehlerLesen, zuruecksetzen } from '../medien/akte/akte.ts';
import { akteBericht, bewegungsverlauf } from '../medien/akte/bericht.ts';
import { ABTASTUNG_HOECHSTENS } from '../medien/bewegung/abtastung.ts';
import { schnittAnalyse } from '../medien/pausen/analyse.ts';
import { FENSTER_HOECHSTENS, TONFENSTER } from '../medien/ton/tonprofil.ts';

/** The named options of a window that really are numbers; the others keep their defaults. */
function zahlen<Feld extends string>(wert: unknown, ...felder: Feld[]): { [F in Feld]?: number } {
  // Number.isFinite converts nothing, so numbers sent as text are dropped along with NaN. A
  // dropped field is missing altogether, not undefined, and so can't override a default: {
  // schwelleDb: '-30dB', minPause: 0.5 } gives { minPause: 0.5 }.
  const satz = alsDatensatz(wert);
  return Object.fromEntries(
    felder.filter((feld) => Number.isFinite(satz[feld])).map((feld) => [feld, satz[feld]]),
  ) as { [F in Feld]?: number };
}

/**
 * The parts are filtered from AKTENTEILE and not from the window's list, so unknown names and
 * duplicates fall away and the order is fixed.
 */
function aktenoptionen(wert: unknown): Aktenoptionen {
  const { teile, fps, tonFenster } = alsDatensatz(wert);
  return {
    ...zahlen(wert, 'szenenEmpfindlich', 'szenenAbstand', 'schwelleDb', 'minPause'),
    // The default rate depends on the parts, so it isn't chosen here.
    fps: alsMass(fps, 0, ABTASTUNG_HOECHSTENS),
    tonFenster: alsMass(tonFenster, TONFENSTER, FENSTER_HOECHSTENS),
    teile: AKTENTEILE.filter((teil) => alsListe(teile).includes(teil)),
  };
}

/**
 * A pause without a finite end gets null, which can't be mistaken for a real time as 0 could.
 */
const alsPause = (wert: unknown) => {
  const { start, ende } = alsDatensatz(wert);
  return { start: alsZahl(start), ende: Number.isFinite(ende) ? alsZahl(ende) : null };
};

/** What can be measured of a media file: the analysis record, and the pauses and scenes of the auto-cut. */
export function aktenAnfragen(): Partial<Antworten> {
  // Called inside alsErgebnis by each handler, so a refused path becomes a failed answer.
  const akte = (datei: unknown, von: unknown, bis: unknown, optionen: Aktenoptionen) =>
    akteFuer(alsPfad(datei), alsZahl(von), alsZahl(bis), optionen);

  return {
    akte: (_fenster, datei, von, bis, wert) =>
      alsErgebnis(async () => {
        // Only a real true counts; 1 or 'true' leaves the profile out.
        const mitProfil = alsDatensatz(wert).mitProfil === true;
        return { akte: akteBericht(await akte(datei, von, bis, aktenoptionen(wert)), mitProfil) };
      }),

    akteSzenen: (_fenster, datei, von, bis, wert) =>
      alsErgebnis(async () => {
        // `teile` comes after the spread and so replaces the parts that the window named. The
        // record can hold null for its scenes, hence the empty list.
        const optionen = { ...aktenoptionen(wert), teile: ['szenen' as const] };
        return { szenen: (await akte(datei, von, bis, optionen)).szenen ?? [] };
      }),

    akteBewegungsverlauf: (_fenster, datei, von, bis, wert) =>
      alsErgebnis(async () => {
        // Restricts the record to movement in the same way.
        const optionen = { ...aktenoptionen(wert), teile: ['bewegung' as const] };
        return bewegungsverlauf(await akte(datei, von, bis, optionen));
      }),

    akteZaehler: () => zaehlerLesen(),

    akteLeeren: () => {
      zuruecksetzen();
      return true;
    },

    autoAnalyse: (fenster, datei, wert) =>
      alsErgebnis(() => {
        // The defaults are opposite: pauses are on unless switched off with false, scenes are off
        // unless switched on with true.
        const { pausen, szenen } = alsDatensatz(wert);
        const optionen = {
          ...zahlen(wert, 'von', 'bis', 'schwelleDb', 'minPause', 'empfindlichkeit'),
          pausen: pausen !== false,
          szenen: szenen === true,
        };
        return schnittAnalyse(alsPfad(datei), optionen, {
          melden: (stand) => melden(fenster, 'onAutoFortschritt', stand),
        });
      }),

    // Computes from the pauses sent along and gets no file path. Clearance and smallest piece fall
    // back to the shared constants.
    autoStuecke: (_fenster, pausen, von, bis, luft, minStueck) =>
      stueckeAusStille(
        alsListe(pausen).map(alsPause),
        alsZahl(von),
        alsZahl(bis),
        alsZahl(luft, LUFT),
        alsZahl(minStueck, KLEINSTES_STUECK),
      ),
  };
}
