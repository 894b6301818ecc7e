/*
 * Holds the controls for the window of one grading step: shape, inversion, centre, size, rotation
 * and soft edge, then tracking. Each control hands over just the fields it changes; these are
 * merged over the complete window and passed on through `setze`. The centre takes its own path,
 * because with a recorded course it depends on the playhead. While mounted, the panel also tells
 * the editor store which clip and step number the window belongs to.
 */
import { Circle, RectangleHorizontal } from 'lucide-react';
import { useEffect } from 'react';
import { clipZeit } from '../../../lib/farbe/farbziel.ts';
import {
  FENSTER_STANDARD,
  fensterPosition,
  fensterVoll,
  mitteSetzen,
  VERBUND_ARTEN,
} from '../../../lib/farbe/fenster.ts';
import { FENSTER_SEITE } from '../../../lib/farbe/fensterzug.ts';
import type { Farbfenster } from '../../../lib/projekt/farbtypen.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Chip } from '../../../ui/Chip.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import { GRAD } from '../../regler/formen.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { HUNDERTSTEL } from '../formen.ts';
import styles from './Fensterregler.module.css';
import { Korrekturabschnitt } from './Korrekturabschnitt.tsx';
import type { Knotenblick } from './knoten.ts';
import { Trackerregler } from './Trackerregler.tsx';

/**
 * A base for sliders over 0 to 1. In `REGLER` it is spread first, so whatever follows wins: the
 * soft edge ends up with a step of 0.01 instead of 0.005, and width and height take what
 * `FENSTER_SEITE` brings.
 */
const ANTEIL = { min: 0, max: 1, schritt: 0.005, form: HUNDERTSTEL };

/**
 * `as const` keeps each `feld` a literal, which lets the same name index both the window and
 * `FENSTER_STANDARD` with a checked type.
 */
const REGLER = [
  { ...ANTEIL, ...FENSTER_SEITE, feld: 'b', name: 'Breite' },
  { ...ANTEIL, ...FENSTER_SEITE, feld: 'h', name: 'Höhe' },
  { feld: 'drehung', name: 'Drehung', min: -180, max: 180, schritt: 1, form: GRAD },
  { ...ANTEIL, schritt: 0.01, feld: 'weich', name: 'Weiche Kante' },
] as const;

/** Shows the window on the picture for as long as its tab is open, and keeps its clip the one that is graded. */
function useFensteranzeige(clip: Clip, nummer: number): void {
  // Runs on mount and again when the clip id or the step number changes. The cleanup clears the
  // display before the next run sets it, and on unmount nothing is left showing. Later changes of
  // the selection don't trigger it.
  useEffect(() => {
    const { selectedClipIds, select, setFensterAnzeige } = editorStore.getState();
    // A selection of several clips is narrowed to this one as well; if the clip is already the
    // only one selected, the store is left alone.
    if (selectedClipIds.length !== 1 || selectedClipIds[0] !== clip.id) select([clip.id]);
    setFensterAnzeige({ clipId: clip.id, index: nummer });
    return () => setFensterAnzeige(null);
  }, [clip.id, nummer]);
}

/** Limits a step to a part of the picture, which may follow what it shows. */
export function Fensterregler({ clip, nummer, werte, setze }: Knotenblick) {
  useFensteranzeige(clip, nummer);
  // From here on each field can be read directly, `verlauf` included, even if the step stores only
  // part of a window.
  const fenster = fensterVoll(werte.fenster);
  // The new fields win over the old ones: `{ an: false }` switches the window off and keeps its
  // shape, size and course for the next time.
  const schreiben = (felder: Farbfenster) => setze({ fenster: { ...fenster, ...felder } });
  // A tracked window is somewhere else at every moment: the sliders show and move it at the playhead.
  const zeit = useEditor(({ playhead }) => (fenster.verlauf.length ? clipZeit(clip, playhead) : 0));
  const { x, y } = fensterPosition(fenster, zeit);
  // Reads the playhead when the slider moves, not the `zeit` of the render, which is 0 for an
  // untracked window. Moving the centre also switches the window on. The two resets don't come
  // through here: they write 0.5 to their own axis and empty the course, leaving the stored value
  // of the other axis as it is.
  const mitte = (neu: { x?: number; y?: number }) =>
    schreiben({ ...mitteSetzen(fenster, clipZeit(clip, editorStore.getState().playhead), neu), an: true });
  // For both axes the middle of the picture, 0.5, is the default as well as the zero point of the
  // slider.
  const regler = { ...ANTEIL, standard: 0.5, nullpunkt: 0.5 };
  return (
    <>
      <Korrekturabschnitt
        titel="Fenster"
        knoepfe={
          <Schalter an={fenster.an} setze={(an) => schreiben({ an })}>
            aktiv
          </Schalter>
        }
      >
        <div className={styles.knoepfe}>
          <Knopf
            icon={Circle}
            aktiv={fenster.form === 'kreis'}
            onClick={() => schreiben({ form: 'kreis', an: true })}
          >
            Kreis
          </Knopf>
          <Knopf
            icon={RectangleHorizontal}
            aktiv={fenster.form === 'rechteck'}
            onClick={() => schreiben({ form: 'rechteck', an: true })}
          >
            Rechteck
          </Knopf>
          <Knopf aktiv={fenster.invert} onClick={() => schreiben({ invert: !fenster.invert, an: true })}>
            Umkehren
          </Knopf>
        </div>
        <ReglerZeile
          {...regler}
          name="Mitte X"
          wert={x}
          setze={(neu) => mitte({ x: neu })}
          zuruecksetzen={() => schreiben({ x: 0.5, verlauf: [] })}
        />
        <ReglerZeile
          {...regler}
          name="Mitte Y"
          wert={y}
          setze={(neu) => mitte({ y: neu })}
          zuruecksetzen={() => schreiben({ y: 0.5, verlauf: [] })}
        />
        {REGLER.map(({ feld, ...zeile }) => (
          <ReglerZeile
            key={feld}
            {...zeile}
            wert={fenster[feld]}
            standard={FENSTER_STANDARD[feld]}
            setze={(wert) => schreiben({ [feld]: wert, an: true })}
            zuruecksetzen={() => schreiben({ [feld]: FENSTER_STANDARD[feld] })}
          />
        ))}
      </Korrekturabschnitt>
      {fenster.an && werte.qualifier.an && (
        <Verbund verbund={werte.maskeVerbund} setze={(maskeVerbund) => setze({ maskeVerbund })} />
      )}
      <Trackerregler clip={clip} nummer={nummer} fenster={fenster} setze={schreiben} />
    </>
  );
}

/**
 * Chooses how window and colour selection combine, so it is rendered only while both are switched
 * on. The chosen id goes to `maskeVerbund` of the step, not into the window.
 */
function Verbund({ verbund, setze }: { verbund: string; setze: (verbund: string) => void }) {
  // An unknown id falls back to the first kind, so there is a chip to mark and a help text to
  // show. The stored value stays untouched until a chip is clicked.
  const art = VERBUND_ARTEN.find(({ id }) => id === verbund) ?? VERBUND_ARTEN[0];
  return (
    <Korrekturabschnitt titel="Fenster und Farbauswahl">
      <div className={styles.knoepfe}>
        {VERBUND_ARTEN.map(({ id, name, hilfe }) => (
          <Chip key={id} aktiv={id === art.id} tipp={hilfe} onClick={() => setze(id)}>
            {name}
          </Chip>
        ))}
      </div>
      <Hinweis>
        {art.hilfe} Beide lassen sich außerdem einzeln umkehren — das Fenster oben, die Farbauswahl in ihrem
        eigenen Reiter.
      </Hinweis>
    </Korrekturabschnitt>
  );
}
