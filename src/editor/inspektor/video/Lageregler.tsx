import type { Clip } from '../../../lib/projekt/typen.ts';
import { zahlform } from '../../../ui/wertform.ts';
import { GRAD, PROZENT } from '../../regler/formen.ts';
import { KfRegler } from '../../regler/KfRegler.tsx';

const VERSATZ = { min: -1, max: 1, schritt: 0.005, standard: 0 };
const MITTIG = zahlform({ faktor: 100, einheit: ' %', wort: 'mittig' });

/** Where every clip keeps how it lies in the frame, with the value at which it lies as it came. */
export const LAGE = {
  scale: { name: 'Größe', min: 0.1, max: 4, schritt: 0.01, standard: 1, form: PROZENT },
  posX: { name: 'Position waagerecht', ...VERSATZ, form: MITTIG },
  posY: { name: 'Position senkrecht', ...VERSATZ, form: MITTIG },
  rotation: { name: 'Drehung', min: -180, max: 180, schritt: 1, standard: 0, form: GRAD },
  opacity: { name: 'Deckkraft', min: 0, max: 1, schritt: 0.01, standard: 1, form: PROZENT },
} as const;

export type Lagefeld = keyof typeof LAGE;

/** One value of how a clip lies in the frame. */
export function Lageregler({ clip, feld }: { clip: Clip; feld: Lagefeld }) {
  return <KfRegler clip={clip} feld={feld} {...LAGE[feld]} />;
}
