import { neuesProjekt } from '../projekt/neu.ts';
import type { Medium, Projekt, Sequenz } from '../projekt/typen.ts';
import { sequenzSichern } from '../zeitachse/sequenzen.ts';

/** The media that a timeline needs; a stabilised recording brings the one that it was made from. */
function gebrauchteMedien({ assets }: Projekt, { clips, transitions }: Sequenz): Record<string, Medium> {
  const ids = new Set([
    ...clips.flatMap((clip) => [clip.assetId, clip.stabilOriginal]),
    ...transitions.map(({ assetId }) => assetId),
  ]);
  return Object.fromEntries(
    Object.entries(assets)
      .filter(([id]) => ids.has(id))
      .map(([id, medium]) => [id, { ...medium, folderId: null }]),
  );
}

/** A timeline as a project of its own, with the media that it needs. */
export function alsProjekt(projekt: Projekt, sequenz: Sequenz): Projekt {
  const { name, settings, tracks, clips, transitions, markers } = sequenz;
  const inhalt = { settings, tracks, clips, transitions, markers };
  return sequenzSichern({
    ...neuesProjekt(name || 'Short'),
    ...inhalt,
    assets: gebrauchteMedien(projekt, sequenz),
  });
}
