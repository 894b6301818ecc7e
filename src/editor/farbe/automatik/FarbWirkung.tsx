/*
 * Transfers the colour of the graded clip to other clips. `FarbWirkung` merges the clip with the
 * grade state from `useFarbziel`, and `Wirkung` uses the result as the source. Range and extent
 * are local choices, from which each render works out the reached clips and the button's wording.
 * A click computes the patches afresh from the current store and applies them in a single
 * `patchClips` call.
 */
import { useState } from 'react';
import { mitWort } from '../../../lib/anzeige/zahlen.ts';
import {
  medienname,
  nimmtFarbe,
  uebergangenText,
  WIRKUNGSBEREICHE,
  WIRKUNGSUMFANG,
  type Wirkungsbereich,
  type Wirkungsumfang,
  wirkungPatches,
  wirkungsbereichClips,
  wirkungText,
} from '../../../lib/farbe/uebertragen.ts';
import { lookGesetzt } from '../../../lib/looks/einfachlook.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Auswahl } from '../../../ui/Auswahl.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { useFarbziel } from '../useFarbziel.ts';
import styles from './FarbWerkzeuge.module.css';

/**
 * The type parameter keeps the ids as their union, so a chosen value fits the state setter without
 * a cast.
 */
const alsWerte = <T extends string>(zeilen: readonly { id: T; name: string }[]) =>
  zeilen.map(({ id, name }) => ({ wert: id, text: name }));

const clips = (anzahl: number) => mitWort(anzahl, 'Clip', 'Clips');

/** Gives the grade that the clip shows to others. */
export function FarbWirkung() {
  const blick = useFarbziel();
  // `stand` is spread last, so its fields replace those of the same name in the clip. What gets
  // transferred is thus the grade in `stand`. Without a target nothing is rendered.
  return blick && <Wirkung clip={{ ...blick.clip, ...blick.stand }} />;
}

function Wirkung({ clip }: { clip: Clip }) {
  const projekt = useEditor(({ project }) => project);
  const gewaehlte = useEditor((stand) => stand.selectedClipIds);
  // In this starting range the controls for transferring stay hidden; they appear with any other
  // choice.
  const [bereich, setBereich] = useState<Wirkungsbereich>('clip');
  const [umfang, setUmfang] = useState<Wirkungsumfang>('alles');
  const [offen, setOffen] = useState(false);

  const erreichte = wirkungsbereichClips(projekt, clip, bereich, gewaehlte);
  // The source itself is never a target, and neither is a clip that `nimmtFarbe` rejects.
  const ziele = erreichte.filter((einer) => einer.id !== clip.id && nimmtFarbe(projekt, einer));
  // The 1 stands for the source, so this counts on it being among the reached clips. With 5
  // reached and 3 targets, 5 - 1 - 3 leaves 1 passed over.
  const uebergangene = erreichte.length - 1 - ziele.length;
  const nurSchritte = umfang === 'knoten';
  // When only steps are to be transferred, only nodes count. A clip with just a base grade or a
  // look is then treated as uncorrected, and the button stays disabled.
  const korrigiert = Boolean(
    clip.gradeKnoten?.length || (!nurSchritte && (clip.grade || lookGesetzt(clip.farbe))),
  );

  function uebertragen() {
    // Reads the store at the moment of the click, so project and selection are the current ones
    // and not those of the last render.
    const { project, selectedClipIds, patchClips, setStatus } = editorStore.getState();
    const patches = wirkungPatches(project, clip, bereich, selectedClipIds, umfang);
    // Without patches it stops here: the project stays untouched and an open list stays open.
    if (!patches.length) return setStatus('Außer diesem Clip ist keiner betroffen.');
    patchClips(patches);
    setOffen(false);
    setStatus(
      `Farbkorrektur auf ${clips(patches.length)} übertragen. Strg+Z nimmt das in einem Schritt zurück.`,
    );
  }

  // Missing targets are reported before a missing correction. In both cases the button is disabled
  // and this text gives the reason.
  const wort = !ziele.length
    ? 'Kein weiterer Clip betroffen'
    : korrigiert
      ? `Auf ${clips(ziele.length)} übertragen`
      : `Dieser Clip hat keine ${nurSchritte ? 'Korrekturschritte' : 'Farbkorrektur'}`;

  // The `!` behind `find` relies on each possible range having its row in `WIRKUNGSBEREICHE`; the
  // same holds below for `WIRKUNGSUMFANG`.
  return (
    <Klappe titel="Wirkungsbereich" kurz={WIRKUNGSBEREICHE.find(({ id }) => id === bereich)!.name}>
      <Auswahl
        name="Wirkungsbereich"
        className={styles.ganz}
        werte={alsWerte(WIRKUNGSBEREICHE)}
        wert={bereich}
        setze={setBereich}
      />
      <Hinweis>{WIRKUNGSBEREICHE.find(({ id }) => id === bereich)!.hilfe}</Hinweis>
      {bereich !== 'clip' && (
        <>
          <Auswahl
            name="Was übertragen"
            className={styles.ganz}
            werte={alsWerte(WIRKUNGSUMFANG)}
            wert={umfang}
            setze={setUmfang}
          />
          <Hinweis>{WIRKUNGSUMFANG.find(({ id }) => id === umfang)!.hilfe}</Hinweis>
          <p className={styles.erreicht}>
            <b>{wirkungText(erreichte, projekt)}</b>
            <Knopf art="still" groesse="klein" onClick={() => setOffen(!offen)}>
              {offen ? 'Liste zuklappen' : 'Alle anzeigen'}
            </Knopf>
          </p>
          {offen && (
            <ul className={styles.liste}>
              {erreichte.map((einer) => (
                <li key={einer.id} data-quelle={einer.id === clip.id || undefined}>
                  <span>{medienname(projekt, einer)}</span> {einer.start.toFixed(1)} s
                  {einer.id === clip.id && ' · Quelle'}
                </li>
              ))}
            </ul>
          )}
          {uebergangene > 0 && <Hinweis>{uebergangenText(uebergangene)}</Hinweis>}
          <Knopf className={styles.ganz} disabled={!ziele.length || !korrigiert} onClick={uebertragen}>
            {wort}
          </Knopf>
          <Hinweis>
            Übertragen wird nur die Farbe. Zuschnitt, Tempo, Lautstärke und Position der Zielclips bleiben,
            wie sie sind. Ein Strg+Z nimmt die ganze Übertragung zurück.
          </Hinweis>
        </>
      )}
    </Klappe>
  );
}
