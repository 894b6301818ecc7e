import { parse } from 'yaml';
import { vergleicheFassungen } from '../../src/lib/updates/fassungen.ts';
import type { Updatepaket } from '../../src/lib/updates/typen.ts';
import { alsDatensatz, alsListe, alsText, alsZahl } from '../eingang.ts';
import { type Anfragewahl, textHolen } from './anfrage.ts';
import type { Paketangaben } from './paket.ts';
import type { Updateumgebung } from './umgebung.ts';

/** Name of the description that release tools write beside the packages for a system. */
export const beschreibungsname = ({ system }: Pick<Updateumgebung, 'system'>): string =>
  (({ win32: 'latest.yml', darwin: 'latest-mac.yml' }) as Record<string, string>)[system] ??
  'latest-linux.yml';

/** What a check has found, and where the description of it lies. */
interface Befund {
  version: string;
  paket: Updatepaket;
  adresse: string;
  /** What to say when the description no longer speaks of the same. */
  geaendert: string;
}

/** The package with the size and the digest that its description gives. */
export async function bestaetigt(
  { version, paket, adresse, geaendert }: Befund,
  wahl: Anfragewahl,
): Promise<Paketangaben> {
  const { version: beschrieben, files } = lesen(await textHolen(adresse, wahl));
  const datei = alsListe(files)
    .map(alsDatensatz)
    .find(({ url }) => url === paket.name);
  const sha512 = alsText(datei?.sha512);
  const dieselbe = vergleicheFassungen(String(beschrieben), version) === 0;
  if (!dieselbe || !sha512 || (paket.sha512 && paket.sha512 !== sha512))
    throw new Error(`${geaendert} Bitte erneut nach Updates suchen.`);
  return { ...paket, sha512, bytes: alsZahl(datei?.size) || paket.bytes };
}

function lesen(text: string): Record<string, unknown> {
  try {
    return alsDatensatz(parse(text));
  } catch {
    throw new Error('Die Angaben zum Update-Paket sind nicht lesbar. Versuch es später noch einmal.');
  }
}
