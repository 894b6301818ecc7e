import { Suspense } from 'react';
import { SEITEN } from '../seiten.ts';

/** All automatic tools, and the handbook below them. */
export function WerkzeugReiter() {
  return (
    <Suspense>
      <SEITEN.katalog />
      <SEITEN.handbuch />
    </Suspense>
  );
}
