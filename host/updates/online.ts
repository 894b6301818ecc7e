import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { Ladestand, Manifeststand, Onlinestand } from '../../src/lib/updates/typen.ts';
import { Auftrag } from '../auftraege/auftrag.ts';
import { readSettings, releaseRepository } from '../einstellungen/einstellungen.ts';
import { PROGRAMMORDNER, version } from '../fassung.ts';
import { alsText } from '../hub/eingang.ts';
import type { Programm } from '../start/programm.ts';
import * as github from './ghupdate.ts';
import type { Lage } from './lage.ts';
import * as manifest from './manifest.ts';
import { type Geladen, type Paketangaben, paketLaden, paketname } from './paket.ts';
import * as feed from './webupdate.ts';

/** The ways to a version on the net: the own feed with its releases, and a manifest that somebody keeps. */
export type Netzweg = 'gh' | 'cloud';

/** What a check has named. */
interface Angebot {
  version: string;
  neuer: boolean;
  paket: (signal: AbortSignal) => Promise<Paketangaben>;
}

const eigeneLage = (): Lage => ({
  jetzt: version(),
  installiert: !existsSync(join(PROGRAMMORDNER, 'skripte', 'start.mjs')),
  system: process.platform,
  prozessor: process.arch,
});

/**
 * Online updates from the check to the applied package. Only what the last check has named is ever loaded, and only
 * what was loaded is ever applied: no address and no path comes from a window.
 */
export function onlineupdates(programm: Programm, lage: Lage = eigeneLage()) {
  const { schale } = programm;
  const angebote: Record<Netzweg, Angebot | null> = { gh: null, cloud: null };
  const geladen: Record<Netzweg, Geladen | null> = { gh: null, cloud: null };
  let laufend: { weg: Netzweg; auftrag: Auftrag<Geladen, Ladestand> } | null = null;

  /** The own feed; a repository's releases only when it names no version. */
  async function onlineFragen(repository: string): Promise<Onlinestand> {
    const { updateFeed, ghRepo } = await readSettings(schale.ordner);
    const stand = await feed.pruefen(alsText(updateFeed), lage).catch(() => null);
    if (stand?.version) return { quelle: 'web', ...stand };
    const release = await github.pruefen(repository || alsText(ghRepo) || releaseRepository(), lage);
    return { quelle: 'gh', ...release };
  }

  return {
    /** Looks for a new version. What an earlier check had loaded is forgotten. */
    async pruefen(repository: string): Promise<Onlinestand> {
      angebote.gh = null;
      geladen.gh = null;
      const stand = await onlineFragen(repository);
      const paket = (signal: AbortSignal) => {
        if (!lage.installiert)
          throw new Error(
            'Velmo läuft aus dem Quellordner. Updates werden nur in der installierten Fassung eingespielt.',
          );
        return stand.quelle === 'web'
          ? feed.paketZu(stand, lage, signal)
          : github.paketZu(stand, lage, signal);
      };
      angebote.gh = { version: stand.version ?? '', neuer: stand.neuer, paket };
      return stand;
    },

    /** Looks into a manifest, by default the one that the settings name. */
    async manifestPruefen(adresse: string): Promise<Manifeststand> {
      angebote.cloud = null;
      const { updateQuelle } = await readSettings(schale.ordner);
      const stand = await manifest.pruefen(adresse || alsText(updateQuelle), lage);
      const paket = async () => {
        if (!stand.eintrag) throw new Error('Kein Paket angegeben.');
        return stand.eintrag;
      };
      angebote.cloud = { version: stand.version, neuer: stand.neuer, paket };
      return stand;
    },

    /** Loads what the last check has named. One load at a time. */
    async laden(weg: Netzweg, melden: (stand: Ladestand) => void): Promise<Geladen> {
      const angebot = angebote[weg];
      if (laufend) throw new Error('Es wird gerade schon ein Update geladen. Warte, bis es fertig ist.');
      if (!angebot) throw new Error('Erst nachsehen, dann laden.');
      if (!angebot.neuer) throw new Error('Es gibt nichts Neueres zu laden.');
      const { downloads, temp } = schale.ordner;
      const auftrag = Auftrag.sofort<Geladen, Ladestand>(async (arbeit) => {
        const paket = await angebot.paket(arbeit.signal);
        const name = paketname(angebot.version, lage, paket.name);
        return paketLaden(paket, join(downloads ?? temp, 'Velmo-Updates', name), arbeit);
      });
      laufend = { weg, auftrag };
      geladen[weg] = null;
      try {
        const paket = await auftrag.ergebnis({ melden });
        geladen[weg] = paket;
        return paket;
      } finally {
        laufend = null;
      }
    },

    abbrechen(weg: Netzweg): boolean {
      if (laufend?.weg === weg) laufend.auftrag.abbrechen(new Error('Abgebrochen'));
      return true;
    },
  };
}
