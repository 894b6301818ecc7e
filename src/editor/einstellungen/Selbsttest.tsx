/*
 * Runs the self-test on a click and keeps three things: the step under way, the finished report
 * and one message. The step comes in through a callback while the test runs, the report once it is
 * done. Saving takes the text of that report, so its button appears only when there is one.
 */
import { useState } from 'react';
import { velmo } from '../../bruecke/zugang.ts';
import { imOrdner } from '../../lib/export/wahl.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import type { Selbsttestbericht } from '../selbsttest/bericht.ts';
import styles from './Selbsttest.module.css';
import { Zeile, Zeilenmeldung } from './Zeile.tsx';

/** Measures this machine, shows the result, and writes it into the folder for films. */
export function Selbsttest({ ordner }: { ordner: string }) {
  // Null means that no test is running. Any text locks the start button and stands on it as its
  // label.
  const [schritt, setSchritt] = useState<string | null>(null);
  const [bericht, setBericht] = useState<Selbsttestbericht | null>(null);
  const [meldung, setMeldung] = useState('');

  // Clears the old report and message first, so that a failed run doesn't stand beside the results
  // of an earlier one.
  async function starten() {
    setBericht(null);
    setMeldung('');
    setSchritt('Startet…');
    try {
      // Loaded on the click and inside the `try`, so a module that can't be loaded ends in the
      // same message as a failing test.
      const { selbsttest } = await import('../selbsttest/selbsttest.ts');
      const neuer = await selbsttest((text) => setSchritt(text));
      setBericht(neuer);
      // Two bad points give "2 Punkt(e) stimmen nicht"; 0 is falsy and gives the sentence that all
      // is well.
      const schlecht = neuer.punkte.filter(({ art }) => art === 'schlecht').length;
      setMeldung(
        schlecht
          ? `Selbsttest fertig - ${schlecht} Punkt(e) stimmen nicht.`
          : 'Selbsttest fertig - alles in Ordnung.',
      );
    } catch (fehler) {
      setMeldung(`Der Selbsttest ist fehlgeschlagen: ${fehlerworte(fehler)}`);
    }
    // Reached after success and failure alike, since the `catch` throws nothing on; otherwise the
    // button would stay locked.
    setSchritt(null);
  }

  async function sichern(text: string) {
    // The first ten characters of the ISO time are year, month and day in UTC, so reports of one
    // such day share a name.
    const name = `Velmo-Selbsttest-${new Date().toISOString().slice(0, 10)}.txt`;
    const pfad = ordner ? imOrdner(ordner, name) : name;
    try {
      // Without `velmo` the result is undefined and leads to the same message as a refused write.
      const da = await velmo?.textDatei(pfad, text);
      setMeldung(
        da
          ? `Gesichert: ${pfad}`
          : 'Sichern ging nicht: Wähle unter „Ablage" einen anderen Ordner für deine Videos.',
      );
    } catch (fehler) {
      setMeldung(`Sichern ging nicht: ${fehlerworte(fehler)}`);
    }
  }

  return (
    <>
      <Zeile
        name="Selbsttest"
        hinweis="Misst Bildschirm, Skalierung, Grafikkarte, Beschleuniger und Tempo auf diesem Rechner."
      >
        {bericht && <Knopf onClick={() => void sichern(bericht.text)}>Als Datei sichern</Knopf>}
        <Knopf disabled={schritt !== null} onClick={() => void starten()}>
          {schritt ?? 'Starten'}
        </Knopf>
      </Zeile>
      {meldung && <Zeilenmeldung>{meldung}</Zeilenmeldung>}
      {bericht && (
        <ul className={styles.punkte}>
          {bericht.punkte.map(({ name, wert, art, notiz }) => (
            <li key={name} data-art={art}>
              <span className={styles.name}>{name}</span>
              <span className={styles.wert}>{wert}</span>
              {notiz && <p className={styles.notiz}>{notiz}</p>}
            </li>
          ))}
        </ul>
      )}
    </>
  );
}
