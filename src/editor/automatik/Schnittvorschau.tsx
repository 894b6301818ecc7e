import { quellPosition } from '../../lib/tempo/zeiten.ts';
import { dauerSek } from '../../lib/zeitachse/zeittext.ts';
import styles from './Schnittvorschau.module.css';
import type { Schnittfund } from './schnittsuche.ts';

/** What the auto-cut would do to a clip. */
export function Schnittvorschau({ fund }: { fund: Schnittfund }) {
  const { wahl, bereich, stuecke, pausen, fuell, szenen, alt, neu } = fund;
  const kuerzt = wahl.pausen || wahl.fuellwoerter;
  const kacheln = [
    [(kuerzt && stuecke.length) || '—', 'Stücke'],
    [pausen?.pausen.length ?? 0, 'Pausen gefunden'],
    ...(wahl.fuellwoerter ? [[fuell.length, 'Füllwörter']] : []),
    [szenen.length, 'Szenenwechsel'],
    [dauerSek(Math.max(0, alt - neu)), 'gespart'],
  ] as const;
  return (
    <>
      <dl className={styles.kacheln}>
        {kacheln.map(([zahl, wort]) => (
          <div key={wort} data-wichtig={wort === 'gespart' || undefined}>
            <dt>{wort}</dt>
            <dd>{zahl}</dd>
          </div>
        ))}
      </dl>
      <Streifen {...{ bereich, stuecke, szenen }} />
      <p className={styles.satz}>
        Aus {dauerSek(alt)} werden {dauerSek(neu)}.
        {wahl.fuellwoerter &&
          fuell.length === 0 &&
          ' Keine Füllwörter gefunden – ggf. Empfindlichkeit erhöhen.'}
        {pausen?.pausen.length === 0 &&
          ' In diesem Clip wurde nichts als Pause erkannt — versuch die Schwelle weiter nach rechts.'}
      </p>
      {pausen && <Pausennotiz pausen={pausen} />}
    </>
  );
}

/** The clip from its start to its end: what stays, and where scenes change. */
function Streifen({ bereich, stuecke, szenen }: Pick<Schnittfund, 'bereich' | 'stuecke' | 'szenen'>) {
  const stelle = (zeit: number) => 100 * quellPosition({ in: bereich.von, out: bereich.bis, speed: 1 }, zeit);
  return (
    <div className={styles.streifen} data-tipp="Grün bleibt, dunkel fliegt raus">
      {stuecke.map(({ von, bis }) => (
        <span
          key={von}
          className={styles.bleibt}
          style={{ left: `${stelle(von)}%`, width: `${stelle(bis) - stelle(von)}%` }}
        />
      ))}
      {szenen
        .filter((zeit) => zeit > bereich.von && zeit < bereich.bis)
        .map((zeit) => (
          <span key={zeit} className={styles.szene} style={{ left: `${stelle(zeit)}%` }} />
        ))}
    </div>
  );
}

/** By what the pauses were found, and how sure the cuts are. */
function Pausennotiz({ pausen }: { pausen: NonNullable<Schnittfund['pausen']> }) {
  const { rauschen, spanne, wortquelle, grund } = pausen;
  return (
    <p className={styles.notiz}>
      Grundrauschen dieser Aufnahme: {rauschen.toFixed(1)} dB, Abstand zu den lauten Stellen{' '}
      {spanne.toFixed(1)} dB.{' '}
      {wortquelle ? (
        <>
          Die Schnitte liegen an <b>Wortgrenzen</b> (aus dem vorhandenen Transkript, {wortquelle}) — es wird
          in kein Wort hineingeschnitten.
        </>
      ) : (
        <>
          Für diesen Clip liegt <b>kein Transkript</b> vor. Geschnitten wird nur nach Lautstärke; ein leise
          ausklingendes Wort kann dabei angeschnitten werden. Wer das ausschließen will, lässt vorher
          Untertitel oder Füllwörter laufen — dann sind die Wortzeiten da und werden hier benutzt.
        </>
      )}
      {grund && (
        <>
          <br />
          {grund}
        </>
      )}
    </p>
  );
}
