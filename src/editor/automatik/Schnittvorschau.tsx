/*
 * Sums up the findings for all clips in tiles, a strip and a sentence, and adds what happens on
 * the other tracks. The findings are given; only the effect on the tracks is computed from the
 * current project. Numbers are sums over the clips, whereas the choice and the note on noise come
 * from the first finding alone. Nothing is changed here: the cut itself is made elsewhere.
 */
import { useMemo } from 'react';
import { spurKuerzel } from '../../lib/zeitachse/masse.ts';
import { zurueckText } from '../../lib/zeitachse/nachruecken.ts';
import { nurBehalten } from '../../lib/zeitachse/nurbehalten.ts';
import { dauerSek } from '../../lib/zeitachse/zeittext.ts';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { useEditor } from '../store/useEditor.ts';
import styles from './Schnittvorschau.module.css';
import { behaltenesVon, type Schnittfund, type Schnittfunde, type Schnittsuche } from './schnittsuche.ts';

/**
 * Brings its own full stop, which is why the other branch of the sentence adds a bare one.
 */
const REGLERTIPP = ' — stell „Ab wann gilt es als Pause" weiter nach rechts.';

/** What the auto-cut would do to some clips, and to what lies beside them. */
export function Schnittvorschau({ funde, ungelesen }: Schnittsuche) {
  const alle = [...funde.values()];
  // Adds up one number over all findings, so that the tiles and the sentence count in the same
  // way.
  const summe = (zahl: (fund: Schnittfund) => number) =>
    alle.reduce((bisher, fund) => bisher + zahl(fund), 0);
  // Needs at least one finding; an empty map would throw here. The choice is read from the
  // finding, not from the dialog, and so belongs to the result that is shown.
  const { wahl, pausen } = alle[0]!;
  const [alt, neu] = [summe((fund) => fund.alt), summe((fund) => fund.neu)];
  // A finding without pause data counts as zero pauses.
  const [gefunden, fuell] = [
    summe((fund) => fund.pausen?.pausen.length ?? 0),
    summe((fund) => fund.fuell.length),
  ];
  // Scene changes alone split a clip without shortening it. The number of pieces is then replaced
  // by a dash, as it also is when the sum is zero.
  const kuerzt = wahl.pausen || wahl.fuellwoerter;
  // The second entry is both label and React key, so the words have to differ. The saving never
  // goes below zero: 10 s before and 10.02 s after would count as 0.
  const kacheln = [
    [(kuerzt && summe(({ stuecke }) => stuecke.length)) || '—', 'Stücke'],
    [gefunden, 'Pausen gefunden'],
    ...(wahl.fuellwoerter ? [[fuell, 'Füllwörter']] : []),
    [summe(({ szenen }) => szenen.length), 'Szenenwechsel'],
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
      <Streifen funde={alle} alt={alt} />
      <p className={styles.satz}>
        Aus {dauerSek(alt)} werden {dauerSek(neu)}.
        {wahl.fuellwoerter && fuell === 0 && ' Keine Füllwörter gefunden – ggf. Empfindlichkeit erhöhen.'}
        {wahl.pausen &&
          gefunden === 0 &&
          ` In diesem Clip wurde nichts als Pause erkannt${pausen?.grund ? '.' : REGLERTIPP}`}
      </p>
      {ungelesen.map((satz) => (
        <Hinweis key={satz} art="warnung">
          {satz}
        </Hinweis>
      ))}
      <Spurfolgen funde={funde} />
      {pausen && <Pausennotiz pausen={pausen} />}
    </>
  );
}

/** What the cut does to the other tracks. */
function Spurfolgen({ funde }: { funde: Schnittfunde }) {
  const projekt = useEditor(({ project }) => project);
  // The same pieces that are to be kept are tried on the project, to learn which tracks are cut
  // along, run on or stay. Memoised, so it is worked out again only for a new project or new
  // findings.
  const folgen = useMemo(() => nurBehalten(projekt, behaltenesVon(funde)), [projekt, funde]);
  // Rows without any track are filtered out, and with no row left the whole list is omitted.
  const zeilen = [
    ['Wird mitgeschnitten', folgen.mitgeschnitten.map(spurKuerzel).join(', ')],
    ['Läuft ungeschnitten weiter', folgen.weiterlaufend.map(spurKuerzel).join(', ')],
    ['Bleibt stehen, weil gesperrt', zurueckText(folgen.zurueck)],
  ].filter(([, spuren]) => spuren);
  if (!zeilen.length) return null;
  return (
    <dl className={styles.folgen}>
      {zeilen.map(([was, spuren]) => (
        <div key={was}>
          <dt className={styles.was}>{was}</dt>
          <dd className={styles.spuren}>{spuren}</dd>
        </div>
      ))}
    </dl>
  );
}

/** The clips from start to end, one after another: what stays, and where scenes change. */
function Streifen({ funde, alt }: { funde: readonly Schnittfund[]; alt: number }) {
  // The length of the clips already drawn. It grows during the map below, so the clips have to be
  // gone through in order, and it starts at zero on each render.
  let davor = 0;
  return (
    <div className={styles.streifen} data-tipp="Grün bleibt, dunkel fliegt raus">
      {funde.map(({ bereich, stuecke, szenen, alt: dauer }) => {
        // Held fast before the sum moves on, since the positions of this clip count from its own
        // start. It is also part of the keys, which keeps two clips apart that have pieces
        // starting at the same time.
        const ab = davor;
        davor += dauer;
        const anteil = dauer / alt / (bereich.bis - bereich.von);
        // Turns a time within bereich into a percentage of the strip. The length of a clip may
        // differ from that of its bereich, and anteil evens this out. With alt 20, ab 10, dauer 10
        // and a bereich from 5 to 10, anteil is 10 / 20 / 5 = 0.1, so time 7 lies at 100 × (0.5 +
        // 2 × 0.1) = 70 %.
        const stelle = (zeit: number) => 100 * (ab / alt + (zeit - bereich.von) * anteil);
        // Scene changes exactly on the edge of a clip get no mark, because the clip begins or ends
        // there anyway.
        return [
          ...stuecke.map(({ von, bis }) => (
            <span
              key={`${ab}|${von}`}
              className={styles.bleibt}
              style={{ left: `${stelle(von)}%`, width: `${stelle(bis) - stelle(von)}%` }}
            />
          )),
          ...szenen
            .filter((zeit) => zeit > bereich.von && zeit < bereich.bis)
            .map((zeit) => (
              <span key={`${ab}s${zeit}`} className={styles.szene} style={{ left: `${stelle(zeit)}%` }} />
            )),
        ];
      })}
    </div>
  );
}

/** By what the pauses were found, and how sure the cuts are. */
function Pausennotiz({ pausen }: { pausen: NonNullable<Schnittfund['pausen']> }) {
  // Whether wortquelle is set decides between the two explanations: cuts at word boundaries or by
  // loudness alone. A grund is added on a line of its own in either case.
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
          Füllwörter laufen — dann sind die Wortzeiten da und werden hier benutzt.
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
