import { extname, join } from 'node:path';
import type { Netzweg } from '../../src/lib/updates/netzstand.ts';
import type {
  Einspielergebnis,
  Ladeergebnis,
  Ladestand,
  Manifeststand,
  Melder,
  Onlinestand,
} from '../../src/lib/updates/typen.ts';
import { Auftrag } from '../auftraege/auftrag.ts';
import { readSettings, releaseRepository } from '../einstellungen/einstellungen.ts';
import { version } from '../fassung.ts';
import type { Programm } from '../programm.ts';
import * as github from './ghupdate.ts';
import { INSTALLATION } from './installation.ts';
import * as manifest from './manifest.ts';
import { type Geladen, type Paketangaben, paketLaden, paketname, unveraendert } from './paket.ts';
import type { Updateumgebung } from './umgebung.ts';
import { jetztEinspielen, vormerken } from './vormerken.ts';
import * as feed from './webupdate.ts';

/** What a check has named. */
interface Angebot {
  version: string;
  neuer: boolean;
  weg: Ladeergebnis['weg'];
  paket: (signal: AbortSignal) => Promise<Paketangaben>;
}

const eigeneUmgebung = (): Updateumgebung => ({ ...INSTALLATION, jetzt: version(), prozessor: process.arch });

/**
 * Online updates from the check to the applied package. Only what the last check has named is ever loaded, and only
 * what was loaded is ever applied: no address and no path comes from a window.
 */
export function onlineupdates(programm: Programm, umgebung: Updateumgebung = eigeneUmgebung()) {
  const { schale } = programm;
  const angebote: Record<Netzweg, Angebot | null> = { gh: null, cloud: null };
  const geladen: Record<Netzweg, Geladen | null> = { gh: null, cloud: null };
  const gefragt: Record<Netzweg, number> = { gh: 0, cloud: 0 };
  let laufend: { weg: Netzweg; auftrag: Auftrag<Geladen, Ladestand> } | null = null;

  /** The own feed; a repository's releases only when it names no version. */
  async function onlineFragen(repository: string): Promise<Onlinestand> {
    const { updateFeed, ghRepo } = await readSettings(schale.ordner);
    const ersatz = repository || ghRepo || releaseRepository();
    const stand = await feed.pruefen(updateFeed ?? '', umgebung).catch((grund) => {
      // Nobody has to name a repository because he is offline.
      if (!ersatz) throw grund;
      return null;
    });
    if (stand?.version) return { quelle: 'web', ...stand };
    const release = await github.pruefen(ersatz, umgebung);
    return { quelle: 'gh', ...release };
  }

  /**
   * What a check finds takes the place of what the one before has found, also when it fails. One that a later check
   * has overtaken changes nothing: the user has seen the answer of the other one.
   */
  async function festhalten<S>(
    weg: Netzweg,
    fragen: () => Promise<S>,
    angebot: (stand: S) => Angebot,
  ): Promise<S> {
    const nummer = ++gefragt[weg];
    const merken = (neues: Angebot | null) => {
      if (nummer === gefragt[weg]) angebote[weg] = neues;
    };
    try {
      const stand = await fragen();
      merken(angebot(stand));
      return stand;
    } catch (fehler) {
      merken(null);
      throw fehler;
    }
  }

  return {
    /** Looks for a new version. What was loaded after an earlier check is forgotten. */
    pruefen(repository: string): Promise<Onlinestand> {
      geladen.gh = null;
      return festhalten(
        'gh',
        () => onlineFragen(repository),
        (stand) => ({
          version: stand.version ?? '',
          neuer: stand.neuer,
          weg: stand.offiziellMoeglich ? 'updater' : 'ersatz',
          paket: async (signal) => {
            if (!umgebung.installiert)
              throw new Error(
                'Velmo läuft aus dem Quellordner. Updates werden nur in der installierten Fassung eingespielt.',
              );
            return stand.quelle === 'web'
              ? feed.paketZu(stand, umgebung, signal)
              : github.paketZu(stand, umgebung, signal);
          },
        }),
      );
    },

    /** Looks into a manifest, by default the one that the settings name. */
    manifestPruefen(adresse: string): Promise<Manifeststand> {
      return festhalten(
        'cloud',
        async () => {
          const { updateQuelle } = await readSettings(schale.ordner);
          return manifest.pruefen(adresse || updateQuelle, umgebung);
        },
        ({ version, neuer, eintrag }) => ({
          version,
          neuer,
          weg: 'ersatz',
          paket: async () => {
            if (!eintrag) throw new Error('Kein Paket angegeben.');
            return eintrag;
          },
        }),
      );
    },

    /** Loads what the last check has named. One load at a time. */
    async laden(weg: Netzweg, melden: (stand: Ladestand) => void): Promise<Ladeergebnis> {
      const angebot = angebote[weg];
      // One that was stopped still tidies up.
      if (laufend?.auftrag.signal.aborted) await laufend.auftrag.ergebnis().catch(() => {});
      if (laufend) throw new Error('Es wird gerade schon ein Update geladen. Warte, bis es fertig ist.');
      if (!angebot) throw new Error('Erst nachsehen, dann laden.');
      if (!angebot.neuer) throw new Error('Es gibt nichts Neueres zu laden.');
      const { downloads, temp } = schale.ordner;
      const auftrag = Auftrag.sofort<Geladen, Ladestand>(async (arbeit) => {
        const paket = await angebot.paket(arbeit.signal);
        const name = paketname(angebot.version, umgebung, paket.name);
        return paketLaden(paket, join(downloads ?? temp, 'Velmo-Updates', name), arbeit);
      });
      laufend = { weg, auftrag };
      geladen[weg] = null;
      try {
        const paket = await auftrag.ergebnis({ melden });
        geladen[weg] = paket;
        if (angebot.weg === 'updater') vormerken(paket);
        return { weg: angebot.weg, pfad: paket.pfad, bytes: paket.bytes };
      } finally {
        laufend = null;
      }
    },

    abbrechen(weg: Netzweg): void {
      if (laufend?.weg === weg) laufend.auftrag.abbrechen(new Error('Abgebrochen'));
    },

    /** Applies what was loaded; where the program can't do that itself, it shows the file. */
    async einspielen(weg: Netzweg, melde: Melder): Promise<Einspielergebnis> {
      const paket = geladen[weg];
      if (!paket) throw new Error('Es wurde noch nichts geladen.');
      await unveraendert(paket);
      const { system, installiert } = umgebung;
      const selbst = installiert ? system === 'darwin' : extname(paket.pfad) === '.zip';
      if (weg === 'cloud' && system !== 'win32' && !selbst) {
        await schale.imDateimanagerZeigen(paket.pfad).catch(() => {});
        return { art: 'manuell', neustart: false };
      }
      return jetztEinspielen(programm, paket.pfad, melde);
    },
  };
}
