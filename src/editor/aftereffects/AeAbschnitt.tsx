import { lazy, Suspense, useState } from 'react';
import type { Clip } from '../../lib/projekt/typen.ts';
import { Klappe } from '../../ui/Klappe.tsx';
import { Knopf } from '../../ui/Knopf.tsx';

const AeDialog = lazy(() => import('./AeDialog.tsx'));

/** The way of a clip to After Effects. */
export function AeAbschnitt({ clip }: { clip: Clip }) {
  const [offen, setOffen] = useState(false);
  return (
    <Klappe titel="After Effects">
      <Knopf groesse="klein" onClick={() => setOffen(true)}>
        Diesen Clip an After Effects übergeben
      </Knopf>
      {offen && (
        <Suspense>
          <AeDialog clip={clip} onClose={() => setOffen(false)} />
        </Suspense>
      )}
    </Klappe>
  );
}
