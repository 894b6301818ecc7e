/*
 * Collects what the user wants from the next run: number, kind, length and tolerance of the ads,
 * and optionally a brief, a script, a reference video and long material. Every field reads its
 * value from the shared draft and writes its change straight back, so there is no submit step and
 * no local copy that could differ. Only the measuring of the reference has a store of its own,
 * which is watched here to lock the button meanwhile.
 */
import { useStore } from 'zustand';
import { REFERENZ_GRENZEN } from '../../lib/regie/referenz.ts';
import { Feldzeile } from '../../ui/Feldzeile.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Klappe } from '../../ui/Klappe.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Segmente } from '../../ui/Segmente.tsx';
import { Textbereich } from '../../ui/Textfeld.tsx';
import { Wertfeld } from '../../ui/Wertfeld.tsx';
import { zahlform } from '../../ui/wertform.ts';
import { setRegieEntwurf, useRegieEntwurf, ZIELDAUER } from '../regie/entwurf.ts';
import { Langmaterial } from './Langmaterial.tsx';
import styles from './RegieBoard.module.css';
import { referenzEntfernen, referenzplatz, referenzWaehlen } from './referenzwahl.ts';

/**
 * The values are strings because the segments compare strings; the draft holds a number, so it is
 * converted on the way in and out. 0 stands for automatic.
 */
const ANZAHLEN = [
  { wert: '3', text: '3' },
  { wert: '6', text: '6' },
  { wert: '9', text: '9' },
  { wert: '0', text: 'automatisch' },
] as const;
/**
 * The values are what the draft stores; heisst is the explanation that Wahl shows beside the
 * segments for the chosen one.
 */
const VARIANTENARTEN = [
  { wert: 'verschiedene-ads', text: 'Verschiedene Anzeigen', heisst: 'jede mit eigenem Schwerpunkt' },
  { wert: 'hook-test', text: 'Hook-Test', heisst: 'gleicher Hauptteil, anderer Einstieg' },
] as const;
/**
 * Same shape as above, so that both lists fit Wahl.
 */
const HAUPTTEILE = [
  { wert: 'material-pool', text: 'Materialpool', heisst: 'Velmi wählt aus' },
  { wert: 'festes-skript', text: 'Festes Skript', heisst: 'Reihenfolge bleibt' },
] as const;
/**
 * Built once for the whole module and shared by the number fields.
 */
const ZAHL = zahlform();

/** What the ads are to be. */
export function Auftrag() {
  return (
    <div className={styles.auftrag}>
      <Grunddaten />
      <Freiwilliges />
    </div>
  );
}

/** A choice with what the chosen value means. */
function Wahl<T extends string>(props: {
  name: string;
  werte: readonly { wert: T; text: string; heisst: string }[];
  wert: T;
  /**
   * T ties this callback to the values of the list, so a choice can only write a value that its
   * draft field accepts.
   */
  setze: (wert: T) => void;
}) {
  // Only what is needed for the row and the explanation is taken out; the segments get all props,
  // with setze among them.
  const { name, werte, wert } = props;
  // A value that isn't in the list leaves the explanation empty instead of failing.
  return (
    <Feldzeile name={name} oben>
      <Segmente {...props} />
      <span className={styles.leise}>{werte.find((einer) => einer.wert === wert)?.heisst}</span>
    </Feldzeile>
  );
}

/**
 * The required part. The number fields round before they write, so the draft gets whole numbers:
 * 4.6 ads become 5.
 */
function Grunddaten() {
  const entwurf = useRegieEntwurf((stand) => stand);
  // adsAnzahl feeds two controls at once. Choosing the segment 6 also puts 6 into the number
  // field, and typing 0 there selects automatic.
  const { adsAnzahl, adsVariantenArt, adsHauptteilArt, adsZielDauer, adsToleranz } = entwurf;
  // The cast to '3' only satisfies the type of the segments. A number of one's own such as 5
  // becomes the string 5, which matches no segment, so none of the values offered fits it and the
  // field beside them tells the number.
  return (
    <div className={styles.spalte}>
      <Feldzeile name="Wie viele" oben>
        <Segmente
          name="Wie viele"
          werte={ANZAHLEN}
          wert={String(adsAnzahl) as '3'}
          setze={(wert) => setRegieEntwurf({ adsAnzahl: Number(wert) })}
        />
        <Wertfeld
          name="Eigene Anzahl"
          tipp="Eigene Anzahl; 0 ist automatisch"
          className={styles.zahl}
          wert={adsAnzahl}
          min={0}
          max={40}
          sonst={0}
          form={ZAHL}
          setze={(neue) => setRegieEntwurf({ adsAnzahl: Math.round(neue) })}
        />
      </Feldzeile>
      <Hinweis>
        „Automatisch" ist keine feste Zahl: Velmi hört auf, sobald die nächste Anzeige sich die Hälfte ihres
        Hauptteils mit einer schon gefundenen teilen würde oder deutlich schwächer wäre. Der Grund steht
        danach unter dem Ergebnis.
      </Hinweis>
      <Wahl
        name="Was soll sich unterscheiden"
        werte={VARIANTENARTEN}
        wert={adsVariantenArt}
        setze={(neue) => setRegieEntwurf({ adsVariantenArt: neue })}
      />
      <Wahl
        name="Hauptteil"
        werte={HAUPTTEILE}
        wert={adsHauptteilArt}
        setze={(neue) => setRegieEntwurf({ adsHauptteilArt: neue })}
      />
      <Feldzeile name="Länge" oben>
        <Wertfeld
          name="Länge in Sekunden"
          className={styles.zahl}
          wert={adsZielDauer}
          {...ZIELDAUER}
          form={ZAHL}
          setze={(neue) => setRegieEntwurf({ adsZielDauer: Math.round(neue) })}
        />
        <span>Sekunden, ±</span>
        <Wertfeld
          name="Spielraum in Sekunden"
          className={styles.zahl}
          wert={adsToleranz}
          min={1}
          max={30}
          form={ZAHL}
          setze={(neue) => setRegieEntwurf({ adsToleranz: Math.round(neue) })}
        />
      </Feldzeile>
    </div>
  );
}

/**
 * The optional part, in folds. The short text of a fold tells whether something is in it: the
 * brief itself, or a word for the reference.
 */
function Freiwilliges() {
  const entwurf = useRegieEntwurf((stand) => stand);
  // The path decides whether there is a reference to remove, the sentence replaces the general
  // hint, and the profile opens the list of what can't be measured. The three are tested
  // separately, so a path without a profile shows no such list.
  const { referenzPfad, referenzSatz, referenzProfil, adsAuftrag, adsSkript } = entwurf;
  // While a reference is being measured, the button is locked so that no second choice starts from
  // here.
  const misst = useStore(referenzplatz, ({ phase }) => phase === 'laeuft');
  return (
    <div className={styles.spalte}>
      <Klappe titel="Auftrag und Skript" kurz={adsAuftrag || 'freiwillig'} start>
        <Feldzeile name="Auftrag in einem Satz" oben>
          <Textbereich
            name="Auftrag in einem Satz"
            rows={2}
            placeholder="z. B. Unterschiedliche Anzeigen für Eltern. Die Erklärung zur Bedienung muss erhalten bleiben."
            wert={adsAuftrag}
            setze={(neuer) => setRegieEntwurf({ adsAuftrag: neuer })}
          />
        </Feldzeile>
        <Feldzeile name="Skript" oben>
          <Textbereich
            name="Skript"
            rows={3}
            placeholder="Eine Zeile je Satz. Mit „Hook:“, „Mainpart:“ oder „CTA:“ davor gehört sie zu dieser Rolle."
            wert={adsSkript}
            setze={(neues) => setRegieEntwurf({ adsSkript: neues })}
          />
        </Feldzeile>
      </Klappe>
      <Klappe titel="Referenz-Anzeige" kurz={referenzPfad ? 'gewählt' : 'freiwillig'}>
        <div className={styles.knoepfe}>
          <Knopf disabled={misst} onClick={referenzWaehlen}>
            {misst ? 'Wird gemessen…' : referenzPfad ? 'Andere wählen' : 'Video wählen'}
          </Knopf>
          {referenzPfad && (
            <Knopf art="still" onClick={referenzEntfernen}>
              Entfernen
            </Knopf>
          )}
        </div>
        <Hinweis>
          {referenzSatz ||
            'Ein Video, an dessen Schnitt sich Velmi messen soll. Daraus wird nur gemessen — kein Bild und kein Ton daraus landet in deiner Anzeige.'}
        </Hinweis>
        {referenzProfil && (
          <Klappe titel="Was daran nicht messbar ist">
            {REFERENZ_GRENZEN.map((satz) => (
              <Hinweis key={satz}>{satz}</Hinweis>
            ))}
          </Klappe>
        )}
      </Klappe>
      <Klappe titel="Aus langem Material" kurz="freiwillig">
        <Langmaterial />
      </Klappe>
    </div>
  );
}
