/*
 * Gathers the settings that decide how fast the preview and the models run, and ends with the
 * self-test. Most values travel through werte and setze like those of the other tabs. The choice
 * of what computes the preview's colours is the exception: it is read and set through the
 * preview's own module, with a copy in local state.
 */
import { useState } from 'react';
import { Auswahl } from '../../ui/Auswahl.tsx';
import {
  type Vorschaurechner,
  vorschaurechnerLesen,
  vorschaurechnerSetzen,
} from '../wiedergabe/vorschaurechner.ts';
import styles from './Einstellungen.module.css';
import { Modelle } from './Modelle.tsx';
import type { Reiterseite } from './reiterseite.ts';
import { Selbsttest } from './Selbsttest.tsx';
import { Zeile, Zeilennotiz } from './Zeile.tsx';

const QUALITAETEN = [
  { wert: 'viertel', text: 'Viertel' },
  { wert: 'halb', text: 'Halb' },
  { wert: 'voll', text: 'Voll' },
] as const;

const RECHNER = [
  { wert: 'auto', text: 'Automatisch' },
  { wert: 'aus', text: 'Immer Prozessor' },
] as const;

/** How much the preview shows, what computes it and the models, and how fast this machine is. */
export function Leistung(seite: Reiterseite) {
  const { werte, setze } = seite;
  // Passed as a function, so React calls it for the first render only; later changes reach the
  // field through waehlen.
  const [rechner, setRechner] = useState(vorschaurechnerLesen);

  function waehlen(neuer: Vorschaurechner) {
    // Both calls are needed: this one makes the choice count for the preview, the next one redraws
    // the field, which shows the local copy.
    vorschaurechnerSetzen(neuer);
    setRechner(neuer);
  }

  return (
    <>
      <Zeile
        name="Auflösung der Vorschau"
        hinweis="Niedriger heißt flüssiger. Der Export ist davon nicht betroffen."
        fuer="vorschauqualitaet"
      >
        <Auswahl
          id="vorschauqualitaet"
          werte={QUALITAETEN}
          wert={werte.vorschauQualitaet}
          setze={(vorschauQualitaet) => setze({ vorschauQualitaet })}
          className={styles.auswahl}
        />
      </Zeile>
      <Zeilennotiz>
        Velmo legt beim Import von jeder Datei eine kleine Arbeitskopie an und spielt in der Vorschau nur
        diese ab. Deshalb läuft auch 4K-Material flüssig, obwohl exportiert wird, was im Original steckt.
      </Zeilennotiz>
      <Modelle {...seite} />
      <Zeile
        name="Farbkorrektur der Vorschau rechnet auf"
        hinweis="Automatisch heißt: Velmo misst beim ersten Bild, was auf diesem Rechner schneller ist."
        fuer="vorschaurechner"
      >
        <Auswahl
          id="vorschaurechner"
          werte={RECHNER}
          wert={rechner}
          setze={waehlen}
          className={styles.auswahl}
        />
      </Zeile>
      <Selbsttest ordner={werte.exportOrdner} />
    </>
  );
}
