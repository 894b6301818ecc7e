import { feldnamen } from '../../../src/lib/datensatz.ts';
import type {
  Aktenoptionen,
  Aktenteil,
  Aktenzaehler,
  Lautheitsmessung,
  Messfehler,
  Pausenfund,
  Tonprofilwerte,
} from '../../../src/lib/medien/typen.ts';
import { aufMillisekunden } from '../../../src/lib/medien/zeit.ts';
import type { Sekunden } from '../../../src/lib/sekunden.ts';
import { BEWEGUNG_FPS, RASTER, SZENEN_FPS } from '../bewegung/abtastung.ts';
import { zonenbewegung } from '../bewegung/auswertung.ts';
import { bewegungBilder } from '../bewegung/bilder.ts';
import { schluessel } from '../cache.ts';
import { stilleFinden } from '../pausen/stille.ts';
import { plane } from '../planer.ts';
import { lautheit } from '../ton/lautheit.ts';
import { tonProfil } from '../ton/tonprofil.ts';
import { szenenAusBewegung } from './szenen.ts';

/** Most records held at once. */
export const AKTEN_HOECHSTENS = 24;

const STANDARDTEILE: readonly Aktenteil[] = ['lautheit', 'ton', 'pausen'];
const GANZES_BILD = { x: 0.5, y: 0.5, b: 1, h: 1 };
const MESSFEHLER: Messfehler = { fehler: true };

/** Motion of a range: the mean change from each sampled picture to the next, 0..255. */
interface Bewegungsstaerken {
  staerken: number[];
  fps: number;
  gb: number;
  gh: number;
}

/** What has been measured of a range of a file. */
export interface Analyseakte {
  datei: string;
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
  lautheit: Lautheitsmessung | Messfehler | null;
  ton: Tonprofilwerte | Messfehler | null;
  pausen: Pausenfund[] | null;
  bewegung: Bewegungsstaerken | null;
  szenen: Sekunden<'abschnitt'>[] | null;
  /** Parts measured or being measured. The values don't tell: null is a valid answer. */
  gemessen: Map<Aktenteil, Promise<void>>;
}

/** The measurements behind a record. */
export interface Messwerke {
  lautheit: typeof lautheit;
  tonProfil: typeof tonProfil;
  stilleFinden: typeof stilleFinden;
  bewegungBilder: typeof bewegungBilder;
}

/** Makes a store of analysis records; the host has exactly one. */
export function erstelleAkten(werke: Messwerke) {
  // The order of the map is the order of use: what is used moves to its end.
  const akten = new Map<string, Analyseakte>();
  let zaehler: Omit<Aktenzaehler, 'akten'> = { laeufe: 0, gespart: 0, teile: {} };

  function zaehlen(teil: Aktenteil): void {
    zaehler.laeufe += 1;
    zaehler.teile[teil] = (zaehler.teile[teil] ?? 0) + 1;
  }

  async function aufschlagen(datei: string, von: number, bis: number): Promise<Analyseakte> {
    const bereich = `${aufMillisekunden(von)}|${aufMillisekunden(bis)}`;
    // A file that can't be examined might be another one by the next request.
    const name = await schluessel(datei, bereich).catch(() => null);
    const alt = name === null ? undefined : akten.get(name);
    const leer = { lautheit: null, ton: null, pausen: null, bewegung: null, szenen: null };
    const akte = alt ?? { datei, von, bis, ...leer, gemessen: new Map() };
    if (name === null) return akte;
    akten.delete(name);
    akten.set(name, akte);
    for (const aelteste of akten.keys()) {
      if (akten.size <= AKTEN_HOECHSTENS) break;
      akten.delete(aelteste);
    }
    return akte;
  }

  async function bewegungMessen(akte: Analyseakte, wunsch: number): Promise<void> {
    zaehlen('bewegung');
    const { datei, von, bis } = akte;
    const { bilder, fps, gb, gh } = await werke.bewegungBilder(datei, von, bis, RASTER.gb, RASTER.gh, wunsch);
    // The pictures themselves stay with the motion store, which knows how much memory it may take.
    akte.bewegung = { staerken: zonenbewegung(bilder, GANZES_BILD, gb, gh), fps, gb, gh };
  }

  const tonmessungen = {
    lautheit: async (akte: Analyseakte) => {
      akte.lautheit = await werke.lautheit(akte.datei, akte.von, akte.bis).catch(() => MESSFEHLER);
    },
    ton: async (akte: Analyseakte, { tonFenster }: Aktenoptionen) => {
      const profil = werke.tonProfil(akte.datei, akte.von, akte.bis, tonFenster);
      akte.ton = await profil.catch(() => MESSFEHLER);
    },
    pausen: async (akte: Analyseakte, { schwelleDb, minPause }: Aktenoptionen) => {
      const bereich = { von: akte.von, bis: akte.bis > akte.von ? akte.bis : undefined };
      const pausen = werke.stilleFinden(akte.datei, schwelleDb, minPause, undefined, bereich);
      // Without an answer there is none: an empty list would say that nobody pauses here.
      akte.pausen = await pausen.catch(() => null);
    },
  };
  const TONTEILE = feldnamen(tonmessungen);

  /**
   * The record of a range, after measuring what is missing of the asked parts. A `von` of 0 is the start
   * of the file and a `bis` not above `von` its end. Never await this inside a `gross` job.
   */
  async function akteFuer(
    datei: string,
    von: number,
    bis: number,
    optionen: Aktenoptionen = {},
  ): Promise<Analyseakte> {
    const akte = await aufschlagen(datei, von, bis);
    const { gemessen } = akte;
    const teile = new Set(optionen.teile?.length ? optionen.teile : STANDARDTEILE);
    for (const teil of teile) if (gemessen.has(teil)) zaehler.gespart += 1;

    /** Notes a measurement at once, so that nobody starts it twice; one that fails may be tried again. */
    const vormerken = (teil: Aktenteil, messung: Promise<void>) => {
      gemessen.set(teil, messung);
      messung.catch(() => gemessen.delete(teil));
      return messung;
    };

    if (teile.has('szenen') || teile.has('bewegung')) {
      const wunsch = optionen.fps || (teile.has('szenen') ? SZENEN_FPS : BEWEGUNG_FPS);
      const bewegung = gemessen.get('bewegung') ?? vormerken('bewegung', bewegungMessen(akte, wunsch));
      if (teile.has('szenen') && !gemessen.has('szenen')) {
        const schneiden = () => {
          const { staerken, fps } = akte.bewegung!;
          const { szenenEmpfindlich, szenenAbstand } = optionen;
          akte.szenen = szenenAusBewegung(staerken, fps, szenenEmpfindlich, szenenAbstand);
        };
        vormerken('szenen', bewegung.then(schneiden));
      }
    }

    const offen = TONTEILE.filter((teil) => teile.has(teil) && !gemessen.has(teil));
    if (offen.length > 0) {
      // Motion plans a job of its own and must stay outside this one.
      const messung = plane('gross', null, async () => {
        for (const teil of offen) {
          zaehlen(teil);
          await tonmessungen[teil](akte, optionen);
        }
      });
      for (const teil of offen) vormerken(teil, messung);
    }

    await Promise.all([...teile].map((teil) => gemessen.get(teil)));
    return akte;
  }

  return {
    akteFuer,

    /** How often files were really measured, and how many records are held. */
    zaehlerLesen: (): Aktenzaehler => ({ ...zaehler, teile: { ...zaehler.teile }, akten: akten.size }),

    /** Forgets all records and counts anew. */
    zuruecksetzen(): void {
      akten.clear();
      zaehler = { laeufe: 0, gespart: 0, teile: {} };
    },
  };
}

/** The host's analysis records: each range of a file is measured once for everybody who asks. */
export const { akteFuer, zaehlerLesen, zuruecksetzen } = erstelleAkten({
  lautheit,
  tonProfil,
  stilleFinden,
  bewegungBilder,
});
