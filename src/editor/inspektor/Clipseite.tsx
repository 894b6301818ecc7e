import type { Clip } from '../../lib/projekt/typen.ts';
import { CLIPABSCHNITTE, type Seitenname } from '../clipabschnitte.ts';
import { useEditor } from '../store/useEditor.ts';

/** All sections of a page that this clip has. */
export function Clipseite({ seite, clip }: { seite: Seitenname; clip: Clip }) {
  const medium = useEditor(({ project }) => project.assets[clip.assetId ?? '']);
  return CLIPABSCHNITTE.map(
    ({ name, seiten, fuer, Inhalt }) =>
      seiten.includes(seite) && (fuer?.(clip, medium) ?? true) && <Inhalt key={name} clip={clip} />,
  );
}
