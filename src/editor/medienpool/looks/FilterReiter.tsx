/*
 * Shows the user's own filters and the ready-made looks in one Katalog, told apart by their group.
 * Ready-made looks become a Lookkachel that previews their colour values and works on the
 * selection through filterAufAuswahl; own filters go to EigenfilterKachel with a target clip.
 */
import { useState } from 'react';
import {
  EINFACH_GRUPPEN,
  EINFACH_LOOKS,
  type Einfachvorlage,
  KEIN_LOOK,
} from '../../../lib/looks/tabelle.ts';
import { EigenfilterKachel, KeineEigenfilter } from '../../eigenfilter/EigenfilterGitter.tsx';
import { useEditor } from '../../store/useEditor.ts';
import type { EigenerFilter } from '../../store/zustand.ts';
import { Katalog } from '../Katalog.tsx';
import { useEinzigerClip } from '../useEinzigerClip.ts';
import { filterAufAuswahl } from './aufauswahl.ts';
import { Lookkachel } from './Lookkachel.tsx';
import { useBildprobe } from './useBildprobe.ts';

const EIGENE = 'Eigene';
const GRUPPEN = [EIGENE, ...EINFACH_GRUPPEN] as const;
const HINWEIS =
  'Zieh eine Kachel auf einen Clip in der Timeline. Ist ein Clip ausgewählt, legt das kleine + den Filter direkt drauf (− nimmt ihn wieder ab).';

type Filterzeile = Einfachvorlage | (EigenerFilter & { gruppe: typeof EIGENE });

/** Ready-made looks, and the user's own. */
export function FilterReiter({ suche }: { suche: string }) {
  const bild = useBildprobe();
  const gewaehlt = useEinzigerClip(() => true) ?? false;
  const filterId = useEinzigerClip((clip) => clip.filterId);
  const eigene = useEditor((stand) => stand.eigeneFilter);
  // Null means that no group has been picked yet. Until then the shown group follows the store:
  // "Eigene" as soon as there is an own filter, otherwise "Basis".
  const [gruppe, setGruppe] = useState<Filterzeile['gruppe'] | null>(null);
  const zeilen: Filterzeile[] = [
    ...eigene.map((filter) => ({ ...filter, gruppe: EIGENE }) as const),
    ...EINFACH_LOOKS,
  ];
  return (
    <Katalog
      gruppen={GRUPPEN}
      zeilen={zeilen}
      gruppe={gruppe ?? (eigene.length ? EIGENE : 'Basis')}
      setze={setGruppe}
      suche={suche}
      leer={<KeineEigenfilter />}
      hinweis={HINWEIS}
      kachel={(zeile) => {
        // The group tells the two row types apart; past this line only a ready-made look with its
        // `werte` is left.
        if (zeile.gruppe === EIGENE) return <EigeneKachel filter={zeile} />;
        const { id, name, werte } = zeile;
        // An active look's button passes KEIN_LOOK instead of the id, so a second press takes the
        // filter off.
        const aktiv = filterId === id;
        return (
          <Lookkachel
            name={name}
            aussehen={{ farbe: werte }}
            bild={bild}
            gewaehlt={gewaehlt}
            aktiv={aktiv}
            umschalten={() => filterAufAuswahl(aktiv ? KEIN_LOOK : id)}
            entfernen="Filter vom ausgewählten Clip entfernen"
            ziehdaten={{ kind: 'filter', id }}
          />
        );
      }}
    />
  );
}

function EigeneKachel({ filter }: { filter: EigenerFilter }) {
  // Only a media clip can be the target; another clip type or no clip ends as null.
  const ziel = useEinzigerClip((clip) => (clip.type === 'media' ? clip : null));
  return <EigenfilterKachel filter={filter} ziel={ziel ?? null} />;
}
