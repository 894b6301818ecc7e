/*
 * Turns the commands for the curves into menu rows, grouped by the chosen points, the chosen
 * sections and all sections. Each group keeps only the commands that are possible for the given
 * `arbeit`.
 */
import type { MenueEintrag } from '../../ui/Menue.tsx';
import {
  ABSCHNITTSBEFEHLE,
  ALLES_WEICH,
  type Kurvenarbeit,
  type Kurvenbefehl,
  PUNKTBEFEHLE,
} from './befehle.ts';
import { abschnittName } from './geometrie/auswahl.ts';

/** The rows of the menu on the curves: all that can be done to what was clicked. `danach` follows each of them. */
export function kurvenmenue(arbeit: Kurvenarbeit, danach: () => void): MenueEintrag[] {
  const { kurven, auswahl } = arbeit;
  const { length: anzahl } = auswahl.punkte;
  const gruppen: [titel: string | null, befehle: readonly Kurvenbefehl[]][] = [
    [anzahl === 1 ? 'Punkt' : `${anzahl} Punkte`, PUNKTBEFEHLE],
    [abschnittName(kurven, auswahl), ABSCHNITTSBEFEHLE],
    ['Alle Abschnitte', [ALLES_WEICH]],
  ];
  // Groups without a possible command go before the separators are placed, so `i` counts what is
  // left: if only the third group remains, it has index 0 and no separator above it.
  return gruppen
    .map(([titel, befehle]) => ({ titel, befehle: befehle.filter((befehl) => befehl.moeglich(arbeit)) }))
    .filter(({ befehle }) => befehle.length > 0)
    .flatMap(({ titel, befehle }, i): MenueEintrag[] => [
      ...(i ? [{ art: 'trenner' } as const] : []),
      { art: 'titel', text: titel ?? '' },
      ...befehle.map(({ name, icon, kuerzel, tun }) => ({
        text: name,
        icon,
        kuerzel,
        tun: () => {
          tun(arbeit);
          danach();
        },
      })),
    ]);
}
