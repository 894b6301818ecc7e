/*
 * Takes a web address, checks it, optionally looks up what lies behind it, and starts the
 * download. Form input is local state, while the download program and the import rows live in
 * linkStore and outlast the panel. Host answers arrive late and out of order, so a running number
 * in pruefung tells whether an answer still belongs to the typed address. Looking first is
 * optional: fetching checks the address again by itself.
 */
import { useEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { velmo } from '../../../bruecke/zugang.ts';
import { fehlerworte } from '../../../lib/fehlerworte.ts';
import {
  type Ablagewunsch,
  getippt,
  istHolbar,
  LEERE_EINGABE,
  type Linkeingabe,
  nachgesehen,
} from '../../../lib/link/eingabe.ts';
import type { Linkart, Plattform } from '../../../lib/link/typen.ts';
import { laeuftNoch } from '../../../lib/link/zeilen.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Segmente } from '../../../ui/Segmente.tsx';
import { Textfeld } from '../../../ui/Textfeld.tsx';
import { Auftragszeile } from './Auftragszeile.tsx';
import styles from './LinkImportPanel.module.css';
import { linkHolen, linkStore, werkzeugEinrichten, werkzeugSuchen } from './linkstand.ts';
import { Quellansicht } from './Quellansicht.tsx';

const ARTEN: readonly { wert: Linkart; text: string; tipp: string }[] = [
  { wert: 'video', text: 'Video', tipp: 'Bild und Ton als MP4' },
  { wert: 'audio', text: 'Nur Ton', tipp: 'Nur den Ton, umgewandelt nach MP3' },
];

const UNGUELTIG = 'Das ist keine gültige Adresse.';
/**
 * Longer error texts are cut to this many characters before they reach the form.
 */
const MELDUNG_HOECHSTENS = 220;

/** Fetches a film or a sound from a web address into the library. */
export function LinkImportPanel() {
  const { werkzeug, zeilen } = useStore(linkStore);
  const [eingabe, setEingabe] = useState(LEERE_EINGABE);
  const [art, setArt] = useState<Linkart>('video');
  const [prueft, setPrueft] = useState(false);
  // Raised on each keystroke and after a started import. It is a ref because a change must not
  // render anew and because async functions need the newest value, not the one from their own
  // render.
  const pruefung = useRef(0);
  // The call also subscribes to progress events the first time it runs, so rows would not move
  // without it. The void keeps the promise from being returned to React, which accepts only a
  // cleanup function there.
  useEffect(() => void werkzeugSuchen(), []);

  const { adresse, grund, fehler, quelle, wunsch } = eingabe;
  // Merges into the newest state and not into the eingabe of this render. Async functions call it
  // after waiting, and a captured copy would overwrite what was typed meanwhile.
  const setze = (teil: Partial<Linkeingabe>) => setEingabe((bisher) => ({ ...bisher, ...teil }));
  const setzeWunsch = (teil: Partial<Ablagewunsch>) =>
    setEingabe((bisher) => ({ ...bisher, wunsch: { ...bisher.wunsch, ...teil } }));
  // While werkzeug is still null the program does not count as missing, so the field is usable
  // before the host has answered.
  const fehlt = werkzeug?.fehlt === true;
  const bereit = istHolbar(eingabe) && !fehlt;
  const laufende = zeilen.filter(laeuftNoch).length;

  async function tippen(text: string) {
    // The text goes in before the check, so typing never waits for the host.
    setEingabe((bisher) => getippt(bisher, text));
    const nummer = ++pruefung.current;
    setPrueft(false);
    // Empty text is not sent. A failed check becomes null and then counts as no objection, so a
    // broken check shows no warning while typing.
    const befund = text.trim() ? await velmo?.linkPruefen(text).catch(() => null) : null;
    // If the check for "http" answers after the one for "https", it carries number 1 while the
    // counter is at 2, and is dropped.
    if (nummer === pruefung.current) setze({ grund: befund?.gut === false ? befund.grund : '' });
  }

  /** The platform behind a good address; a bad one is told. */
  async function plattformVon(url: string): Promise<Plattform | null> {
    // Rejections are not caught here; both callers do that in their own try block. Without a host
    // the answer is undefined and is told as an invalid address.
    const befund = await velmo?.linkPruefen(url);
    if (befund?.gut) return befund.plattform;
    setze({ grund: befund?.grund || UNGUELTIG });
    return null;
  }

  const scheitern = (schade: unknown) => setze({ fehler: fehlerworte(schade).slice(0, MELDUNG_HOECHSTENS) });

  async function linkPruefenKlick() {
    const url = adresse.trim();
    // Read but not raised: looking at a source does not make the typed address outdated, while
    // typing afterwards does.
    const nummer = pruefung.current;
    setPrueft(true);
    setze({ quelle: null, fehler: '' });
    try {
      const plattform = await plattformVon(url);
      // A null platform ends the chain here, so no details are requested for a refused address.
      const angaben = plattform && (await velmo?.linkKopfdaten(url));
      // Another address may stand there by now.
      if (!angaben || nummer !== pruefung.current) return;
      setEingabe((bisher) => nachgesehen(bisher, { angaben, plattform }));
    } catch (schade) {
      if (nummer === pruefung.current) scheitern(schade);
    } finally {
      // If the number has moved on, tippen or a started import has already reset prueft. Resetting
      // it again could end the display of a newer look.
      if (nummer === pruefung.current) setPrueft(false);
    }
  }

  // Without an argument it fetches what the form holds; with a row from the list it repeats that
  // import. The buttons must call it through an arrow function, or the click event would be taken
  // for a row.
  async function linkHolenStarten(wiederholung?: { url: string; art: Linkart }) {
    const url = (wiederholung?.url ?? adresse).trim();
    if (!url) return;
    setze({ fehler: '' });
    try {
      if (!(await plattformVon(url))) return;
      // A repeat leaves here, so the address being typed is not cleared and the name and category
      // of the form are not applied to the old import.
      if (wiederholung) return await linkHolen(url, wiederholung.art);
      // Blank wishes become null: a name of two spaces is trimmed to an empty string and sent as
      // null, while " Intro " is sent as "Intro".
      await linkHolen(url, art, { name: wunsch.name.trim() || null, kategorie: wunsch.kategorie || null });
      // Makes a look that is still under way outdated, so its details don't land in the emptied
      // form. Its finally block then skips the reset, which is why prueft is cleared by hand
      // below.
      pruefung.current += 1;
      setPrueft(false);
      setEingabe(LEERE_EINGABE);
    } catch (schade) {
      scheitern(schade);
    }
  }

  // An address warning hides a fetch error when both are set. The queue note starts at two running
  // rows: with five it says that two run and three wait.
  return (
    <div className={styles.panel}>
      <Textfeld
        wert={adresse}
        setze={tippen}
        name="Adresse"
        placeholder="Adresse einfügen (https://…)"
        disabled={fehlt}
        onKeyDown={(druck) => druck.key === 'Enter' && bereit && linkHolenStarten()}
      />
      <div className={styles.knoepfe}>
        <Segmente
          name="Was geholt wird"
          werte={ARTEN}
          wert={art}
          setze={(neue) => {
            setArt(neue);
            // Quellansicht offers other categories for sound than for video, so a choice made for
            // the former kind would no longer be in the list.
            setzeWunsch({ kategorie: '' });
          }}
        />
        <Knopf
          disabled={!bereit || prueft}
          tipp="Nachsehen, was hinter der Adresse liegt – es wird noch nichts geladen"
          onClick={linkPruefenKlick}
        >
          {prueft ? 'Sieht nach…' : 'Prüfen'}
        </Knopf>
        <Knopf disabled={!bereit} onClick={() => linkHolenStarten()}>
          {quelle ? 'Herunterladen und hinzufügen' : 'Holen'}
        </Knopf>
      </div>
      {(grund || fehler) && <Hinweis art="warnung">{grund || fehler}</Hinweis>}
      {quelle && (
        <Quellansicht
          {...quelle}
          art={art}
          wurzel={werkzeug?.wurzel ?? ''}
          wunsch={wunsch}
          setze={setzeWunsch}
        />
      )}
      {werkzeug?.meldung && (
        <>
          <Hinweis art="warnung">{werkzeug.meldung}</Hinweis>
          {fehlt && (
            <Hinweis>
              Hast du <b>yt-dlp</b> schon als Datei auf dem Rechner – etwa heruntergeladen –, dann zeig sie
              Velmo einmal: sie wird an einen festen Platz gelegt und ab dann immer gefunden. Gesucht wird
              auch in deinem Downloads-Ordner und in „Downloads/Velmo“. Oder nenn ihren Ort in der
              Umgebungsvariable VELMO_YTDLP.
            </Hinweis>
          )}
          <div className={styles.knoepfe}>
            <Knopf onClick={werkzeugEinrichten}>yt-dlp einrichten …</Knopf>
            <Knopf art="still" onClick={() => werkzeugSuchen(true)}>
              Noch einmal suchen
            </Knopf>
          </div>
        </>
      )}
      {werkzeug && !fehlt && !quelle && zeilen.length === 0 && (
        <Hinweis>Adresse einfügen, „Prüfen", fertig.</Hinweis>
      )}
      {zeilen.length > 0 && (
        <ul>
          {zeilen.map((zeile) => (
            <Auftragszeile key={zeile.auftrag} zeile={zeile} nochEinmal={linkHolenStarten} />
          ))}
        </ul>
      )}
      {laufende >= 2 && (
        <Hinweis>
          {`Es laufen 2 Importe${laufende > 2 ? `, ${laufende - 2} in der Warteschlange` : ''}. Mehr als zwei gleichzeitig würden sich gegenseitig und die Wiedergabe bremsen – weitere warten, bis einer fertig ist.`}
        </Hinweis>
      )}
      <Klappe titel="Was Velmo dabei nicht tut">
        <Hinweis>
          Velmo lädt nur, was auch ohne Anmeldung abrufbar ist. Kopierschutz, Bezahlschranken und
          Zugriffsbeschränkungen werden nicht umgangen – dafür gibt es hier bewusst keine Felder und keinen
          Schalter. Ob du das Geholte verwenden und weitergeben darfst, entscheidet nicht dieses Programm.
        </Hinweis>
        <Hinweis>
          Die Arbeit macht yt-dlp{werkzeug?.version ? ` (Fassung ${werkzeug.version})` : ''} – es läuft auf
          deinem Rechner, nicht auf einem Server. Dass eine bestimmte Seite dauerhaft funktioniert, lässt sich
          trotzdem nicht zusichern: Seiten ändern sich. Hakt es, hilft meist eine neuere Fassung von yt-dlp –
          die lässt sich unten einrichten, ohne auf ein Update von Velmo zu warten.
        </Hinweis>
        {werkzeug && <Hinweis>{`Geholtes liegt in: ${werkzeug.wurzel}`}</Hinweis>}
        {!fehlt && (
          <div className={styles.knoepfe}>
            <Knopf groesse="klein" onClick={werkzeugEinrichten}>
              Neueres yt-dlp einrichten …
            </Knopf>
          </div>
        )}
      </Klappe>
    </div>
  );
}
