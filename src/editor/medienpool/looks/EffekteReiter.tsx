import { Minus, Plus } from 'lucide-react';
import { useState } from 'react';
import { EFFEKT_GRUPPEN, effektListe } from '../../../lib/effekte/looks.ts';
import { Kachel } from '../../../ui/Kachel.tsx';
import { editorStore } from '../../store/store.ts';
import { ziehenStarten } from '../../ziehen/halter.ts';
import { Katalog } from '../Katalog.tsx';
import { useEinzigerClip } from '../useEinzigerClip.ts';
import { effektAufAuswahl } from './aufauswahl.ts';
import { Lookprobe } from './Lookprobe.tsx';
import { useBildprobe } from './useBildprobe.ts';

const HINWEIS =
  'Zieh eine Kachel auf einen Clip in der Timeline. Ist ein Clip ausgewählt, legt das kleine + den Effekt direkt drauf (− nimmt ihn wieder ab).';

/** What a click on a tile tells that only a drag or its small button applies. */
export const ERST_ZIEHEN =
  'Zum Anwenden die Kachel auf einen Clip in der Timeline ziehen (oder + am ausgewählten Clip).';

/** Quick effects for a clip's picture. */
export function EffekteReiter({ suche }: { suche: string }) {
  const bild = useBildprobe();
  const clipId = useEinzigerClip(({ id }) => id);
  const effekte = useEinzigerClip((clip) => clip.effekte);
  const [gruppe, setGruppe] = useState<(typeof EFFEKT_GRUPPEN)[number]>(EFFEKT_GRUPPEN[0]);
  return (
    <Katalog
      gruppen={EFFEKT_GRUPPEN}
      gruppe={gruppe}
      setze={setGruppe}
      zeilen={effektListe}
      suche={suche}
      hinweis={HINWEIS}
      kachel={({ id, name }) => {
        const aktiv = effekte?.includes(id) ?? false;
        return (
          <Kachel
            name={name}
            tipp={`${name} — auf einen Clip in der Timeline ziehen`}
            aktiv={aktiv}
            knopf={
              clipId === undefined
                ? undefined
                : {
                    icon: aktiv ? Minus : Plus,
                    tipp: aktiv ? 'Vom ausgewählten Clip entfernen' : 'Auf den ausgewählten Clip legen',
                    tun: () => effektAufAuswahl(id),
                  }
            }
            draggable
            onDragStart={(zug) => ziehenStarten(zug, { kind: 'effekt', id })}
            onClick={() => editorStore.getState().setStatus(ERST_ZIEHEN)}
          >
            <Lookprobe aussehen={{ effekte: [id] }} bild={bild} />
          </Kachel>
        );
      }}
    />
  );
}
