/*
 * Lays out the choices for an export: the preset tiles, the hints on the current choice, and two
 * folds with the finer settings and the output for other programs. It holds no state. The choice
 * comes in as `wahl`, and each change leaves through `setzeWahl` as a complete new `Exportwahl`. A
 * preset goes through `mitVorlage`, while the hints and the finer settings pass just the fields
 * that they change.
 */
import { AudioLines, FileCode2 } from 'lucide-react';
import type { Beschleunigerstand } from '../../lib/export/beschleuniger.ts';
import { type Exportwahl, mitVorlage } from '../../lib/export/wahl.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import { Klappe } from '../../ui/Klappe.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import type { Dialogformat } from '../dialoge.ts';
import { Erweitert } from './Erweitert.tsx';
import styles from './ExportDialog.module.css';
import { Hinweise } from './Hinweise.tsx';
import { Vorlagen } from './Vorlagen.tsx';

interface FormularProps {
  projekt: Projekt;
  wahl: Exportwahl;
  /**
   * Takes the whole choice, not a part of it.
   */
  setzeWahl: (wahl: Exportwahl) => void;
  beschleuniger: Beschleunigerstand | null;
  xml: () => void;
  tonspuren: () => void;
  /** Gives the project itself another format. */
  formatWechseln: (format: Dialogformat) => void;
}

/** What the film becomes: presets in sight, the rest folded away. */
export function Formular(props: FormularProps) {
  const { projekt, wahl, setzeWahl, beschleuniger } = props;
  // Spreads the part over the choice of this render, so `{ fps: 25 }` changes the frame rate and
  // keeps the rest, `vorlage` included. Two calls before the next render start from the same
  // `wahl`, so the second object lacks the first one's change.
  const setze = (teil: Partial<Exportwahl>) => setzeWahl({ ...wahl, ...teil });
  return (
    <>
      <Vorlagen gewaehlt={wahl.vorlage} waehlen={(vorlage) => setzeWahl(mitVorlage(wahl, vorlage))} />
      <Hinweise {...{ projekt, wahl, setze }} formatWechseln={props.formatWechseln} />
      <div className={styles.klappen}>
        <Klappe titel="Erweitert" kurz="Format, Auflösung, Bildrate, Qualität">
          <Erweitert {...{ projekt, wahl, setze, beschleuniger }} />
        </Klappe>
        <Klappe titel="Für andere Programme" kurz="XML, einzelne Tonspuren">
          <div className={styles.andere}>
            <Knopf
              icon={FileCode2}
              tipp="Schnitt, Spuren, Tempo, Lautstärke und Marker – zum Weiterarbeiten in einem anderen Schnittprogramm (FCP7-XML, xmeml v5)"
              onClick={props.xml}
            >
              XML für andere Schnittprogramme
            </Knopf>
            <Knopf
              icon={AudioLines}
              tipp="Jede Tonspur als eigene WAV-Datei, alle gleich lang ab 0:00 – so erwarten es Tonprogramme"
              onClick={props.tonspuren}
            >
              Tonspuren einzeln (WAV)
            </Knopf>
          </div>
        </Klappe>
      </div>
    </>
  );
}
