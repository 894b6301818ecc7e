import type { Ergebnis } from '../ergebnis.ts';
import { farbverwaltungMeldung, farbverwaltungNachruesten } from '../farbe/nachruesten.ts';
import { planLogLesen } from '../regie/planlog.ts';
import { sequenzSichern } from '../zeitachse/sequenzen.ts';
import { bereichStandLesen } from './ansichten.ts';
import { projektPruefen } from './pruefen.ts';
import type { Bereichsansichten, Projekt } from './typen.ts';

/** A project ready to be opened, with the views of its work areas and what the user should know. */
export interface GeladenesProjekt {
  projekt: Projekt;
  bereichStand: Bereichsansichten;
  meldung: string | null;
}

/** Turns the record of a project file, of whatever age, into a project of today. */
export function projektLaden(wert: unknown, filePath: string | null): Ergebnis<GeladenesProjekt> {
  const gepruft = projektPruefen(wert);
  if (!gepruft.ok) return gepruft;

  const { projekt, bericht } = farbverwaltungNachruesten(sequenzSichern({ ...gepruft.projekt, filePath }));
  const { regieHistorie } = projekt;
  const { ausgelassen } = gepruft;
  const schaden =
    ausgelassen === 1
      ? 'Ein Eintrag war beschädigt und fehlt jetzt.'
      : `${ausgelassen} Einträge waren beschädigt und fehlen jetzt.`;
  return {
    ok: true,
    projekt:
      regieHistorie === undefined ? projekt : { ...projekt, regieHistorie: planLogLesen(regieHistorie) },
    bereichStand: bereichStandLesen(projekt.bereichStand),
    meldung: [farbverwaltungMeldung(bericht), ausgelassen ? schaden : null].filter(Boolean).join(' ') || null,
  };
}
