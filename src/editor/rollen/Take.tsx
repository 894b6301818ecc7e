/*
 * Shows one asset of the open project as a tile that can be dragged onto a role. It reads the
 * asset from the editor store by its id and then takes one of three ways: a disabled tile when the
 * id finds nothing, a tile that hands its click to the caller when `zeigen` is given, or a tile
 * that opens a popover with a player or picture and one button per role. Changes go back through
 * store actions with the same id.
 */
import { X } from 'lucide-react';
import type { ComponentProps } from 'react';
import { ohneEndung } from '../../lib/medien/pfad.ts';
import { minSek } from '../../lib/medien/text.ts';
import type { Bausteinrolle } from '../../lib/projekt/typen.ts';
import { REGIE_ROLLEN } from '../../lib/regie/bausteine.ts';
import { Bildkachel } from '../../ui/Bildkachel.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Popover } from '../../ui/Popover.tsx';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { ziehenStarten } from '../ziehen/halter.ts';
import styles from './Rollen.module.css';
import { Takespieler } from './Takespieler.tsx';

interface TakeProps {
  id: string;
  /** The role that it lies in, if any. */
  rolle?: { art: Bausteinrolle; name: string };
  /** Shows it elsewhere; without that a small player opens. */
  zeigen?: ((assetId: string) => void) | undefined;
}

/** A recording that can be watched and dragged to a role of an ad. Phones name them alike, so its picture tells it. */
export function Take({ id, rolle, zeigen }: TakeProps) {
  const medium = useEditor(({ project }) => project.assets[id]);
  // Stays undefined without a role, so a tile that lies in none offers no removal button. It is
  // built before the check for a missing asset, because an id whose file is gone must still be
  // removable from its role.
  const knopf = rolle && {
    icon: X,
    tipp: `Aus „${rolle.name}" herausnehmen`,
    tun: () => editorStore.getState().bausteinHerausnehmen(rolle.art, id),
  };
  if (!medium)
    return (
      <Bildkachel
        name="nicht mehr vorhanden"
        tipp="Diese Datei ist nicht mehr im Projekt."
        disabled
        knopf={knopf}
      >
        <span className={styles.bild} />
      </Bildkachel>
    );
  const { name, kind, thumb, duration, width, height } = medium;
  const kachel: ComponentProps<typeof Bildkachel> = {
    name: ohneEndung(name),
    tipp: `${name}\nKlick zum Ansehen, oder auf eine Rolle ziehen`,
    draggable: true,
    onDragStart: (zug) => ziehenStarten(zug, { kind: 'asset', assetId: id }),
    knopf,
    children: (
      <span className={styles.bild}>
        {thumb && <img src={thumb} alt="" decoding="async" draggable={false} />}
        {kind === 'video' && <span className={styles.dauer}>{minSek(duration)}</span>}
      </span>
    ),
  };
  if (zeigen) return <Bildkachel {...kachel} onClick={() => zeigen(id)} />;
  // A picture higher than wide, such as 1080 by 1920, gets the width 260; a square one gets 400,
  // as the comparison is strict.
  return (
    <Popover titel={name} breite={height > width ? 260 : 400} knopf={<Bildkachel {...kachel} />}>
      {kind === 'video' ? (
        <Takespieler medium={medium} />
      ) : (
        <div className={styles.spieler}>{thumb && <img src={thumb} alt="" />}</div>
      )}
      <div className={styles.wohin}>
        {REGIE_ROLLEN.map(({ art, name: ziel }) => (
          <Knopf
            key={art}
            groesse="klein"
            aktiv={rolle?.art === art}
            onClick={() => editorStore.getState().bausteineZuordnen(art, [id])}
          >
            {ziel}
          </Knopf>
        ))}
      </div>
    </Popover>
  );
}
