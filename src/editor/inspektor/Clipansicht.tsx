/*
 * Draws the inspector for a single clip: a header with colour, title, start and length, and below
 * it the settings. Media clips go through a tabbed view that picks the page, while text and
 * sticker clips have one page and get it directly. The medium's name and the frame rate are read
 * from the store, so the header follows changes to either.
 */
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { zeitcodeText } from '../../lib/zeitachse/zeitcode.ts';
import { useEditor } from '../store/useEditor.ts';
import { ClipInspektor } from './ClipInspektor.tsx';
import { Clipseite } from './Clipseite.tsx';
import styles from './Inspektor.module.css';
import { Kopf } from './Kopf.tsx';
import type { Reitervorgabe } from './reiter.ts';

/** The colours in which the timeline shows the kinds of clips. */
const FARBE = {
  text: 'var(--clip-titel)',
  sticker: 'var(--clip-sticker)',
  media: 'var(--clip-bild-welle)',
} as const;

function titel(clip: Clip, mediumname: string | undefined): string {
  if (clip.type === 'sticker') return 'Aufkleber';
  if (clip.type === 'text') return clip.istUntertitel ? 'Untertitel' : 'Text';
  // Uses || and not ??, so that a medium with an empty name also falls back to "Clip".
  return mediumname || 'Clip';
}

/** Everything about one clip. */
export function Clipansicht({ clip, vorgabe }: { clip: Clip; vorgabe?: Reitervorgabe | undefined }) {
  const name = useEditor(({ project }) => project.assets[clip.assetId ?? '']?.name);
  const fps = useEditor(({ project }) => project.settings.fps);
  // For text and stickers the clip's type doubles as the name of the page.
  return (
    <>
      <Kopf
        farbe={clip.istUntertitel ? 'var(--clip-untertitel)' : FARBE[clip.type]}
        titel={titel(clip, name)}
        zusatz={`${zeitcodeText(clip.start, fps)} · ${clipDauer(clip).toFixed(2)} s`}
      />
      {clip.type === 'media' ? (
        <ClipInspektor clip={clip} vorgabe={vorgabe} />
      ) : (
        <div className={styles.inhalt}>
          <Clipseite seite={clip.type} clip={clip} />
        </div>
      )}
    </>
  );
}
