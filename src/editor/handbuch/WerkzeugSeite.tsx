/*
 * Lists the automatic tools as cards under coloured group headings and narrows them with a search
 * field. werkzeugeSuchen turns the typed text into groups on each render, and the cards, the
 * number beside each heading and the found count all come from that one result. The number in the
 * introduction comes from alleWerkzeuge() instead, so it doesn't shrink while someone searches.
 */
import { Search } from 'lucide-react';
import { useState } from 'react';
import { Seite } from '../../ui/Seite.tsx';
import { Textfeld } from '../../ui/Textfeld.tsx';
import styles from './WerkzeugSeite.module.css';
import { alleWerkzeuge, STAND_WORT, type WerkzeugEintrag, werkzeugeSuchen } from './werkzeuge.ts';

/** The catalogue of automatic tools: what each can do, and what it can't know. */
export default function WerkzeugSeite() {
  const [suche, setSuche] = useState('');
  const gruppen = werkzeugeSuchen(suche);
  // Adds up the tools and not the groups: two groups with 3 and 1 tools give 4. The start value 0
  // lets reduce accept an empty result, which would otherwise throw.
  const gefunden = gruppen.reduce((summe, { werkzeuge }) => summe + werkzeuge.length, 0);
  return (
    <Seite
      titel="Werkzeuge"
      satz={
        <>
          Alle {alleWerkzeuge().length} Automatiken an einem Ort. Zu jeder steht da, was sie kann — und was
          sie <b>nicht</b> weiß. Das ist kein Kleingedrucktes: Ein Werkzeug, das vorher sagt, wo es blind ist,
          enttäuscht niemanden.
        </>
      }
    >
      <Textfeld
        art="suche"
        type="search"
        icon={Search}
        wert={suche}
        setze={setSuche}
        name="Werkzeug suchen"
        placeholder="Suchen…"
        className={styles.suche}
      />
      {suche && (
        <p className={styles.anzahl} role="status">
          {anzahlText(gefunden)}
        </p>
      )}
      {gruppen.map(({ titel, farbe, werkzeuge }) => (
        <section key={titel}>
          <h2 className={styles.gruppe}>
            <span className={styles.marke} style={{ background: farbe }} />
            {titel}
            <span className={styles.zahl}>{werkzeuge.length}</span>
          </h2>
          <div className={styles.karten}>
            {werkzeuge.map((werkzeug) => (
              <Karte key={werkzeug.id} werkzeug={werkzeug} />
            ))}
          </div>
        </section>
      ))}
    </Seite>
  );
}

/**
 * Words the count for the status line, which is rendered only while the field holds text. 0 gives
 * "Nichts gefunden.", 1 the singular sentence, and 4 gives "4 Werkzeuge gefunden."
 */
function anzahlText(anzahl: number): string {
  if (!anzahl) return 'Nichts gefunden.';
  return anzahl === 1 ? 'Ein Werkzeug gefunden.' : `${anzahl} Werkzeuge gefunden.`;
}

/**
 * Uses stand twice: as the key for the readable word in STAND_WORT, and unchanged in data-stand,
 * where a style rule can select it.
 */
function Karte({ werkzeug: { name, stand, kann, weissNicht, wo } }: { werkzeug: WerkzeugEintrag }) {
  return (
    <article className={styles.karte}>
      <h3>
        {name}
        <span className={styles.stand} data-stand={stand}>
          {STAND_WORT[stand]}
        </span>
      </h3>
      <p>
        <b>Kann:</b> {kann}
      </p>
      <p>
        <b>Weiß nicht:</b> {weissNicht}
      </p>
      <p className={styles.wo}>{wo}</p>
    </article>
  );
}
