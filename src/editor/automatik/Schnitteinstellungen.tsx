/*
 * Draws the switches and sliders for the three searches: pauses, filler words and changes of
 * scene. It keeps no state: values come in through wahl, and each control reports just its own
 * field through setze. A slider is off while the switch of its search is off, but its value stays,
 * so switching the search on again finds the old setting.
 */
import { prozentText } from '../../lib/anzeige/werte.ts';
import { dauerSek } from '../../lib/zeitachse/zeittext.ts';
import type { Schnittwahl } from './schnittsuche.ts';
import { Reglerwahl, Schalterzeile } from './Wahlzeile.tsx';

interface EinstellungenProps {
  /**
   * The whole choice, with a value for each control, also for those that are off at the moment.
   */
  wahl: Schnittwahl;
  /**
   * Gets only the field that changed. The caller has to lay it over the present choice; replacing
   * the choice with it would lose the others.
   */
  setze: (felder: Partial<Schnittwahl>) => void;
}

/** What the auto-cut shall look for. */
export function Schnitteinstellungen({ wahl, setze }: EinstellungenProps) {
  // The units differ from row to row. The pause threshold is in dB above the measured noise, so 6
  // is shown as "+6 dB". The shortest pause and the margin go through dauerSek with two decimals.
  // The sensitivity for filler words is a fraction shown in percent, and the one for scenes a bare
  // number, where 0.3 reads "0.30".
  return (
    <div>
      <Schalterzeile
        name="Sprechpausen entfernen"
        hinweis="Der Kern: alles Stille fliegt raus, der Rest rückt zusammen."
        an={wahl.pausen}
        setze={(pausen) => setze({ pausen })}
      />
      <Reglerwahl
        name="Ab wann gilt es als Pause"
        hinweis={`${wahl.ueberRauschen} dB über dem gemessenen Grundrauschen dieser Aufnahme. Weiter links = strenger.`}
        wert={wahl.ueberRauschen}
        bereich={[2, 20, 1]}
        text={`+${wahl.ueberRauschen} dB`}
        setze={(ueberRauschen) => setze({ ueberRauschen })}
        aus={!wahl.pausen}
      />
      <Reglerwahl
        name="Kürzeste Pause"
        hinweis="Kürzere Lücken bleiben stehen — sonst hackt es."
        wert={wahl.minPause}
        bereich={[0.15, 2, 0.05]}
        text={dauerSek(wahl.minPause, 2)}
        setze={(minPause) => setze({ minPause })}
        aus={!wahl.pausen}
      />
      <Reglerwahl
        name="Luft lassen"
        hinweis="Wie viel Ton vor und nach dem Gesprochenen stehen bleibt."
        wert={wahl.luft}
        bereich={[0, 0.5, 0.01]}
        text={dauerSek(wahl.luft, 2)}
        setze={(luft) => setze({ luft })}
        aus={!wahl.pausen}
      />
      <Schalterzeile
        name="Füllwörter entfernen"
        hinweis="„äh“, „ähm“, „öhm“ zwischen den Wörtern. Nutzt die Spracherkennung (beim ersten Mal lädt sie ein Modell)."
        an={wahl.fuellwoerter}
        setze={(fuellwoerter) => setze({ fuellwoerter })}
      />
      <Reglerwahl
        name="Füllwörter: Empfindlichkeit"
        hinweis="Weiter rechts findet auch kurze „äh“ – aber eher mal zu viel. Vorschau vorher ansehen."
        wert={wahl.staerke}
        bereich={[0.1, 1, 0.05]}
        text={prozentText(wahl.staerke)}
        setze={(staerke) => setze({ staerke })}
        aus={!wahl.fuellwoerter}
      />
      <Schalterzeile
        name="Szenenwechsel trennen"
        hinweis="Findet Stellen, an denen sich das Bild stark ändert."
        an={wahl.szenen}
        setze={(szenen) => setze({ szenen })}
      />
      <Reglerwahl
        name="Schwelle"
        hinweis="Niedriger findet mehr Wechsel, auch kleine."
        wert={wahl.empfindlichkeit}
        bereich={[0.1, 0.6, 0.02]}
        text={wahl.empfindlichkeit.toFixed(2)}
        setze={(empfindlichkeit) => setze({ empfindlichkeit })}
        aus={!wahl.szenen}
      />
    </div>
  );
}
