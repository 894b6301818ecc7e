import { Clapperboard } from 'lucide-react';
import { BAUSTEIN_ROLLEN, bausteineVon } from '../../lib/regie/bausteine.ts';
import type { MenueEintrag } from '../../ui/Menue.tsx';
import { editorStore } from '../store/store.ts';

/** Menu row that files a recording under roles of an ad, and shows where it lies. It may play more than one. */
export function rollenmenue(assetId: string): MenueEintrag {
  const { project, bausteinEinsortieren, bausteinHerausnehmen } = editorStore.getState();
  const bausteine = bausteineVon(project);
  return {
    art: 'untermenue',
    text: 'In Regie-Ordner legen',
    icon: Clapperboard,
    eintraege: BAUSTEIN_ROLLEN.map(({ art, name }) => ({
      art: 'haken',
      text: name,
      an: bausteine[art].includes(assetId),
      setze: (an) => (an ? bausteinEinsortieren : bausteinHerausnehmen)(art, assetId),
    })),
  };
}
