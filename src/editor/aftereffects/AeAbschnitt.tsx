import { lazy, Suspense, useState } from 'react';
import type { Clip } from '../../lib/projekt/typen.ts';
import { Klappe } from '../../ui/Klappe.tsx';
import { Knopf } from '../../ui/Knopf.tsx';

const AeDialog = lazy(() => import('./AeDialog.tsx'));

/** The way of a clip to After Effects. */
export function AeAbschnitt({ clip }: { clip: Clip }) {
  // A result that comes back is selected, but the dialog goes on with the clip that it was opened for.
  const [offen, setOffen] = useState<Clip | null>(null);
  return (
    <Klappe titel="After Effects">
      <Knopf groesse="klein" onClick={() => setOffen(clip)}>
        Diesen Clip an After Effects übergeben
      </Knopf>
      {offen && (
        <Suspense>
          <AeDialog clip={offen} onClose={() => setOffen(null)} />
        </Suspense>
      )}
    </Klappe>
  );
}
