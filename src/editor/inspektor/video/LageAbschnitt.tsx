import type { Clip } from '../../../lib/projekt/typen.ts';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Lageregler } from './Lageregler.tsx';

const FELDER = ['scale', 'posX', 'posY', 'opacity'] as const;

/** Where a clip lies in the frame, how large, and how much it covers. */
export function LageAbschnitt({ clip }: { clip: Clip }) {
  return (
    <Klappe titel="Lage und Deckkraft" start={clip.type === 'media'}>
      {FELDER.map((feld) => (
        <Lageregler key={feld} clip={clip} feld={feld} />
      ))}
    </Klappe>
  );
}
