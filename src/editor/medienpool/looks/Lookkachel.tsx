import { Minus, Plus } from 'lucide-react';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Bildkachel } from '../../../ui/Bildkachel.tsx';
import { editorStore } from '../../store/store.ts';
import { ziehenStarten } from '../../ziehen/halter.ts';
import type { Ziehdaten } from '../../ziehen/ziehdaten.ts';
import { Lookprobe } from './Lookprobe.tsx';

const ERST_ZIEHEN =
  'Zum Anwenden die Kachel auf einen Clip in der Timeline ziehen (oder + am ausgewählten Clip).';

interface LookkachelProps {
  name: string;
  /** What it gives a clip. */
  aussehen: Pick<Clip, 'farbe' | 'effekte'>;
  /** The monitor's picture, which shows how that looks. */
  bild: string | null;
  /** There is a selected clip, and only one. */
  gewaehlt: boolean;
  /** That clip has the look. */
  aktiv: boolean;
  /** Puts the look on it, or takes it off. */
  umschalten: () => void;
  /** What the small button says when it takes it off. */
  entfernen: string;
  ziehdaten: Ziehdaten;
}

/** A look to drag onto a clip. Its small button does the same for the selected one; a click alone applies nothing. */
export function Lookkachel({
  name,
  aussehen,
  bild,
  gewaehlt,
  aktiv,
  umschalten,
  entfernen,
  ziehdaten,
}: LookkachelProps) {
  const knopf = aktiv
    ? { icon: Minus, tipp: entfernen, tun: umschalten }
    : { icon: Plus, tipp: 'Auf den ausgewählten Clip legen', tun: umschalten };
  return (
    <Bildkachel
      name={name}
      tipp={`${name} — auf einen Clip in der Timeline ziehen`}
      aktiv={aktiv}
      knopf={gewaehlt ? knopf : undefined}
      draggable
      onDragStart={(zug) => ziehenStarten(zug, ziehdaten)}
      onClick={() => editorStore.getState().setStatus(ERST_ZIEHEN)}
    >
      <Lookprobe aussehen={aussehen} bild={bild} />
    </Bildkachel>
  );
}
