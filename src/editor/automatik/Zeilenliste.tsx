/*
 * Shows the recognised lines with their times, each with a text field and a button that removes
 * it, below a count of lines and words. Corrections don't pass through the props: each row calls
 * `zeileAendern` itself, and the list shows them once new `zeilen` come in. Starting over and
 * inserting are left to the caller.
 */
import { X } from 'lucide-react';
import { memo } from 'react';
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import type { Redezeile, zeilenImFilm } from '../../lib/untertitel/gesprochen.ts';
import { dauerSek } from '../../lib/zeitachse/zeittext.ts';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { Textfeld } from '../../ui/Textfeld.tsx';
import { useListenfenster } from '../../ui/useListenfenster.ts';
import { zeileAendern } from './untertitellauf.ts';
import styles from './Zeilenliste.module.css';

interface ZeilenlisteProps {
  zeilen: ReturnType<typeof zeilenImFilm>;
  /**
   * Empty when nothing went wrong; then no notice is drawn.
   */
  fehler: string;
  nochmal: () => void;
  einsetzen: () => void;
}

/** What was heard, to be read and put right before it is inserted. */
export function Zeilenliste({ zeilen, fehler, nochmal, einsetzen }: ZeilenlisteProps) {
  // Only the rows from index `von` up to `bis` are rendered; the rest of the hook's result belongs
  // on the `ul`. In the `map` below, `von` is another thing: the time at which a line starts.
  const { von, bis, ...fenster } = useListenfenster(zeilen.length);
  // Blanks at the ends of a text leave empty pieces when it is split, and the filter drops them: "
  // ja  gut " counts as 2.
  const woerter = zeilen.flatMap(({ text }) => text.split(/\s+/).filter(Boolean)).length;
  // From the start of the first line to the end of the last, pauses included, which relies on the
  // lines being in order of time. Without lines it is 0.
  const spanne = (zeilen.at(-1)?.bis ?? 0) - (zeilen[0]?.von ?? 0);
  return (
    <>
      <p className={styles.zahlen}>
        {zeilen.length} Zeilen · {woerter} Wörter · {dauerSek(spanne)}
      </p>
      <div className={styles.liste}>
        <ul {...fenster}>
          {zeilen.slice(von, bis).map(({ von, zeile }) => (
            <Zeile key={`${von} ${zeile.teile[0]!.assetId}`} zeit={dauerSek(von)} zeile={zeile} />
          ))}
        </ul>
      </div>
      {fehler && <Hinweis art="fehler">{fehler}</Hinweis>}
      <div className={styles.knoepfe}>
        <Knopf groesse="gross" onClick={nochmal}>
          Noch einmal
        </Knopf>
        <Knopf
          groesse="gross"
          art="haupt"
          disabled={!zeilen.some(({ text }) => text.trim())}
          onClick={einsetzen}
        >
          {`${mitWort(zeilen.length, 'Zeile', 'Zeilen')} einsetzen`}
        </Knopf>
      </div>
    </>
  );
}

/** One of perhaps a thousand: typing in one leaves the others alone. */
const Zeile = memo(function Zeile({ zeit, zeile }: { zeit: string; zeile: Redezeile }) {
  // `memo` compares the props shallowly, so a row is skipped only while its `zeile` stays the same
  // object. Passing null as the text removes the line.
  return (
    <li>
      <span className={styles.zeit}>{zeit}</span>
      <Textfeld
        className={styles.text}
        name={`Text bei ${zeit}`}
        wert={zeile.text}
        setze={(text) => zeileAendern(zeile, text)}
      />
      <IconKnopf icon={X} groesse="klein" tipp="Zeile entfernen" onClick={() => zeileAendern(zeile, null)} />
    </li>
  );
});
