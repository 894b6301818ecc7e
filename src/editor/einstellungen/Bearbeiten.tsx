/*
 * Offers the settings for automatic saving and for the format of new projects. It keeps no state:
 * values come in through werte, and each change leaves through setze as an object with just the
 * changed key.
 */
import { PROJEKT_VORGABEN } from '../../lib/projekt/neu.ts';
import { Auswahl } from '../../ui/Auswahl.tsx';
import { Schalter } from '../../ui/Schalter.tsx';
import styles from './Einstellungen.module.css';
import type { Reiterseite } from './reiterseite.ts';
import { Zeile } from './Zeile.tsx';

/**
 * The value is the bare number and only the label carries the unit, so 10 becomes { wert: 10,
 * text: '10 Sekunden' }.
 */
const ABSTAENDE = [2, 4, 10, 30, 60].map((wert) => ({ wert, text: `${wert} Sekunden` }));
/**
 * The keys of the presets serve as both value and label, so a new preset shows up here by itself.
 */
const FORMATE = Object.keys(PROJEKT_VORGABEN).map((wert) => ({ wert, text: wert }));

/** How projects are saved, and how new ones begin. */
export function Bearbeiten({ werte, setze }: Reiterseite) {
  // Only an explicit false counts as off; a missing value means on and leaves the interval below
  // selectable.
  const an = werte.autoSpeichern !== false;
  return (
    <>
      <Zeile name="Automatisch speichern" hinweis="Ohne das musst du mit Strg+S selbst sichern.">
        <Schalter an={an} setze={(autoSpeichern) => setze({ autoSpeichern })} name="Automatisch speichern" />
      </Zeile>
      <Zeile name="Abstand zwischen zwei Sicherungen" fuer="autosekunden">
        <Auswahl
          id="autosekunden"
          werte={ABSTAENDE}
          wert={werte.autoSekunden}
          setze={(autoSekunden) => setze({ autoSekunden })}
          aus={!an}
          className={styles.auswahl}
        />
      </Zeile>
      <Zeile name="Format für neue Projekte" fuer="standardformat">
        <Auswahl
          id="standardformat"
          werte={FORMATE}
          wert={werte.standardFormat}
          setze={(standardFormat) => setze({ standardFormat })}
          className={styles.auswahl}
        />
      </Zeile>
    </>
  );
}
