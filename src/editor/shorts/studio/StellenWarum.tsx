/*
 * Explains on demand why an excerpt was chosen, and leads to the places in the recording that the
 * reasons refer to. The excerpt is matched by its times against the places in the run's analysis;
 * without a match or a rating nothing is drawn. Times in the rating are times of the source file,
 * so a jump converts them to the timeline through the clip the run used. That clip may have been
 * deleted since, which is why its presence is watched while drawing and checked again on the
 * click.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import { ZWECK_NAMEN } from '../../../lib/aussagen/zweck.ts';
import { minSek } from '../../../lib/medien/text.ts';
import type { ShortsAuftrag } from '../../../lib/shorts/typen.ts';
import { quelleZuClipZeit } from '../../../lib/tempo/zeiten.ts';
import { zeitachseMit } from '../../../lib/zeitachse/sequenzen.ts';
import { Knopf } from '../../../ui/Knopf.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import styles from './Studio.module.css';

/**
 * Both ends must lie closer than this to count as the same place: a start that is off by 0.2 still
 * matches, one that is off by 0.3 does not, however well the end fits.
 */
const GLEICH = 0.26;

interface WarumProps {
  auftrag: ShortsAuftrag;
  von: number;
  bis: number;
}

/** Shows the place in the cut of its source at which something is said. */
function springen({ quelleSeqId, clipId }: ShortsAuftrag, zeit: number): void {
  // The clip is found by the ids that the run has kept, not by the current selection. The timeline
  // is shown first, because the playhead position and the selection are meant for it.
  const { project, inSchnittZeigen, setPlayhead, select } = editorStore.getState();
  const clip = zeitachseMit(project, quelleSeqId || undefined)?.clips.find(({ id }) => id === clipId);
  if (!clip) return;
  inSchnittZeigen(quelleSeqId || undefined);
  // `zeit` counts in the source file. It is converted to a time within the clip, and the clip's
  // start turns that into a position on the timeline.
  setPlayhead(clip.start + quelleZuClipZeit(clip, zeit));
  select([clip.id]);
}

/** Why an excerpt was chosen, on demand. */
export function StellenWarum({ auftrag, von, bis }: WarumProps) {
  const [offen, setOffen] = useState(false);
  // Reduced to a Boolean, the result stays equal through edits that leave the clip in place.
  const da = useEditor(({ project }) =>
    Boolean(
      zeitachseMit(project, auftrag.quelleSeqId || undefined)?.clips.some(({ id }) => id === auftrag.clipId),
    ),
  );
  // Compared with a tolerance rather than for equality, since the times of the short and of the
  // analysed place may differ slightly. The first match wins.
  const stelle = auftrag.analyse.stellen.find(
    (eine) => Math.abs(eine.von - von) < GLEICH && Math.abs(eine.bis - bis) < GLEICH,
  );
  if (!stelle?.bewertung) return null;
  const { aussage, eigenstaendig, auftragsbezug, risiko, grund } = stelle.bewertung;
  // Without the clip the time is still named, but as plain text with a note. The risks ask for
  // `da` themselves, so this note appears with the statement only and is not repeated for each
  // risk.
  const sprung = (zeit: number) =>
    da ? (
      <Knopf
        art="still"
        groesse="klein"
        tipp="An diese Stelle in der Quelle springen"
        onClick={() => springen(auftrag, zeit)}
      >
        bei {minSek(zeit)}
      </Knopf>
    ) : (
      <i>bei {minSek(zeit)} — Quellclip nicht mehr im Projekt</i>
    );
  return (
    <div className={styles.warum}>
      <Knopf art="still" groesse="klein" aria-expanded={offen} onClick={() => setOffen(!offen)}>
        {offen ? 'Bewertung zuklappen' : 'Warum diese Stelle?'}
      </Knopf>
      {offen && (
        <dl>
          <Zeile name="Aussage">
            {aussage ? (
              <>
                „{aussage.text}" {sprung(aussage.von)}
              </>
            ) : (
              'Kein tragender Satz erkennbar.'
            )}
          </Zeile>
          <Zeile name="Eigenständigkeit">
            {eigenstaendig.punkte} von 100 · Sprachmodell: {eigenstaendig.modell}
            {eigenstaendig.maengel.map((mangel) => (
              <p key={mangel}>{mangel}</p>
            ))}
          </Zeile>
          <Zeile name="Auftragsbezug">{auftragsbezug.text}</Zeile>
          <Zeile name="Risiko">
            {risiko.length
              ? risiko.map((eines) => (
                  <p key={eines.text}>
                    {eines.text} {'von' in eines && da && sprung(eines.von)}
                  </p>
                ))
              : 'Nichts gefunden, was die Aussage verkürzt.'}
          </Zeile>
          <Zeile name="Zweck">
            {stelle.zweck === 'sonst'
              ? 'Unbestimmt. Es gibt keine Wendung, die den Zweck eindeutig macht — geraten wird hier nichts.'
              : `${ZWECK_NAMEN[stelle.zweck]} — die Varianten werden nach Zweck gewählt, nicht nach Minute.`}
          </Zeile>
          <Zeile name="Auswahlgrund">{grund}</Zeile>
        </dl>
      )}
      {offen && (
        <p className={styles.fussnote}>
          „Geeignet" ist ein Auswahlurteil, keine Aussage darüber, wie ein Short ankommt. Eigenständigkeit,
          Risiko und Auftragsbezug sind gerechnet; das Sprachmodell antwortet mit einem Wort und entscheidet
          nichts allein.
        </p>
      )}
    </div>
  );
}

/**
 * A fragment, so that `dt` and `dd` remain direct children of the `dl`, without a wrapper between.
 */
const Zeile = ({ name, children }: { name: string; children: ReactNode }) => (
  <>
    <dt>{name}</dt>
    <dd>{children}</dd>
  </>
);
