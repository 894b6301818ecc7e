/*
 * Shows the library's tabs that have a tile and ties them to `leftTab` in the store.
 */
import { Reiter } from '../../ui/Reiter.tsx';
import { BIBLIOTHEKSREITER } from '../medienpool/reiter.ts';
import { useEditor } from '../store/useEditor.ts';

const KACHELN = BIBLIOTHEKSREITER.filter(({ ohneKachel }) => !ohneKachel);

/** The tool tabs over the media pool. */
export function Werkreiter() {
  const aktiv = useEditor((stand) => stand.leftTab);
  const setLeftTab = useEditor((stand) => stand.setLeftTab);
  // `leftTab` may name a tab without a tile; null then leaves the tiles unmarked.
  return (
    <Reiter
      name="Werkzeuge"
      art="kacheln"
      reiter={KACHELN}
      aktiv={KACHELN.some(({ id }) => id === aktiv) ? aktiv : null}
      setze={setLeftTab}
    />
  );
}
