/*
 * Builds the panel for the full grade of one clip. `useFarbziel` supplies the clip and its grade;
 * `Bearbeitung` works out the selected step, bundles its values and its setter as a `Knotenblick`,
 * and hands that to the tool of the open tab. Tools write through `knotenSetzen`, while adding,
 * removing and switching steps goes through `farbeSchreiben`. Step 0 is the clip's own `grade`,
 * and step n is entry n - 1 of `gradeKnoten`. The selection lives in `FarbInspektor`, above the
 * part that comes and goes with the clip.
 */
import { Blend, BookmarkPlus } from 'lucide-react';
import { type ReactNode, useEffect, useState } from 'react';
import { mitWort } from '../../../lib/anzeige/zahlen.ts';
import { gradeAktiv } from '../../../lib/farbe/aktiv.ts';
import { hatFarbKf } from '../../../lib/farbe/farbkeyframes.ts';
import { gradeVoll, type VolleGradeWerte } from '../../../lib/farbe/gradewerte.ts';
import { gradeKette } from '../../../lib/farbe/kette.ts';
import {
  neuerKnoten,
  schrittAus,
  schrittEinsetzen,
  schrittEntfernen,
  schrittUmschalten,
  schrittwerte,
} from '../../../lib/farbe/schritte.ts';
import { GRADE_NEUTRAL } from '../../../lib/farbe/tabellen.ts';
import { referenzKandidaten, uebergangenText, wirkungPatches } from '../../../lib/farbe/uebertragen.ts';
import { gezeigterLook, lookGesetzt } from '../../../lib/looks/einfachlook.ts';
import { IconKnopf, Knopf } from '../../../ui/Knopf.tsx';
import { Leerzustand } from '../../../ui/Leerzustand.tsx';
import { PanelKopfzeile } from '../../../ui/Panel.tsx';
import { Reiter } from '../../../ui/Reiter.tsx';
import { tastengruppe } from '../../../ui/tabhalt.ts';
import { useTeilauswahl } from '../../ansicht/teilauswahl.ts';
import { eigenenFilterSpeichern } from '../../eigenfilter/eigenfilter.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { farbeSchreiben, knotenSetzen } from '../schreiben.ts';
import { type Farbblick, useFarbziel } from '../useFarbziel.ts';
import { ColorSlice } from './ColorSlice.tsx';
import styles from './FarbInspektor.module.css';
import { FarbKeyframeLeiste } from './FarbKeyframeLeiste.tsx';
import { Fensterregler } from './Fensterregler.tsx';
import { HdrZonen } from './HdrZonen.tsx';
import { type Hslart, HslKurven } from './HslKurven.tsx';
import { Knotenleiste } from './Knotenleiste.tsx';
import { Kurven, type Kurvenkanal } from './Kurven.tsx';
import { FARB_REITER, type Farbreiter, type Knotenblick, knotenNummer } from './knoten.ts';
import { Looks } from './Looks.tsx';
import { Mischer } from './Mischer.tsx';
import { ParallelZeile } from './ParallelZeile.tsx';
import { Primaer } from './Primaer.tsx';
import { Qualifier } from './Qualifier.tsx';
import { Schaerfe } from './Schaerfe.tsx';

/**
 * Built once outside the component, so the tabs get the same list on every render.
 */
const REITER = FARB_REITER.map(([id, name]) => ({ id, name }));

/** Everything that a grade can do, step by step. */
export function FarbInspektor() {
  const blick = useFarbziel();
  // Undefined both without a clip and when the clip's medium is not in the project; either way the
  // empty state shows. A medium whose name is an empty string still counts as found.
  const name = useEditor(({ project }) => project.assets[blick?.clip.assetId ?? '']?.name);
  // Called here because `Bearbeitung` unmounts as soon as there is no clip to grade, and state
  // held in there would be lost with it.
  const platz = useArbeitsplatz();

  // What only this panel can switch off must not stay when it goes.
  useEffect(
    () => () => {
      // The empty dependency list ties this cleanup to the unmounting of the panel, so a change of
      // clip leaves the mask and the before view alone.
      const { setFarbMaske, setFarbVorher } = editorStore.getState();
      setFarbMaske(null);
      setFarbVorher(false);
    },
    [],
  );

  return (
    <div className={styles.inspektor}>
      <PanelKopfzeile titel="Color Orbel">
        <Vorhernachher />
      </PanelKopfzeile>
      {blick && name !== undefined ? (
        <Bearbeitung blick={blick} name={name} platz={platz} />
      ) : (
        <Leerzustand
          icon={Blend}
          titel="Kein Clip unter dem Abspielkopf"
          text="Stell den Abspielkopf auf einen Videoclip oder klick einen an — dann erscheinen hier Knoten, Räder, Kurven, Qualifier und Looks."
        />
      )}
    </div>
  );
}

/**
 * Flips a flag in the store and leaves the grade itself untouched.
 */
function Vorhernachher() {
  const vorher = useEditor((stand) => stand.farbVorher);
  return (
    <Knopf
      art="still"
      groesse="klein"
      aktiv={vorher}
      tipp="Vorher/Nachher: Grading in der Vorschau kurz ausblenden (nur Vorschau)"
      onClick={() => editorStore.getState().setFarbVorher(!vorher)}
    >
      {vorher ? 'Vorher' : 'Nachher'}
    </Knopf>
  );
}

/** Where somebody works in this panel. It outlasts a gap in the film, and its end. */
function useArbeitsplatz() {
  // `nummer` means something only together with `clipId`. `vonHand` tells whether the step was
  // picked in the step bar.
  const [wahl, setWahl] = useState({ clipId: '', nummer: 0, vonHand: false });
  const [reiter, setReiter] = useState<Farbreiter>('primaer');
  // Channel and curve type are kept up here because a tab's content exists only while that tab is
  // open; inside it they would start over after each change of tab.
  const [kanal, setKanal] = useState<Kurvenkanal>('m');
  const [art, setArt] = useState<Hslart>('hueSat');
  return { wahl, setWahl, reiter, setReiter, kanal, setKanal, art, setArt };
}

interface BearbeitungProps {
  blick: Farbblick;
  name: string;
  platz: ReturnType<typeof useArbeitsplatz>;
}

function Bearbeitung({ blick, name, platz }: BearbeitungProps) {
  const { clip, stand } = blick;
  const mitKeyframes = hatFarbKf(clip);
  const { wahl, setWahl, reiter, setReiter, kanal, setKanal, art, setArt } = platz;
  // Also the number of the last step, since step 0 is not in this list.
  const letzter = stand.gradeKnoten.length;
  // A remembered number can be too high once steps have gone: 3 remembered with steps 0 to 2 left
  // gives 2. For a clip other than the remembered one it is step 0. The stored choice itself is
  // not changed by this.
  const nummer = wahl.clipId === clip.id ? Math.min(wahl.nummer, letzter) : 0;
  // Without a second argument the mark for a choice by hand stays as it was, so adding or deleting
  // a step does not alter it.
  const waehlen = (neue: number, vonHand = wahl.vonHand) =>
    setWahl({ clipId: clip.id, nummer: neue, vonHand });

  const gespeichert = schrittwerte(stand, nummer);
  // Everything a tool needs for the selected step. `werte` has its gaps filled, and `setze` takes
  // only the changed fields and is bound to the step number of this render.
  const knoten: Knotenblick = {
    clip,
    nummer,
    werte: gradeVoll(gespeichert),
    setze: (felder: Partial<VolleGradeWerte>) => knotenSetzen(clip.id, nummer, felder),
  };
  // Takes a number because the step bar can also switch a step that is not selected.
  const umschalten = (welcher: number) =>
    farbeSchreiben(clip.id, (c, zeit) => schrittUmschalten(c, zeit, welcher));

  function anhaengen() {
    farbeSchreiben(clip.id, (c, zeit) => schrittEinsetzen(c, zeit, neuerKnoten()));
    // `letzter` still holds the count from before the write: with two further steps it is 2, and
    // the new one is step 3. This counts on `schrittEinsetzen` putting the new step at the end.
    waehlen(letzter + 1);
    editorStore.getState().setStatus(`Serieller Knoten ${knotenNummer(letzter + 1)} angelegt.`);
  }

  function loeschen(welcher: number) {
    // Step 0 is the clip's `grade` field and no entry of the list, so it cannot be removed, only
    // emptied.
    if (welcher === 0) {
      editorStore.getState().setStatus('Der erste Knoten bleibt immer. „Knoten zurück" leert ihn.');
      return;
    }
    farbeSchreiben(clip.id, (c, zeit) => schrittEntfernen(c, zeit, welcher));
    // Selects the step before the deleted one: after step 3 it is 2, after step 1 it is 0. As step
    // 0 has returned above, the number cannot become negative.
    waehlen(welcher - 1);
  }

  // Deleting is handed over only when the step was picked by hand on this very clip; otherwise the
  // hook gets null. The second function takes back the mark for a choice by hand but keeps the
  // step selected, so the tools below stay on it.
  useTeilauswahl(wahl.vonHand && wahl.clipId === clip.id ? () => loeschen(nummer) : null, () =>
    waehlen(nummer, false),
  );

  // Functions instead of finished elements, so that only the open tab's tool is created. The
  // `Record` type demands an entry for every tab, so a new `Farbreiter` without one does not pass
  // the type check.
  const inhalt: Record<Farbreiter, () => ReactNode> = {
    primaer: () => <Primaer {...knoten} />,
    hdr: () => <HdrZonen {...knoten} />,
    kurven: () => <Kurven {...knoten} kanal={kanal} setzeKanal={setKanal} />,
    hsl: () => <HslKurven {...knoten} art={art} setzeArt={setArt} />,
    slice: () => <ColorSlice {...knoten} />,
    qualifier: () => <Qualifier {...knoten} />,
    fenster: () => <Fensterregler {...knoten} />,
    schaerfe: () => <Schaerfe {...knoten} />,
    mischer: () => <Mischer {...knoten} />,
    looks: () => <Looks {...knoten} />,
  };

  // Emptying a step writes a clone of `GRADE_NEUTRAL`, so the shared table never becomes part of
  // the project. The list for `ParallelZeile` starts with the clip's own grade, which makes its
  // index equal to the step number. The keyframe bar sits in the step row while there are no
  // keyframes and gets its own place below once there are.
  return (
    <>
      <Zielzeile blick={blick} name={name} zurueckgesetzt={() => waehlen(0)} />
      <Knotenleiste
        stand={stand}
        gewaehlt={nummer}
        waehlen={(neue) => waehlen(neue, true)}
        umschalten={umschalten}
        anhaengen={anhaengen}
        loeschen={loeschen}
      />
      <div className={styles.knotenzeile} {...tastengruppe('Knoten')}>
        <span>
          Knoten {knotenNummer(nummer)}
          {schrittAus(stand, nummer) && ' · aus'}
        </span>
        <Knopf art="still" groesse="klein" onClick={() => umschalten(nummer)}>
          {schrittAus(stand, nummer) ? 'Einschalten' : 'Ausschalten'}
        </Knopf>
        <Knopf art="still" groesse="klein" onClick={() => knoten.setze(structuredClone(GRADE_NEUTRAL))}>
          Knoten zurück
        </Knopf>
        {nummer > 0 && (
          <Knopf art="still" groesse="klein" onClick={() => loeschen(nummer)}>
            Löschen
          </Knopf>
        )}
        {!mitKeyframes && <FarbKeyframeLeiste {...blick} />}
      </div>
      {nummer > 0 && (
        <ParallelZeile
          alle={[stand.grade ?? {}, ...stand.gradeKnoten.map(({ werte }) => werte ?? {})]}
          nummer={nummer}
          werte={knoten.werte}
          setze={knoten.setze}
        />
      )}
      {mitKeyframes && <FarbKeyframeLeiste {...blick} />}
      <Reiter
        name="Farbwerkzeuge"
        art="dicht"
        className={styles.reiter}
        reiter={REITER}
        aktiv={reiter}
        setze={setReiter}
      >
        {inhalt[reiter]()}
      </Reiter>
    </>
  );
}

interface ZielzeileProps {
  blick: Farbblick;
  name: string;
  zurueckgesetzt: () => void;
}

/** The clip that is graded, and what can be done with its grade as a whole. */
function Zielzeile({ blick: { clip, stand }, name, zurueckgesetzt }: ZielzeileProps) {
  // Looks at the whole chain of steps, so the dot and the reset button do not depend on which step
  // is selected.
  const aktiv = gradeAktiv(gradeKette(stand));
  const { patchClip, patchClips, setStatus } = editorStore.getState();

  function zuruecksetzen() {
    // One patch clears the grade, the further steps and the colour keyframes together, so the clip
    // is never left with only part of them reset.
    patchClip(clip.id, { grade: structuredClone(GRADE_NEUTRAL), gradeKnoten: undefined, farbKf: undefined });
    // Moves the selection to step 0, the only one that is left after the reset.
    zurueckgesetzt();
    setStatus('Grading zurückgesetzt.');
  }

  function gradingAufAlle() {
    // Read again on the click, so the patches are based on the project as it is then and not as it
    // was at the last render.
    const { project } = editorStore.getState();
    // The fields of `stand` are laid over the clip, so what gets passed on is the grade that this
    // panel shows.
    const patches = wirkungPatches(project, { ...clip, ...stand }, 'sequenz', [], 'alles');
    // With nothing to change the store is left alone, but the status below still reports the
    // outcome.
    if (patches.length) patchClips(patches);
    // Candidates without a patch count as passed over: 5 candidates and 3 patches give 2. The text
    // about them may be empty, and `trim` then removes the space before it.
    const uebergangene = referenzKandidaten(project, clip).length - patches.length;
    setStatus(
      `Grading auf ${mitWort(patches.length, 'weiteren Clip', 'weitere Clips')} übertragen. ${uebergangenText(uebergangene)}`.trim(),
    );
  }

  // Saving and passing on also work without a grade if the clip has a look set, whereas resetting
  // needs an active grade because it clears nothing else.
  return (
    <div className={styles.ziel}>
      <span className={styles.punkt} data-aktiv={aktiv || undefined} />
      <span className={styles.name} data-tipp={name}>
        {name}
      </span>
      <Knopf art="still" groesse="klein" disabled={!aktiv} onClick={zuruecksetzen}>
        Zurücksetzen
      </Knopf>
      <IconKnopf
        icon={BookmarkPlus}
        groesse="klein"
        disabled={!aktiv && !lookGesetzt(gezeigterLook(clip))}
        aria-label="Als Filter speichern"
        tipp="Dieses Grading (alle Knoten) als eigenen Filter speichern – er liegt dann in jedem Projekt unter Filter → Eigene"
        onClick={() => eigenenFilterSpeichern(clip)}
      />
      <Knopf
        art="still"
        groesse="klein"
        disabled={!aktiv && !lookGesetzt(clip.farbe)}
        tipp="Dieses Grading (alle Knoten) auf alle Videoclips übertragen"
        onClick={gradingAufAlle}
      >
        Auf alle
      </Knopf>
    </div>
  );
}
