import { useState } from 'react';
import { hatKf } from '../../../lib/keyframes/liste.ts';
import type { StickerStil } from '../../../lib/projekt/stile.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { linienlaenge, STICKER_STANDARD } from '../../../lib/sticker/standard.ts';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { GRAD, PROZENT } from '../../regler/formen.ts';
import { Raute } from '../../regler/Raute.tsx';
import { editorStore } from '../../store/store.ts';
import { LAGE, type Lagefeld, Lageregler } from '../video/Lageregler.tsx';

const GROESSE = { name: 'Größe', min: 0.03, max: 1.2, schritt: 0.01, form: PROZENT };
const STELLE = { min: 0, max: 1, schritt: 0.005, form: PROZENT };

const REGLER = [
  { feld: 'groesse', amClip: 'scale', ...GROESSE },
  { feld: 'x', amClip: 'posX', name: 'Waagerecht', ...STELLE },
  { feld: 'y', amClip: 'posY', name: 'Senkrecht', ...STELLE },
  { feld: 'drehung', amClip: 'rotation', name: 'Drehung', min: -180, max: 180, schritt: 1, form: GRAD },
  { feld: 'deckkraft', amClip: 'opacity', name: 'Deckkraft', min: 0, max: 1, schritt: 0.01, form: PROZENT },
] as const;

/** A line is as long as its own field says; its size does nothing. */
const LINIE = { feld: 'laenge', amClip: 'scale', ...GROESSE } as const;

/**
 * How a sticker lies in the frame. Its own values count as long as nothing moves it; keyframes, and what an older
 * project has set beside them, lie at the clip.
 */
export function Stickerlage({ clip, sticker }: { clip: Clip; sticker: StickerStil }) {
  // They stay until another clip comes: a drag over the neutral value must not lose its slider.
  const [amClip] = useState(() => new Set<Lagefeld>());
  const { patchClip, kfSetzen } = editorStore.getState();
  return REGLER.map((eine) => {
    const {
      feld,
      amClip: clipfeld,
      ...regler
    } = eine.feld === 'groesse' && linienlaenge(sticker) ? LINIE : eine;
    if (hatKf(clip, clipfeld) || clip[clipfeld] !== LAGE[clipfeld].standard) amClip.add(clipfeld);
    if (amClip.has(clipfeld)) return <Lageregler key={clipfeld} clip={clip} feld={clipfeld} />;
    return (
      <ReglerZeile
        key={clipfeld}
        {...regler}
        wert={sticker[feld] ?? 0}
        setze={(wert) => patchClip(clip.id, { sticker: { ...sticker, [feld]: wert } })}
        standard={STICKER_STANDARD[feld]}
        rand={
          <Raute
            bewegt={false}
            hier={false}
            tipp="Keyframes einschalten"
            onClick={() => kfSetzen(clip.id, clipfeld)}
          />
        }
      />
    );
  });
}
