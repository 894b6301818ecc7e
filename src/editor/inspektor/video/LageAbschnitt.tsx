import type { Clip } from '../../../lib/projekt/typen.ts';
import { Klappe } from '../../../ui/Klappe.tsx';
import { zahlform } from '../../../ui/wertform.ts';
import { PROZENT } from '../../regler/formen.ts';
import { KfRegler } from '../../regler/KfRegler.tsx';

const VERSATZ = { min: -1, max: 1, schritt: 0.005, standard: 0 };
const MITTIG = zahlform({ faktor: 100, einheit: ' %', wort: 'mittig' });

const REGLER = [
  { feld: 'scale', name: 'Größe', min: 0.1, max: 4, schritt: 0.01, standard: 1, form: PROZENT },
  { feld: 'posX', name: 'Position waagerecht', ...VERSATZ, form: MITTIG },
  { feld: 'posY', name: 'Position senkrecht', ...VERSATZ, form: MITTIG },
  { feld: 'opacity', name: 'Deckkraft', min: 0, max: 1, schritt: 0.01, standard: 1, form: PROZENT },
] as const;

/** Where a clip lies in the frame, how large, and how much it covers. */
export function LageAbschnitt({ clip }: { clip: Clip }) {
  return (
    <Klappe titel="Lage und Deckkraft" start={clip.type === 'media'}>
      {REGLER.map((regler) => (
        <KfRegler key={regler.feld} clip={clip} {...regler} />
      ))}
    </Klappe>
  );
}
