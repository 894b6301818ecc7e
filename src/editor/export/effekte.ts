import { vfxAktiv } from '../../lib/effekte/vfxkette.ts';
import { brauchtMaler } from '../../lib/export/malauftrag.ts';
import { effektwerk } from '../../zeichnen/clip/fertigstellen.ts';
import type { Vorbereitungsschritt } from './schritt.ts';

/** Effects are computed while the film is made (`filmMalen`); where they can't be, no film is begun without them. */
export const effektSchritt: Vorbereitungsschritt = {
  text: 'Effekte werden vorbereitet',
  fehler: 'Die Effekte ließen sich nicht rechnen',
  betrifft: (clip, { assets }) =>
    vfxAktiv(clip) && (clip.type !== 'media' || brauchtMaler(clip, assets[clip.assetId ?? ''])),
  tun: async () => {
    effektwerk();
    return {};
  },
};
