/*
 * Lets the user pick the model and set the two spending limits, and shows what was spent today.
 * The values come from `stand`, and each change goes out through `aendern` with just the field
 * that changed. The choice of models and their prices come from the price list kept in the
 * program.
 */
import { useId } from 'react';
import { kiPreisListe, kostenText, PREIS_STAND } from '../../../lib/ki/kosten.ts';
import type { KiWerte } from '../../../lib/ki/typen.ts';
import { Auswahl } from '../../../ui/Auswahl.tsx';
import { Kasten } from '../../../ui/Kasten.tsx';
import { Wertfeld } from '../../../ui/Wertfeld.tsx';
import type { Wertform } from '../../../ui/wertform.ts';
import { zahlLesen } from '../../../ui/zahl.ts';
import type { KiZugang } from '../../ki/kizugang.ts';
import { Zeile, Zeilennotiz } from '../Zeile.tsx';
import styles from './Velmi.module.css';

/**
 * The empty value comes first, so that an access without a chosen model still has a matching line
 * in the list.
 */
const MODELLE = [
  { wert: '', text: '— wählen —' },
  ...kiPreisListe.preise.map(({ modell, eingabe, ausgabe }) => ({
    wert: modell,
    text: `${modell} · ein ${eingabe} $ / aus ${ausgabe} $`,
  })),
];

/**
 * Each id is a field of `KiZugang` and of `KiWerte` at once: the row reads `stand[id]` and writes
 * `{ [id]: dollar }`. `as const` keeps the ids literal, which that typed access relies on.
 */
const GRENZEN = [
  {
    id: 'budgetLauf',
    name: 'Höchstens je Anfrage',
    hinweis: '0 heißt: keine Grenze für die einzelne Anfrage.',
    schritt: 0.1,
  },
  { id: 'budgetTag', name: 'Höchstens je Tag', hinweis: '0 heißt: keine Tagesgrenze.', schritt: 0.5 },
] as const;

/** Dollars with two decimals, and with more where a small limit needs them. An empty field means no limit. */
const geldform: Wertform = {
  // Counts the decimals of the number and shows at least two: 3 becomes "3,00", 0.5 becomes
  // "0,50", and 0.125 keeps its third decimal as "0,125". With a fixed two, a limit of 0.125 would
  // be shown as a different amount.
  text: (dollar) => dollar.toFixed(Math.max(2, String(dollar).split('.')[1]?.length ?? 0)).replace('.', ','),
  // Blank text is caught before `zahlLesen` and gives 0, which stands for no limit.
  lesen: (text) => (text.trim() ? zahlLesen(text) : 0),
};

interface KostenProps {
  stand: KiZugang;
  aendern: (werte: Partial<KiWerte>) => void;
}

/** Which model is asked, and what it may cost. */
export function Kosten({ stand, aendern }: KostenProps) {
  // `topf` may be missing; then the line on today's spending is left out.
  const { modell, topf } = stand;
  // One id serves as the prefix for all three fields, so each label finds its own input.
  const feld = useId();
  return (
    <>
      <Zeile
        name="Modell"
        hinweis={`Preise je Million Zeichenmarken, Stand ${PREIS_STAND} — von Hand eingetragen, nicht abgefragt.`}
        fuer={`${feld}-modell`}
      >
        <Auswahl
          id={`${feld}-modell`}
          werte={MODELLE}
          wert={modell}
          setze={(neues) => aendern({ modell: neues })}
          className={styles.breit}
        />
      </Zeile>
      {GRENZEN.map(({ id, name, hinweis, schritt }) => (
        <Zeile key={id} name={name} hinweis={hinweis} fuer={`${feld}-${id}`}>
          <Wertfeld
            id={`${feld}-${id}`}
            wert={stand[id]}
            setze={(dollar) => aendern({ [id]: dollar })}
            form={geldform}
            min={0}
            schritt={schritt}
            einheit="$"
            className={styles.geld}
          />
        </Zeile>
      ))}
      {topf && (
        <Zeilennotiz>
          Heute über Velmo: {kostenText(topf.heute)}
          {topf.reserviert > 0 && ` · gerade reserviert ${kostenText(topf.reserviert)}`}
        </Zeilennotiz>
      )}
      <Kasten art="warnung" className={styles.kasten}>
        Diese Grenze begrenzt, was <strong>Velmo</strong> ausgibt — nicht, was auf deinem Konto passiert. Ein
        anderes Programm mit demselben Zugang zählt hier nicht mit. Eine wirkliche Obergrenze setzt du beim
        Anbieter selbst. Und: Jede Zahl hier ist eine <strong>Schätzung</strong> aus einer von Hand gepflegten
        Preisliste (Stand {PREIS_STAND}), keine Rechnung.
      </Kasten>
    </>
  );
}
