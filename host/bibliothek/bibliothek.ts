import { join } from 'node:path';
import type { Wunsch } from '../../src/lib/arbeit.ts';
import { doppelteMarkieren } from '../../src/lib/bibliothek/doppelte.ts';
import { istKategorie, type Kategorie } from '../../src/lib/bibliothek/kategorien.ts';
import type { Bibliotheksindex, Durchsicht, Durchsichtstand } from '../../src/lib/bibliothek/typen.ts';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import { ohneEndung } from '../../src/lib/medien/pfad.ts';
import { jsonDatei } from '../ablage/jsondatei.ts';
import { nacheinander } from '../ablage/reihe.ts';
import { Auftrag } from '../auftraege/auftrag.ts';
import { liegtIn } from '../dateien/liegtin.ts';
import type { Benutzerordner } from '../schale/schale.ts';
import { durchsehen, type Ernte, marke } from './durchsehen.ts';

type Datei = Bibliotheksindex['dateien'][number];
type Zuordnung = Record<string, Kategorie>;

/** Categories that were chosen before the library has seen the file: by its path, or by its name without the ending. */
interface Vormerkungen {
  pfad: Zuordnung;
  name: Zuordnung;
}

const alsIndex = (roh: unknown): Bibliotheksindex | undefined =>
  istDatensatz(roh)
    ? {
        ordner: Array.isArray(roh.ordner) ? roh.ordner.filter((pfad) => typeof pfad === 'string') : [],
        dateien: Array.isArray(roh.dateien) ? roh.dateien.filter(istDatei) : [],
      }
    : undefined;

const istDatei = (wert: unknown): wert is Datei =>
  istDatensatz(wert) &&
  [wert.pfad, wert.wurzel, wert.name].every((text) => typeof text === 'string') &&
  (typeof wert.fehler === 'string' || istKategorie(wert.kategorie));

const alsZuordnung = (roh: unknown): Zuordnung =>
  Object.fromEntries(
    Object.entries(istDatensatz(roh) ? roh : {}).flatMap(([wovon, was]) =>
      istKategorie(was) ? [[wovon, was]] : [],
    ),
  );

/** Files of the folders that are still in the library; one of several that hold a file takes the place of another. */
const inOrdnern = (ordner: readonly string[], dateien: readonly Datei[]): Datei[] =>
  dateien.flatMap((datei) => {
    const wurzel = ordner.includes(datei.wurzel)
      ? datei.wurzel
      : ordner.find((einer) => liegtIn(datei.pfad, einer));
    return wurzel === undefined ? [] : [{ ...datei, wurzel }];
  });

/**
 * Lays what a scan has found over the index as it is by now. What the user has changed meanwhile stays, and so do files
 * that the scan didn't come to.
 */
function einarbeiten({ ordner, dateien }: Bibliotheksindex, ernte: Ernte, vorgemerkt: Vormerkungen) {
  const bisherige = new Map(dateien.map((datei) => [datei.pfad, datei]));
  const benutzt = new Set<string>();

  const gefunden = [...ernte.funde.values()].flatMap((fund): Datei[] => {
    const { pfad, wurzel } = fund;
    const bisher = bisherige.get(pfad);
    bisherige.delete(pfad);
    const neu = ernte.geprueft.get(pfad);
    if (!neu) return bisher ? [{ ...bisher, wurzel }] : [];
    if (neu.fehler !== undefined) return [neu];
    if (bisher?.fehler === undefined && bisher?.vonHand && marke(bisher) === marke(neu))
      return [{ ...neu, kategorie: bisher.kategorie, vonHand: true }];
    const stamm = ohneEndung(neu.name);
    const gewaehlt = vorgemerkt.pfad[pfad] ?? vorgemerkt.name[stamm];
    if (!gewaehlt) return [neu];
    benutzt.add(vorgemerkt.pfad[pfad] ? `pfad|${pfad}` : `name|${stamm}`);
    return [{ ...neu, kategorie: gewaehlt, vonHand: true }];
  });
  const unerreicht = [...bisherige.values()].filter(({ pfad }) =>
    ernte.unerreicht.some((ort) => liegtIn(pfad, ort)),
  );

  const uebrige = (art: keyof Vormerkungen) =>
    Object.fromEntries(
      Object.entries(vorgemerkt[art]).filter(([schluessel]) => !benutzt.has(`${art}|${schluessel}`)),
    );
  return {
    index: { ordner, dateien: doppelteMarkieren(inOrdnern(ordner, [...gefunden, ...unerreicht])) },
    vorgemerkt: { pfad: uebrige('pfad'), name: uebrige('name') },
  };
}

/** Looks through the folders that wait or run, whoever asked for them. */
const laufende = new Set<Auftrag<Durchsicht, Durchsichtstand>>();

/** The user's own folders of music, clips and pictures, which belong to no project. Nothing in them is ever changed. */
export function bibliothek({ daten }: Benutzerordner) {
  const index = jsonDatei<Bibliotheksindex>(
    join(daten, 'bibliothek.json'),
    alsIndex,
    () => ({ ordner: [], dateien: [] }),
    1,
  );
  const vormerkungen = jsonDatei<Vormerkungen>(
    join(daten, 'bibliothek-vormerkung.json'),
    (roh) => (istDatensatz(roh) ? { pfad: alsZuordnung(roh.pfad), name: alsZuordnung(roh.name) } : undefined),
    () => ({ pfad: {}, name: {} }),
    1,
  );
  /** Changes both files with no other change between. */
  async function beideAendern(
    aendere: (
      index: Bibliotheksindex,
      vorgemerkt: Vormerkungen,
    ) => { index: Bibliotheksindex; vorgemerkt: Vormerkungen },
  ): Promise<Bibliotheksindex> {
    let neuer!: Bibliotheksindex;
    await vormerkungen.aendern(async (vorgemerkt) => {
      let rest = vorgemerkt;
      neuer = await index.aendern((alter) => {
        const neu = aendere(alter, vorgemerkt);
        rest = neu.vorgemerkt;
        return neu.index;
      });
      return rest;
    });
    return neuer;
  }

  return {
    lesen: index.lesen,

    /** Adds folders and gives them all. */
    ordnerHinzu: async (neue: readonly string[]): Promise<string[]> =>
      (await index.aendern((alter) => ({ ...alter, ordner: [...new Set([...alter.ordner, ...neue])] })))
        .ordner,

    /** Forgets a folder and the files that no other one leads to. */
    entfernen: (weg: string): Promise<Bibliotheksindex> =>
      index.aendern(({ ordner, dateien }) => {
        const uebrige = ordner.filter((einer) => einer !== weg);
        return { ordner: uebrige, dateien: inOrdnern(uebrige, dateien) };
      }),

    /**
     * Looks through all folders; a second wish waits for the first, and then finds little to do. Files on slow drives are
     * tried again unless somebody waits for something else.
     */
    async durchsehen(wunsch?: Wunsch<Durchsichtstand>, auchLangsame = true): Promise<Durchsicht> {
      const auftrag = Auftrag.sofort<Durchsicht, Durchsichtstand>((arbeit) =>
        nacheinander(join(daten, 'bibliothek'), async () => {
          const stand = await index.lesen();
          if (stand.ordner.length === 0)
            return { ...stand, neu: 0, uebersprungen: 0, kaputt: 0, abgebrochen: false };
          const uebernehmen = (ernte: Ernte) =>
            beideAendern((alter, vorgemerkt) => einarbeiten(alter, ernte, vorgemerkt));
          return durchsehen(stand, arbeit, uebernehmen, auchLangsame);
        }),
      );
      laufende.add(auftrag);
      return auftrag.ergebnis(wunsch).finally(() => laufende.delete(auftrag));
    },

    /** Stops looking; what was found until then stays. */
    abbrechen(): void {
      for (const auftrag of laufende) auftrag.abbrechen();
    },

    /** Keeps a category for a file that is about to come. */
    vormerken: (pfad: string, kategorie: Kategorie) =>
      vormerkungen.aendern((alte) => ({ ...alte, pfad: { ...alte.pfad, [pfad]: kategorie } })),

    /** Puts a file into a category; one that the library hasn't seen yet gets it when it is found. */
    umsortieren: (pfad: string, kategorie: Kategorie): Promise<Bibliotheksindex> =>
      beideAendern(({ ordner, dateien }, vorgemerkt) => {
        const da = dateien.some((datei) => datei.pfad === pfad && datei.fehler === undefined);
        return {
          index: {
            ordner,
            dateien: dateien.map((datei) =>
              datei.pfad === pfad && datei.fehler === undefined
                ? { ...datei, kategorie, vonHand: true as const }
                : datei,
            ),
          },
          vorgemerkt: da ? vorgemerkt : { ...vorgemerkt, pfad: { ...vorgemerkt.pfad, [pfad]: kategorie } },
        };
      }),
  };
}
