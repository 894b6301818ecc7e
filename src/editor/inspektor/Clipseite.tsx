/*
 * Renders one page of clip settings by filtering a shared table of sections, first by page and
 * then by each section's own test on the clip and its medium. A section without such a test shows
 * for every clip on its pages. If the clip's track is locked, a warning with an unlock button
 * appears above the sections.
 */
import type { Clip } from '../../lib/projekt/typen.ts';
import { spurKuerzel } from '../../lib/zeitachse/masse.ts';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { CLIPABSCHNITTE, type Seitenname } from '../clipabschnitte.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './Inspektor.module.css';

/** All sections of a page that this clip has. What lies on a locked track can only be looked at. */
export function Clipseite({ seite, clip }: { seite: Seitenname; clip: Clip }) {
  const medium = useEditor(({ project }) => project.assets[clip.assetId ?? '']);
  // Holds the track only if it is both locked and the clip's own, so undefined means that editing
  // is allowed.
  const sperre = useEditor(({ project }) =>
    project.tracks.find(({ id, locked }) => locked && id === clip.trackId),
  );
  // The unlock button has to stay outside the inert element, or it couldn't be clicked either.
  return (
    <>
      {sperre && (
        <div className={styles.sperre}>
          <Hinweis art="warnung">Die Spur „{spurKuerzel(sperre)}" ist gesperrt.</Hinweis>
          <Knopf
            groesse="klein"
            onClick={() => editorStore.getState().patchTrack(sperre.id, { locked: false })}
          >
            Entsperren
          </Knopf>
        </div>
      )}
      <div className={styles.abschnitte} inert={sperre !== undefined}>
        {CLIPABSCHNITTE.map(
          ({ name, seiten, fuer, Inhalt }) =>
            seiten.includes(seite) && (fuer?.(clip, medium) ?? true) && <Inhalt key={name} clip={clip} />,
        )}
      </div>
    </>
  );
}
