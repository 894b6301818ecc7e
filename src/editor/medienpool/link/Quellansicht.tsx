/*
 * Shows the details found behind an address and lets the user set a file name and category before
 * downloading. It holds no state: the wishes come from the panel, and each change goes back
 * through setze as a partial update. The chosen kind, video or sound, decides which categories,
 * folder and quality text appear.
 */
import { KATEGORIEN, type Kategorie } from '../../../lib/bibliothek/kategorien.ts';
import type { Ablagewunsch } from '../../../lib/link/eingabe.ts';
import type { Linkart, Plattform, Quellangaben } from '../../../lib/link/typen.ts';
import { minSek } from '../../../lib/medien/text.ts';
import { Auswahl } from '../../../ui/Auswahl.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Textfeld } from '../../../ui/Textfeld.tsx';
import styles from './Karte.module.css';

/**
 * Partial on purpose: a platform without an entry here simply gets no badge.
 */
const PLATTFORM_NAMEN: Partial<Record<Plattform, string>> = {
  youtube: 'YouTube',
  twitch: 'Twitch',
  kick: 'Kick',
};

/**
 * Wording for display only; changing it does not change what is downloaded.
 */
const QUALITAET: Record<Linkart, string> = {
  audio:
    'bestmögliche Tonspur, danach nach MP3 umgewandelt. Eine Umwandlung macht eine schlechte Quelle nicht besser.',
  video:
    'bestes MP4 mit H.264 und AAC, sonst das beste Verfügbare und ein Zusammensetzen ohne Neukodieren, wo es geht.',
};

interface QuellansichtProps {
  angaben: Quellangaben;
  plattform: Plattform;
  art: Linkart;
  wurzel: string;
  wunsch: Ablagewunsch;
  /**
   * Takes just the changed fields; the panel merges them, so setting the name leaves the category
   * as it is.
   */
  setze: (teil: Partial<Ablagewunsch>) => void;
}

/** What lies behind an address, before anything is downloaded. */
export function Quellansicht({ angaben, plattform, art, wurzel, wunsch, setze }: QuellansichtProps) {
  // A duration of 0 is left out of the small print below. With dauer 0 and both kanal and seite
  // "Beispiel", only one "Beispiel" remains.
  const { titel, dauer, kanal, seite, ausListe } = angaben;
  const bereich = art === 'audio' ? 'audio' : 'medien';
  const kategorien = KATEGORIEN.filter((eine) => eine.bereich === bereich);
  // A page that names no channel is its own.
  const fuss = [dauer > 0 && `${minSek(dauer)} min`, kanal, seite !== kanal && seite]
    .filter(Boolean)
    .join(' · ');
  // An empty name stays empty and the title shows merely as placeholder; the panel sends null in
  // that case. The empty category value stands for automatic sorting. The folder line is composed
  // for display: a root of "/medien" with sound reads "/medien/Audio", and an empty root gives a
  // dash.
  return (
    <div className={styles.karte}>
      <span className={styles.kopf}>
        {PLATTFORM_NAMEN[plattform] && <span className={styles.marke}>{PLATTFORM_NAMEN[plattform]}</span>}
        <span className={styles.titel} data-tipp={titel}>
          {titel}
        </span>
        <span className={styles.geprueft}>geprüft</span>
      </span>
      {fuss && <span className={styles.neben}>{fuss}</span>}
      {ausListe && <Hinweis>Hinter der Adresse liegen mehrere Filme. Geholt wird nur dieser.</Hinweis>}
      <Feldzeile name="Dateiname">
        <Textfeld name="Dateiname" wert={wunsch.name} setze={(name) => setze({ name })} placeholder={titel} />
      </Feldzeile>
      <Feldzeile name="Kategorie">
        <Auswahl
          name="Kategorie"
          werte={[
            { wert: '', text: 'automatisch einsortieren' },
            ...kategorien.map(({ id, name }) => ({ wert: id, text: name })),
          ]}
          wert={wunsch.kategorie}
          setze={(kategorie) => setze({ kategorie: kategorie as Kategorie | '' })}
        />
      </Feldzeile>
      <Klappe titel="Erweitert">
        <Hinweis>{`Speicherordner: ${wurzel ? `${wurzel}/${art === 'audio' ? 'Audio' : 'Videos'}` : '—'}`}</Hinweis>
        <Hinweis>{`Qualität: ${QUALITAET[art]}`}</Hinweis>
        <Hinweis>
          Name: Eigene Namen bleiben erhalten. Eine vorhandene Datei wird nie überschrieben – die neue bekommt
          „(2)" angehängt.
        </Hinweis>
      </Klappe>
    </div>
  );
}
