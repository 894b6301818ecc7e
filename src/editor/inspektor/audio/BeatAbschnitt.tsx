/*
 * Starts the beat search for a clip's medium and shows what it found. The results, beats and
 * tempo, are stored on the medium and not on the clip, so clips that share a medium share them
 * too. Progress and errors come from a separate store that serves all media, which is why the
 * section has to check whether the current run is its own.
 */
import { useStore } from 'zustand';
import { mitWort } from '../../../lib/anzeige/zahlen.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { clipBeats } from '../../../lib/zeitachse/einrasten.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { beatsAlsMarker, beatsSetzen, beatsuche } from '../../medien/beats.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import styles from '../Inspektor.module.css';

/** Finds the beat of a clip's music, on which cuts and clips can snap. */
export function BeatAbschnitt({ clip }: { clip: Clip }) {
  const medium = useEditor(({ project }) => project.assets[clip.assetId ?? '']);
  const { phase, fehler, lauf } = useStore(beatsuche);
  // This return must stay below the hooks, since React needs them to run in the same order on
  // every render.
  if (!medium) return null;
  const { id, bpm } = medium;
  // An empty list means that nothing was found.
  const beats = medium.beats?.length ? medium.beats : null;
  const laeuft = phase === 'laeuft';
  // A run for another medium still disables the button, but its label and its error message aren't
  // shown here.
  const eigene = lauf?.stelle === id;
  // Counts just the beats that fall within this clip. At 0 the marker button is disabled, even if
  // the medium has beats elsewhere.
  const imClip = clipBeats(clip, beats ?? []).length;
  // Serves the first search and the repeated one, which differ only in their wording.
  const erkennen = (wort: string) => (
    <Knopf
      groesse="klein"
      disabled={laeuft}
      tipp={laeuft && !eigene ? 'Es wird schon eine andere Datei analysiert.' : undefined}
      onClick={() => void beatsSetzen(medium)}
    >
      {laeuft && eigene ? 'Wird analysiert…' : wort}
    </Knopf>
  );

  return (
    <Klappe
      titel="Beat-Erkennung"
      kurz={bpm ? `${bpm} BPM` : undefined}
      knoepfe={bpm ? <span className={styles.befund}>{bpm} BPM</span> : undefined}
    >
      <Hinweis>
        {beats
          ? `${mitWort(imClip, 'Beat', 'Beats')} in diesem Clip. Mit eingeschaltetem Magneten rasten Schnitte und Clips auf dem Takt ein.`
          : 'Findet den Takt der Musik und setzt Beat-Punkte auf den Clip — zum Schneiden im Rhythmus.'}
      </Hinweis>
      <div className={styles.knoepfe}>
        {beats ? (
          <>
            <Knopf groesse="klein" disabled={!imClip} onClick={() => beatsAlsMarker(clip, beats)}>
              Als Marker setzen
            </Knopf>
            {erkennen('Neu erkennen')}
            <Knopf
              groesse="klein"
              onClick={() => editorStore.getState().updateAsset(id, { beats: undefined, bpm: undefined })}
            >
              Entfernen
            </Knopf>
          </>
        ) : (
          erkennen('Beats erkennen')
        )}
      </div>
      {eigene && fehler && <Hinweis art="warnung">{fehler}</Hinweis>}
    </Klappe>
  );
}
