/*
 * Checks how a picture is sized and placed in a frame, first with random sizes, then with fixed
 * clips. The property test works the result of `lageFuer` back into shares of the frame and
 * measures there, so it doesn't depend on how the placement was computed. The fixed cases tell
 * when `hochformatLage` gives a new placement and when null.
 */
import fc from 'fast-check';
import { describe, expect, it, test } from 'vitest';
import { zufallszahl } from '../../../tests/zufallszahl.ts';
import { neuerClip } from '../clip/bauen.ts';
import { hochformatLage } from '../clip/hochformat.ts';
import { lageFuer } from './lage.ts';

const laenge = fc.integer({ min: 1, max: 8000 });
const anteil = zufallszahl(0, 1);

test('a filling picture covers the frame, and the subject comes as near to its middle as that allows', () => {
  fc.assert(
    fc.property(laenge, laenge, laenge, laenge, anteil, anteil, (b, h, B, H, x, y) => {
      const { scale, posX, posY } = lageFuer(b, h, B, H, true, { x, y });
      // Scale 1 means fitted whole, so the fit factor has to be multiplied in: 1920×1080 in a
      // 1080×1920 frame gives 0.5625 · 3.16, about 1.78, and so 3.16 frame widths by one frame
      // height.
      const passend = Math.min(B / b, H / h) * scale;
      for (const [groesse, ort, punkt] of [
        [(b * passend) / B, posX, x],
        [(h * passend) / H, posY, y],
      ] as const) {
        const ueberstand = (groesse - 1) / 2 - Math.abs(ort);
        expect(ueberstand).toBeGreaterThan(-1e-9);
        const motiv = ort + (punkt - 0.5) * groesse;
        // Without overhang the picture has stopped at its edge, and the subject may stay off the
        // middle.
        if (ueberstand > 1e-9) expect(motiv).toBeCloseTo(0, 6);
      }
    }),
  );
});

describe('a file that turned out to be upright', () => {
  const clip = (scale: number) =>
    neuerClip({ type: 'media', assetId: 'a', trackId: 'v', start: 0, out: 1, label: '', color: '', scale });
  const hochkant = { width: 1080, height: 1920 };

  it('shows whole again where its clip filled the frame, without the keyframes of that', () => {
    const punkt = [{ t: 0, v: 1 }];
    // 3.16 is (16/9)² rounded, the scale at which `lageFuer` fills this upright frame with a
    // 1920×1080 picture. A scale of 2 gives null.
    const falsch = { ...clip(3.16), id: 'falsch', posX: 0.2, kf: { scale: punkt, opacity: punkt } };
    const lage = { scale: 1, posX: 0, posY: 0, kf: { opacity: punkt } };
    expect(hochformatLage(falsch, hochkant, hochkant)).toEqual(lage);
    expect(hochformatLage(clip(2), hochkant, hochkant)).toBeNull();
  });

  it.each([
    ['a wide one', 1920, 1080, hochkant],
    ['one in a frame that fits its side', 1080, 1920, { width: 1920, height: 1080 }],
  ])('%s stays as it is', (_wie, width, height, rahmen) => {
    for (const groesse of [1, 3.16])
      expect(hochformatLage(clip(groesse), { width, height }, rahmen)).toBeNull();
  });
});
