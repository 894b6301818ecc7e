/*
 * Lets the user mark a stretch of the recording by its proposals or by the playhead, and draws
 * both on a band. The playhead counts in timeline time, while proposals and the marked range count
 * in recording time, so each way between them goes through the tempo of the clip. The range, the
 * ticks and the chosen view live in the shorts draft; the components keep no state of their own
 * and follow the draft. What is marked here is what the choice of excerpts takes when no proposal
 * is ticked.
 */
import { useRef } from 'react';
import { begrenzt } from '../../../lib/begrenzt.ts';
import { minSek } from '../../../lib/medien/text.ts';
import { quelleZuClipZeit, quellZeitBei } from '../../../lib/tempo/zeiten.ts';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Segmente } from '../../../ui/Segmente.tsx';
import { tastengruppe } from '../../../ui/tabhalt.ts';
import { useMitlauf } from '../../ansicht/useMitlauf.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { vorschlaegeVon } from '../auswertung.ts';
import { setShortsEntwurf, useShortsEntwurf } from '../entwurf.ts';
import { useGruppeLesen } from '../gruppelesen.ts';
import { bereichSetzen, markierterBereich, OHNE_BEREICH, type Studioquelle } from '../quelle.ts';
import { useStudioquelle } from '../useStudioquelle.ts';
import { offenerShort } from '../zeitachsen.ts';
import styles from './ShortsLeiste.module.css';

const ANSICHTEN = [
  { wert: 'quelle', text: 'Quelle', tipp: 'Das Original mit den Fenstern 1 und 2' },
  { wert: 'ergebnis', text: 'Ergebnis', tipp: 'So sieht der Short aus' },
] as const;
/**
 * Percent of the band's width. Ten seconds of an hour would be under 0.3 % and hardly to be seen
 * or hit.
 */
const SCHMALSTE = 0.6;

/** Under the picture: which of both views it shows, and the recording with its proposals and the marked range. */
export function ShortsLeiste() {
  // The hooks have to run in the same order on each render, so useGruppeLesen stands before the
  // early return and is given null where there is no recording.
  const quelle = useStudioquelle();
  const ansicht = useShortsEntwurf((entwurf) => entwurf.ansicht);
  const short = useEditor(offenerShort);
  useGruppeLesen(quelle);
  if (!quelle) return null;
  return (
    <div className={styles.leiste} {...tastengruppe('Ansicht und Auswahl')}>
      <Segmente
        name="Ansicht"
        werte={ANSICHTEN}
        wert={ansicht}
        setze={(neu) => setShortsEntwurf({ ansicht: neu })}
      />
      {/* What is marked is a short to come: an open one is trimmed on its timeline. */}
      {!short && (
        <>
          <Band quelle={quelle} />
          <Bereich quelle={quelle} />
        </>
      )}
    </div>
  );
}

/** Takes the playhead to a proposal and marks it. */
export function stelleZeigen(quelle: Studioquelle, { von, bis }: { von: number; bis: number }): void {
  // The place within the clip is added to the clip's start: at normal speed, with the clip at 10
  // and its in point at 20, a proposal at 50 puts the playhead at 40.
  const { ganze } = quelle;
  editorStore.getState().setPlayhead(ganze.start + quelleZuClipZeit(ganze, von));
  bereichSetzen(quelle, von, bis);
}

/** Below that nobody means a short: the other end was marked for another one. */
const KUERZESTER = 1;

/** Marks what the user wants. It goes before what a search has ticked. */
function selbstMarkieren(quelle: Studioquelle, ende: 'von' | 'bis'): void {
  // One end goes to the playhead, the other stays. Where nothing is marked yet, the edges of the
  // recording stand in for the range.
  const { ganze } = quelle;
  const jetzt = kopfInQuelle(quelle);
  const bisher = markierterBereich(quelle) ?? { von: ganze.in, bis: ganze.out };
  // If the end that stays would lie before the new one or less than a second from it, it jumps to
  // the edge of the recording. With 10–20 marked, a new start at 50 gives 50 to the end instead of
  // a reversed range.
  const [von, bis] =
    ende === 'von'
      ? [jetzt, bisher.bis - jetzt < KUERZESTER ? ganze.out : bisher.bis]
      : [jetzt - bisher.von < KUERZESTER ? ganze.in : bisher.von, jetzt];
  // After that jump the range is too short only if the playhead is within a second of the edge.
  // The former range then stays as it was.
  if (bis - von < KUERZESTER) {
    editorStore
      .getState()
      .setStatus('Ein Short dauert mindestens eine Sekunde. Setz den Abspielkopf weiter hinein.');
    return;
  }
  bereichSetzen(quelle, von, bis);
  // Ticked proposals win over a marked range when excerpts are chosen, so with ticks left standing
  // the new range would have no effect.
  setShortsEntwurf({ hlAuswahl: [] });
}

/**
 * A playhead before the clip counts as its first moment and one behind it as its last, so the
 * result lies within the recording.
 */
const kopfInQuelle = ({ ganze }: Studioquelle) =>
  begrenzt(
    quellZeitBei(ganze, Math.max(0, editorStore.getState().playhead - ganze.start)),
    ganze.in,
    ganze.out,
  );

function Band({ quelle }: { quelle: Studioquelle }) {
  const { ganze } = quelle;
  const highlights = useShortsEntwurf((entwurf) => entwurf.highlights);
  const hlAuswahl = useShortsEntwurf((entwurf) => entwurf.hlAuswahl);
  // The whole draft is subscribed to because markierterBereich reads the range from it; a narrower
  // selection could miss a change.
  const entwurf = useShortsEntwurf((stand) => stand);
  const bereich = markierterBereich(quelle, entwurf);
  const kopf = useRef<HTMLSpanElement>(null);
  // Share of the recording in percent, held between 0 and 100. The small minimum keeps a recording
  // without length from dividing by zero.
  const ort = (zeit: number) =>
    100 * begrenzt((zeit - ganze.in) / Math.max(0.001, ganze.out - ganze.in), 0, 1);
  // In a recording from 0 to 200, a proposal from 50 to 60 begins at 25 % and is 5 % wide.
  const strecke = ({ von, bis }: { von: number; bis: number }) => ({
    left: `${ort(von)}%`,
    width: `${Math.max(SCHMALSTE, ort(bis) - ort(von))}%`,
  });
  // Written straight to the element, so a moving playhead needs no new render of the band and its
  // proposals.
  useMitlauf(() => kopf.current?.style.setProperty('left', `${ort(kopfInQuelle(quelle))}%`));
  return (
    <div className={styles.band} data-tipp="Die ganze Aufnahme. Gold = vorgeschlagene auffällige Stellen.">
      {vorschlaegeVon(quelle, highlights).map((eines) => (
        <button
          key={eines.id}
          type="button"
          className={styles.stelle}
          data-an={hlAuswahl.includes(eines.id) || undefined}
          data-tipp={`${eines.grund ? `${eines.grund} · ` : ''}${Math.round(eines.bis - eines.von)} s`}
          aria-label={`Vorschlag bei ${minSek(eines.von)}`}
          style={strecke(eines)}
          onClick={() => stelleZeigen(quelle, eines)}
        />
      ))}
      {bereich && <span className={styles.bereich} style={strecke(bereich)} />}
      <span ref={kopf} className={styles.kopf} />
    </div>
  );
}

/**
 * The times and the length shown are those of the recording; a clip with another tempo gives a
 * short of another length.
 */
function Bereich({ quelle }: { quelle: Studioquelle }) {
  const entwurf = useShortsEntwurf((stand) => stand);
  const bereich = markierterBereich(quelle, entwurf);
  const { von, bis } = bereich ?? { von: quelle.ganze.in, bis: quelle.ganze.out };
  return (
    <div className={styles.regler} data-tipp="Nur dieser Ausschnitt wird zum Short">
      <Knopf groesse="klein" tipp="Hier beginnt der Short" onClick={() => selbstMarkieren(quelle, 'von')}>
        Anfang
      </Knopf>
      <span className={styles.werte}>
        {minSek(von)} – {minSek(bis)} · {Math.round(bis - von)} s
      </span>
      <Knopf groesse="klein" tipp="Hier endet der Short" onClick={() => selbstMarkieren(quelle, 'bis')}>
        Ende
      </Knopf>
      {bereich && (
        <Knopf
          art="still"
          groesse="klein"
          tipp="Wieder der ganze Clip"
          onClick={() => setShortsEntwurf(OHNE_BEREICH)}
        >
          Ganz
        </Knopf>
      )}
    </div>
  );
}
