import { fehlschlag } from '../../src/lib/ki/dienst.ts';
import type { KiAuftrag, KiFehlschlag } from '../../src/lib/ki/typen.ts';
import { fehlertext } from '../ablage/fehlertext.ts';
import type { Antworten } from '../bruecke.ts';
import { alsDatensatz, alsText, alsZahl } from '../eingang.ts';
import { alsErgebnis } from '../hub/antwort.ts';
import { kiAnbieter } from '../netz/ki/anbieter.ts';
import { kiLauf } from '../netz/ki/lauf.ts';
import { kiSchluessel } from '../netz/ki/schluessel.ts';
import type { Programm } from '../programm.ts';

/** Nobody waits longer for an answer. */
const LAENGSTE_MS = 600_000;

/** The request of a window, with nothing in it that could name an address or a header. */
function alsAuftrag(wert: unknown): KiAuftrag {
  const { modell, anweisung, eingabe, schema, schemaName, grenze, zeitMs } = alsDatensatz(wert);
  return {
    modell: alsText(modell),
    anweisung: alsText(anweisung),
    eingabe: alsText(eingabe),
    ...(schema ? { schema: alsDatensatz(schema) } : {}),
    schemaName: alsText(schemaName),
    grenze: alsZahl(grenze),
    zeitMs: Math.min(LAENGSTE_MS, alsZahl(zeitMs)),
  };
}

/** A failure of our own as an answer like that of the service. */
const alsFehlschlag = (fehler: unknown): KiFehlschlag =>
  fehlschlag('unbekannt', { text: fehlertext(fehler) });

/** The online language model of the user's own account. */
export function kiAnfragen({ schale }: Programm): Partial<Antworten> {
  const schluessel = kiSchluessel(schale);
  const anbieter = kiAnbieter(schluessel);
  const lauf = kiLauf(schluessel, anbieter);
  return {
    kiStand: () => alsErgebnis(async () => ({ ...(await schluessel.stand()), topf: await lauf.stand() })),
    kiVerbinden: (_von, eingabe, werte) =>
      alsErgebnis(() => schluessel.setzen(alsText(eingabe), alsDatensatz(werte))),
    kiEntfernen: () => alsErgebnis(schluessel.entfernen),
    kiEinstellen: (_von, werte) => alsErgebnis(() => schluessel.einstellen(alsDatensatz(werte))),
    kiTest: (_von, modell) => anbieter.testen(alsText(modell)).catch(alsFehlschlag),
    kiAnfrage: (_von, auftrag) => lauf.laufen(alsAuftrag(auftrag)).catch(alsFehlschlag),
  };
}
