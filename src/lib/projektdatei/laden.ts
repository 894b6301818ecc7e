import type { Ergebnis } from '../ergebnis.ts';
import type { Bereichsansichten, Projekt } from '../projekt/typen.ts';
import { planLogLesen } from '../regie/planlog.ts';
import { sequenzSichern } from '../zeitachse/sequenzen.ts';
import { bereichStandLesen } from './ansichten.ts';
import { farbverwaltungMeldung, farbverwaltungNachruesten } from './nachruesten.ts';
import { projektPruefen } from './pruefen.ts';
import { mitAllenSpuren } from './spuren.ts';

/** A project ready to be opened, with the views of its work areas and what the user should know. */
export interface GeladenesProjekt {
  projekt: Projekt;
  bereichStand: Bereichsansichten;
  /** What was added to an older project. */
  ergaenzt: string | null;
  /** What was lost, in a damaged one. */
  schaden: string | null;
}

function schadenText(ausgelassen: number): string | null {
  if (!ausgelassen) return null;
  return ausgelassen === 1
    ? 'Ein Eintrag war beschädigt und fehlt jetzt.'
    : `${ausgelassen} Einträge waren beschädigt und fehlen jetzt.`;
}

/** Turns the record of a project file, of whatever age, into a project of today. */
export function projektLaden(wert: unknown, filePath: string | null): Ergebnis<GeladenesProjekt> {
  const geprueft = projektPruefen(wert);
  if (!geprueft.ok) return geprueft;

  const { assets, sequenzen } = geprueft.projekt;
  const ganz = {
    ...mitAllenSpuren(geprueft.projekt, assets),
    ...(sequenzen && { sequenzen: sequenzen.map((eine) => mitAllenSpuren(eine, assets)) }),
    filePath,
  };
  const { projekt, bericht } = farbverwaltungNachruesten(sequenzSichern(ganz));
  const { regieHistorie } = projekt;
  return {
    ok: true,
    projekt:
      regieHistorie === undefined ? projekt : { ...projekt, regieHistorie: planLogLesen(regieHistorie) },
    bereichStand: bereichStandLesen(projekt.bereichStand),
    ergaenzt: farbverwaltungMeldung(bericht),
    schaden: schadenText(geprueft.ausgelassen),
  };
}
