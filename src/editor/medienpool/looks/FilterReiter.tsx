import { Minus, Plus } from 'lucide-react';
import { useState } from 'react';
import {
  EINFACH_GRUPPEN,
  EINFACH_LOOKS,
  type Einfachvorlage,
  KEIN_LOOK,
} from '../../../lib/looks/vorlagen.ts';
import { Kachel } from '../../../ui/Kachel.tsx';
import { EigenfilterKachel, KeineEigenfilter } from '../../eigenfilter/EigenfilterGitter.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import type { EigenerFilter } from '../../store/zustand.ts';
import { ziehenStarten } from '../../ziehen/halter.ts';
import { Katalog } from '../Katalog.tsx';
import { useEinzigerClip } from '../useEinzigerClip.ts';
import { filterAufAuswahl } from './aufauswahl.ts';
import { ERST_ZIEHEN } from './EffekteReiter.tsx';
import { Lookprobe } from './Lookprobe.tsx';
import { useBildprobe } from './useBildprobe.ts';

const EIGENE = 'Eigene';
const GRUPPEN = [EIGENE, ...EINFACH_GRUPPEN] as const;
const HINWEIS =
  'Zieh eine Kachel auf einen Clip in der Timeline. Ist ein Clip ausgewählt, legt das kleine + den Filter direkt drauf (− nimmt ihn wieder ab).';

type Filterzeile = Einfachvorlage | (EigenerFilter & { gruppe: typeof EIGENE });

/** Ready-made looks, and the user's own. */
export function FilterReiter({ suche }: { suche: string }) {
  const bild = useBildprobe();
  const clipId = useEinzigerClip(({ id }) => id);
  const filterId = useEinzigerClip((clip) => clip.filterId);
  const eigene = useEditor((stand) => stand.eigeneFilter);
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
        if (zeile.gruppe === EIGENE) return <EigeneKachel filter={zeile} />;
        const { id, name, werte } = zeile;
        const aktiv = filterId === id;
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
                    tipp: aktiv
                      ? 'Filter vom ausgewählten Clip entfernen'
                      : 'Auf den ausgewählten Clip legen',
                    tun: () => filterAufAuswahl(aktiv ? KEIN_LOOK : id),
                  }
            }
            draggable
            onDragStart={(zug) => ziehenStarten(zug, { kind: 'filter', id })}
            onClick={() => editorStore.getState().setStatus(ERST_ZIEHEN)}
          >
            <Lookprobe aussehen={{ farbe: werte }} bild={bild} />
          </Kachel>
        );
      }}
    />
  );
}

function EigeneKachel({ filter }: { filter: EigenerFilter }) {
  const ziel = useEinzigerClip((clip) => (clip.type === 'media' ? clip : null));
  return <EigenfilterKachel filter={filter} ziel={ziel ?? null} />;
}
