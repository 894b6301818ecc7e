import { mkdir, readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { istDatensatz } from '../../../src/lib/datensatz.ts';
import type { KiWerte, KiZugangStand } from '../../../src/lib/ki/typen.ts';
import { jsonDatei } from '../../ablage/jsondatei.ts';
import { nacheinander } from '../../ablage/reihe.ts';
import { sicherSchreiben } from '../../ablage/schreiben.ts';
import { alsDatensatz, alsText, alsZahl } from '../../eingang.ts';
import type { Schale } from '../../schale/schale.ts';
import { zugangswerte } from './werte.ts';

/** What is stored of the access besides the key. */
interface Zugangsdatei extends Partial<KiWerte> {
  ablage?: 'verschluesselt' | 'nurSitzung';
  gesetztAm?: number;
  verbrauch?: Tagesverbrauch;
}

/** What was spent on a day, so that its limit outlasts the program. */
interface Tagesverbrauch {
  tag: string;
  betrag: number;
}

const OHNE_WERTE: KiWerte = {
  modell: '',
  basis: '',
  budgetLauf: 0,
  budgetTag: 0,
  freigabe: { text: true, bilder: false, referenz: false },
};

const KLEINSTE_LAENGE = 20;
/** Anything else, such as a blank or an invisible character from a web page, can't be sent as a key. */
const NUR_ZEICHEN = /^[\x21-\x7e]+$/;

export type KiSchluessel = ReturnType<typeof kiSchluessel>;

/**
 * Keeps the access key for the online language model, and the settings beside it. The key lies encrypted in a file of
 * its own; where the system encrypts nothing, it lives in memory until the program ends.
 */
export function kiSchluessel({ ordner, geheimnis }: Pick<Schale, 'ordner' | 'geheimnis'>) {
  const schluesseldatei = join(ordner.daten, 'ki-zugang.bin');
  const wertedatei = join(ordner.daten, 'ki-zugang.json');
  const datei = jsonDatei<Zugangsdatei>(
    wertedatei,
    (roh) => (istDatensatz(roh) ? roh : undefined),
    () => ({}),
    2,
    true,
  );
  let nurSitzung = '';

  // Both wait for what is still being written: a request right after a change must not go to the old address.

  /** The key, or null when there is none that can be read now. It never leaves the host. */
  const holen = () =>
    nacheinander(schluesseldatei, async (): Promise<string | null> => {
      if (nurSitzung) return nurSitzung;
      try {
        return await geheimnis.entschluesseln(await readFile(schluesseldatei));
      } catch {
        return null;
      }
    });

  const werte = () =>
    nacheinander(
      wertedatei,
      async (): Promise<KiWerte> => ({ ...OHNE_WERTE, ...zugangswerte(await datei.lesen()) }),
    );

  const stand = async (): Promise<KiZugangStand> => {
    const [schluessel, moeglich, { gesetztAm }] = await Promise.all([
      holen(),
      geheimnis.moeglich(),
      datei.lesen(),
    ]);
    return {
      verbunden: schluessel !== null,
      ablage: schluessel === null ? 'keine' : nurSitzung ? 'nurSitzung' : 'verschluesselt',
      verschluesselungMoeglich: moeglich,
      endung: schluessel?.slice(-4) ?? '',
      gesetztAm: Number(gesetztAm) || 0,
      ...(await werte()),
    };
  };

  async function verschluesseln(schluessel: string): Promise<void> {
    const inhalt = await geheimnis.verschluesseln(schluessel).catch(() => {
      // The keyring's own words are English, and nobody knows what they hold.
      throw new Error(
        'Die Schlüsselablage des Systems hat den Zugang nicht angenommen. Entsperre sie und versuch es noch einmal.',
      );
    });
    await mkdir(ordner.daten, { recursive: true });
    await sicherSchreiben(schluesseldatei, inhalt, { vertraulich: true });
  }

  return {
    holen,
    werte,
    stand,

    verbrauch: async (): Promise<Tagesverbrauch> => {
      const { tag, betrag } = alsDatensatz((await datei.lesen()).verbrauch);
      return { tag: alsText(tag), betrag: Math.max(0, alsZahl(betrag)) };
    },

    verbrauchMerken: (verbrauch: Tagesverbrauch) =>
      datei.aendern((alt) => ({ ...alt, verbrauch })).catch(() => {}),

    /** Stores a key in place of the last one. Whether it is valid, only the service knows. */
    setzen: (eingabe: string, dazu: Record<string, unknown> = {}) =>
      nacheinander(schluesseldatei, async () => {
        const schluessel = eingabe.trim();
        if (!schluessel) throw new Error('Kein Zugang angegeben.');
        if (schluessel.length < KLEINSTE_LAENGE || !NUR_ZEICHEN.test(schluessel))
          throw new Error(
            'Das sieht nicht nach einem API-Zugang aus. Er besteht aus einer langen Zeichenkette ohne Leerzeichen.',
          );
        const ablage = (await geheimnis.moeglich()) ? 'verschluesselt' : 'nurSitzung';
        if (ablage === 'verschluesselt') {
          await verschluesseln(schluessel);
          nurSitzung = '';
        } else {
          await rm(schluesseldatei, { force: true });
          nurSitzung = schluessel;
        }
        // The key is there, whether or not this can be written.
        await datei
          .aendern((alt) => ({ ...alt, ...zugangswerte(dazu), gesetztAm: Date.now(), ablage }))
          .catch(() => {});
        return { ablage } as const;
      }),

    /** Forgets the key; the other settings stay. */
    entfernen: () =>
      nacheinander(schluesseldatei, async () => {
        nurSitzung = '';
        await rm(schluesseldatei, { force: true });
        await datei.aendern(({ ablage: _ablage, gesetztAm: _zeit, ...rest }) => rest).catch(() => {});
        return {};
      }),

    /** Changes the settings that are named, and gives the new state. */
    einstellen: async (teil: Record<string, unknown>): Promise<KiZugangStand> => {
      await datei.aendern((alt) => ({ ...alt, ...zugangswerte(teil) }));
      return stand();
    },
  };
}
