// Runs in every window before the page's own scripts and gives the page its bridge to the host.
import { AUSWEIS, type Fensterausweis } from '../lib/leitung/nachrichten.ts';
import { SCHALE } from '../lib/leitung/schalenkanaele.ts';
import { fensterHueten } from './fenster.ts';
import { leitungOeffnen } from './leitung.ts';
import { tastenHueten } from './tasten.ts';
import { velmoBauen } from './velmo.ts';

const global = globalThis as unknown as Record<string, unknown>;
const ausweis = global[AUSWEIS] as Fensterausweis | undefined;
delete global[AUSWEIS];

if (ausweis && window === window.top) {
  const leitung = leitungOeffnen(ausweis);
  // First of all, so that a locked window also keeps its keys to itself.
  fensterHueten(ausweis, leitung);
  tastenHueten((taste) => leitung.notieren(SCHALE.taste, [taste]));
  const objekte = {
    editor: () => ({ velmo: velmoBauen(leitung) }),
    rechner: () => ({ velmo: velmoBauen(leitung) }),
    splash: () => ({
      splash: {
        onStand: (rueckruf: (stand: unknown) => void) => leitung.abonnieren('splash:stand', rueckruf),
      },
    }),
    meldung: () => ({
      meldung: {
        inhalt: ausweis.beigabe,
        rahmenlos: ausweis.rahmenlos,
        bereit: (hoehe: number) => leitung.notieren(SCHALE.bereit, [hoehe]),
        antworten: (knopf: number) => leitung.notieren(SCHALE.antwort, [knopf]),
      },
    }),
  };
  for (const [name, value] of Object.entries(objekte[ausweis.art]()))
    Object.defineProperty(window, name, { value, enumerable: true });
}
