/*
 * Brings together everything about the user's online access: its state, entering, testing and
 * deleting the key, and the settings for cost, permissions and address. `useKiZugang` supplies the
 * current state and the message, and the three actions run through its `tun`, each under a name
 * and each returning the message to show. The key itself passes from the input field to
 * `kiZugangSetzen` and isn't kept in this component; what is shown of it is the ending that comes
 * with the state.
 */
import { useId } from 'react';
import { type Dienstfehler, FEHLER, kiFehlerRat } from '../../../lib/ki/fehler.ts';
import { STANDARD_MODELL } from '../../../lib/ki/kosten.ts';
import type { KiFehlschlag } from '../../../lib/ki/typen.ts';
import { Kasten } from '../../../ui/Kasten.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { type KiZugang, kiVerbindungTesten, kiZugangLoeschen, kiZugangSetzen } from '../../ki/kizugang.ts';
import { Einleitung, Zeile, Zeilennotiz } from '../Zeile.tsx';
import { EigeneAdresse } from './EigeneAdresse.tsx';
import { Freigaben } from './Freigaben.tsx';
import { Kosten } from './Kosten.tsx';
import { Schluesselfeld } from './Schluesselfeld.tsx';
import { useKiZugang } from './useKiZugang.ts';
import styles from './Velmi.module.css';

/** The user's own access to an online language model: key, limits in money, and what may be sent. */
export function VelmiZugang() {
  const feld = useId();
  // `laeuft` is null when idle and otherwise the name of an action. Both hooks must stay above the
  // early return, because React needs the same hooks in the same order on each render.
  const { stand, meldung, laeuft, aendern, tun } = useKiZugang();
  if (!stand) return <Zeilennotiz>…</Zeilennotiz>;
  // Used for storing the key and for the test alike, so both work with the default model as long
  // as none is chosen.
  const modell = stand.modell || STANDARD_MODELL;

  // Reports to the key field whether the key was taken; the field empties itself only on true, so
  // a refused key can be corrected.
  async function eintragen(schluessel: string): Promise<boolean> {
    // The callback has to return the message for `tun`, so the outcome leaves it through this
    // variable. It turns true only after an ok reply.
    let genommen = false;
    await tun('eintragen', async () => {
      const antwort = await kiZugangSetzen(schluessel, { modell });
      if (!antwort.ok) return { art: 'fehler', text: antwort.fehler || 'Nicht gespeichert.' };
      genommen = true;
      // `ablage` picks the sentence: kept for this session only, or stored encrypted.
      return { art: 'info', text: EINGETRAGEN[antwort.ablage] };
    });
    return genommen;
  }

  // A good reply is quoted in the message, while a failure goes through `mitRat`, which may add
  // advice.
  const testen = () =>
    tun('testen', async () => {
      const antwort = await kiVerbindungTesten(modell);
      return antwort.ok
        ? { art: 'ok', text: `Verbindung steht. Antwort: „${antwort.antwort}"` }
        : { art: 'fehler', text: mitRat(antwort) };
    });

  // Deletes the stored access; a refusal shows the reason just as the reply gives it.
  const loeschen = () =>
    tun('loeschen', async () => {
      const antwort = await kiZugangLoeschen();
      return antwort.ok
        ? { art: 'info', text: 'Zugang gelöscht. Velmi-AI rechnet wieder nur örtlich.' }
        : { art: 'fehler', text: antwort.fehler };
    });

  // With a key in place, the row for testing and deleting takes the place of the input field.
  // Costs, permissions and address are shown in both cases, so they can be set before there is a
  // key.
  return (
    <>
      <Einleitung>
        Velmi-AI rechnet <strong>örtlich</strong> auf diesem Rechner. Wer hier einen eigenen Zugang einträgt,
        bekommt zusätzlich ein Sprachmodell aus dem Netz dazu — es ersetzt nichts, es kommt obendrauf. Ohne
        Eintrag fehlt keine Funktion.
      </Einleitung>
      <Zustand stand={stand} />
      {stand.verbunden ? (
        <Zeile
          name="Verbindung"
          hinweis="Der Test stellt eine echte, kleinstmögliche Anfrage und kostet entsprechend wenig."
        >
          <Knopf disabled={laeuft !== null} onClick={() => void testen()}>
            {laeuft === 'testen' ? 'Wird getestet…' : 'Verbindung testen'}
          </Knopf>
          <Knopf onClick={() => void loeschen()}>Zugang löschen</Knopf>
        </Zeile>
      ) : (
        <>
          <Zeile
            name="API-Zugang"
            hinweis="Kommt von deinem eigenen Konto beim Anbieter. Velmo liefert keinen mit."
            fuer={feld}
          >
            <Schluesselfeld id={feld} aus={laeuft !== null} eintragen={eintragen} />
          </Zeile>
          <Zeilennotiz>
            Der Zugang wird an den Hauptprozess übergeben und kommt von dort nicht zurück — auch nicht in
            dieses Fenster. Kennwörter oder Anmeldedaten eines Chatdienstes sind hier <strong>nicht</strong>{' '}
            gemeint und funktionieren auch nicht.
          </Zeilennotiz>
        </>
      )}
      {meldung && (
        <Kasten art={meldung.art} className={styles.kasten}>
          {meldung.text}
        </Kasten>
      )}
      <Kosten stand={stand} aendern={aendern} />
      <Freigaben freigabe={stand.freigabe} setze={(freigabe) => void aendern({ freigabe })} />
      <EigeneAdresse basis={stand.basis} setze={(basis) => void aendern({ basis })} />
      <Kasten titel="Was diese Absicherung nicht leistet" className={styles.kasten}>
        Die Verschlüsselung schützt die <strong>Datei</strong> auf der Platte. Gegen ein Programm, das unter
        deinem eigenen Benutzerkonto läuft, schützt sie nicht — das kann das Betriebssystem bitten, sie zu
        entschlüsseln, genau wie Velmo. Der Anbieter kann Eingaben und Antworten zur Missbrauchserkennung bis
        zu 30 Tage aufbewahren, auch wenn Velmo sie nicht vorhalten lässt; „es wird nichts gespeichert" wäre
        falsch. Und ein Zugang, der in die falschen Hände gerät, wird beim Anbieter gesperrt, nicht hier.
      </Kasten>
    </>
  );
}

/**
 * The keys are the values of `ablage` in a successful reply. The constant may stand below the
 * component because it is read only when a key has been entered, long after the module has loaded.
 */
const EINGETRAGEN = {
  nurSitzung:
    'Eingetragen — aber nur für diese Sitzung. Das Betriebssystem bietet hier keine Verschlüsselung an; auf die Platte geschrieben wird nichts.',
  verschluesselt:
    'Verschlüsselt gespeichert. Ob der Zugang gilt, weiß nur der Anbieter — dafür ist der Verbindungstest da.',
};

/** The sentence of a failure, and what to do about it where it doesn't say so itself. */
function mitRat({ art, text }: KiFehlschlag): string {
  // Comes first, so that an empty text never reaches the comparison below.
  if (!text) return 'Fehlgeschlagen';
  // Advice is added only if the text is exactly the standard sentence for this `art`; any other
  // text stands alone. An `art` without an entry in `FEHLER` gives undefined, which equals no
  // text, so nothing is added.
  return text === FEHLER[art as Dienstfehler] ? `${text} ${kiFehlerRat[art]}` : text;
}

/** Whether there is a key, and how it is kept. */
function Zustand({ stand: { verbunden, ablage, endung, verschluesselungMoeglich } }: { stand: KiZugang }) {
  // Means something only together with `verbunden`, which is why the title asks for that first.
  const nurSitzung = ablage === 'nurSitzung';
  const titel = !verbunden
    ? 'Kein Zugang eingetragen · Velmi-AI rechnet örtlich'
    : nurSitzung
      ? 'Zugang eingetragen — nur für diese Sitzung'
      : 'Zugang verschlüsselt gespeichert';
  // The ending and the way of storing appear only with a key. The warning about missing encryption
  // depends on the system alone, so it also shows before a key is entered, and can stand beside
  // the session note.
  return (
    <Kasten titel={titel} art={verbunden ? 'ok' : 'info'} className={styles.kasten}>
      {verbunden && (
        <p>
          Endet auf …{endung}
          {nurSitzung
            ? ' · Beim Schließen des Programms ist er weg. Auf die Platte wird nichts geschrieben.'
            : ' · Verschlüsselt mit einem Schlüssel des Betriebssystems.'}
        </p>
      )}
      {!verschluesselungMoeglich && (
        <p className={styles.warnung}>
          Dieses System bietet keine Schlüsselablage an (macOS: Schlüsselbund, Windows: DPAPI, Linux:
          libsecret). Ein Zugang gilt deshalb nur für die laufende Sitzung. Unverschlüsselt abgelegt wird er
          nicht.
        </p>
      )}
    </Kasten>
  );
}
