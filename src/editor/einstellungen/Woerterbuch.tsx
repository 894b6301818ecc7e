/*
 * Lists the user's own words and adds or removes them by handing `setze` a whole new list. The
 * list itself lives in the settings; only the two input fields are state of this component. On
 * every render the fields are turned into a candidate entry, and that candidate decides whether
 * adding is possible, for the button as well as for the Enter key.
 */
import { useState } from 'react';
import { alsEintrag, WORTSCHATZ_START, wirktEintrag, wortAufnehmen } from '../../lib/wortschatz/eintraege.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { Textfeld } from '../../ui/Textfeld.tsx';
import type { Reiterseite } from './reiterseite.ts';
import styles from './Woerterbuch.module.css';
import { Einleitung, Zeile, Zeilennotiz } from './Zeile.tsx';

/** Names that speech recognition has never heard of. */
export function Woerterbuch({ werte, setze }: Reiterseite) {
  const [wort, setWort] = useState('');
  const [gehoert, setGehoert] = useState('');
  // Settings without a list of their own count as an empty one, which brings up the note on the
  // supplied entries.
  const eigene = werte.wortschatz ?? [];
  // Built anew from both fields on each render, so `neuer` and `bereit` fit what is typed at the
  // moment.
  const neuer = alsEintrag(wort, gehoert);
  // The same test picks the hint of a stored entry that has no heard forms: it either works by its
  // sound alone or is called too short.
  const bereit = wirktEintrag(neuer);

  // Adds the candidate to the list, then empties both fields for the next word without waiting for
  // the settings to be written.
  function hinzufuegen() {
    // The locked button doesn't stop the Enter key, which calls this function directly.
    if (!bereit) return;
    setze({ wortschatz: wortAufnehmen(eigene, neuer) });
    setWort('');
    setGehoert('');
  }

  // Shared by both fields, so Enter adds the entry from either one; other keys do nothing here.
  const aufEnter = ({ key }: { key: string }) => key === 'Enter' && hinzufuegen();
  return (
    <>
      <Einleitung>
        Die Spracherkennung kennt deine Produktnamen nicht. Zum Beispiel wurde aus „<strong>Murovin</strong>"
        ein „Muro Win" und ein „Mauer Wein", aus „<strong>Holzstift</strong>" ein „Rollstift". Was hier steht,
        holt VELMO über den „<strong>Klang</strong>" zurück — nicht über die Schreibweise. Die mitgelieferten
        Einträge gelten immer; hier kommen deine eigenen dazu.
      </Einleitung>
      {eigene.map((eintrag) => (
        <Zeile
          key={eintrag.wort}
          name={eintrag.wort}
          hinweis={
            eintrag.auch?.length
              ? `Auch gehört als: ${eintrag.auch.join(', ')}`
              : wirktEintrag(eintrag)
                ? 'Nur über den Klang'
                : 'Zu kurz für den Klang: trag ihn noch einmal ein, mit dem, was gehört wurde'
          }
        >
          <Knopf onClick={() => setze({ wortschatz: eigene.filter((anderer) => anderer !== eintrag) })}>
            Entfernen
          </Knopf>
        </Zeile>
      ))}
      {eigene.length === 0 && (
        <Zeilennotiz>
          Noch kein eigener Eintrag. Die mitgelieferten (
          {WORTSCHATZ_START.map((eintrag) => `„${eintrag.wort}"`).join(', ')}) wirken trotzdem.
        </Zeilennotiz>
      )}
      <Zeile
        name="Neuer Eintrag"
        hinweis="Links die richtige Schreibweise. Rechts, falls nötig, was die Erkennung stattdessen gehört hat — mit Komma getrennt."
      >
        <Textfeld
          name="Richtige Schreibweise"
          className={styles.wort}
          wert={wort}
          setze={setWort}
          onKeyDown={aufEnter}
          placeholder="Murovin"
        />
        <Textfeld
          name="Auch gehört als"
          className={styles.gehoert}
          wert={gehoert}
          setze={setGehoert}
          onKeyDown={aufEnter}
          placeholder="Muro Win, Mauer Wein"
        />
        <Knopf disabled={!bereit} onClick={hinzufuegen}>
          Hinzufügen
        </Knopf>
      </Zeile>
      <Zeilennotiz>
        Bei drei Buchstaben trifft der Klang zu leicht: Solche Namen setzt VELMO nur ein, wo es hört, was du
        rechts einträgst. Längere ersetzt es nur, wenn der Klang passt UND die Schreibweise nicht völlig
        abweicht: „Fliegen" klingt fast wie „Murovin", wird aber abgelehnt.
      </Zeilennotiz>
    </>
  );
}
