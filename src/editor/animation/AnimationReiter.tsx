/*
 * Offers the animations of one side of a clip as tiles, narrowed by group and search text, and
 * writes the user's choice to the store. Side and group are local state, while the clip comes in
 * as a prop, so a new choice shows once the parent passes the changed clip. A click on a tile
 * changes that clip; a drag hands the animation to the drag holder instead and needs no clip here.
 * The slider writes the duration for the side that is open.
 */
import { useState } from 'react';
import { animationVoll, KEINE_ANIMATION } from '../../lib/animation/standard.ts';
import {
  ANIM_GRUPPEN,
  ANIMATIONEN,
  type Animationsseite,
  type Animationszeile,
  animZeile,
} from '../../lib/animation/tabelle.ts';
import { passtZurSuche } from '../../lib/medien/text.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { Bildkachel, Kachelraster } from '../../ui/Bildkachel.tsx';
import { KategorieLeiste } from '../../ui/Chip.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Schieberegler } from '../../ui/Schieberegler.tsx';
import { Segmente } from '../../ui/Segmente.tsx';
import { zahlText } from '../../ui/zahl.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { ziehenStarten } from '../ziehen/halter.ts';
import styles from './AnimationReiter.module.css';
import { AnimationsProbe } from './AnimationsProbe.tsx';

/**
 * `satisfies` checks each `wert` against the known sides but keeps the literal types; it wouldn't
 * notice a side that is left out.
 */
const SEITEN = [
  { wert: 'ein', text: 'Einblenden' },
  { wert: 'aus', text: 'Ausblenden' },
  { wert: 'kombo', text: 'Kombo' },
] as const satisfies { wert: Animationsseite; text: string }[];

/** Field of the clip's record that holds how long the animation of a side takes; a combo runs all the time. */
const DAUERFELD = { ein: 'dauerEin', aus: 'dauerAus', kombo: null } as const;

/**
 * Shares the state `gruppe` with the real group names, so no group in the table may have this
 * name.
 */
const ALLE = 'Alle';

/**
 * Of these three texts one shows at a time: the warning with several clips selected, otherwise
 * this one without a clip and `WIE_IM_VIDEO` with one.
 */
const OHNE_CLIP = 'Zieh eine Kachel auf einen Clip in der Timeline — oder wähl erst einen Clip aus.';
const NUR_ERSTER = 'Es ist mehr als ein Clip ausgewählt — die Animation geht auf den ersten.';
const WIE_IM_VIDEO = 'Die Animation läuft in der Vorschau genauso wie später im fertigen Video.';

interface AnimationReiterProps {
  /** The clip that a click changes. Without one, tiles can only be dragged onto a clip. */
  clip: Clip | null;
  suche?: string;
}

/** Picks how a clip comes in, goes out and moves in between. */
export function AnimationReiter({ clip, suche = '' }: AnimationReiterProps) {
  const [seite, setSeite] = useState<Animationsseite>('ein');
  const [gruppe, setGruppe] = useState<string>(ALLE);
  // Asked of the store, because the prop holds one clip at most and can't tell that more are
  // selected.
  const mehrere = useEditor(({ selectedClipIds }) => selectedClipIds.length > 1);

  // Filled in even without a clip, so `stand` alone doesn't prove a choice. That is why `gewaehlt`
  // and the tiles' `aktiv` also ask for `clip`.
  const stand = animationVoll(clip?.animation);
  const zeilen = ANIMATIONEN.filter((zeile) => zeile.seite === seite);
  // Built from the rows before the search is applied, so the groups don't come and go while the
  // user types. Their order is that of `ANIM_GRUPPEN`.
  const gruppen = [ALLE, ...ANIM_GRUPPEN.filter((name) => zeilen.some((zeile) => zeile.gruppe === name))];
  const gezeigte = zeilen.filter(
    (zeile) => (gruppe === ALLE || zeile.gruppe === gruppe) && passtZurSuche(zeile.name, suche),
  );
  const gewaehlt = clip && animZeile(seite, stand[seite]);
  // Names the field that the slider both reads and writes: on the side "ein", a move to 0.5 stores
  // `{ dauerEin: 0.5 }`. For a combo it is null, and the slider is left out.
  const dauerfeld = DAUERFELD[seite];

  return (
    <div className={styles.reiter}>
      <Segmente name="Stelle" breit werte={SEITEN} wert={seite} setze={setSeite} />
      {/* Below the tiles nobody would read it before he clicks. */}
      {mehrere && <Hinweis art="warnung">{NUR_ERSTER}</Hinweis>}
      <KategorieLeiste werte={gruppen} aktiv={gruppe} setze={setGruppe} />
      <Kachelraster name="Animationen">
        {gezeigte.map((zeile) => (
          <Animationskachel
            key={zeile.id}
            zeile={zeile}
            clip={clip}
            aktiv={!!clip && stand[seite] === zeile.id}
          />
        ))}
      </Kachelraster>
      {gezeigte.length === 0 && <p className={styles.hinweis}>Kein Name enthält den gesuchten Text.</p>}
      {clip && dauerfeld && (
        <div className={styles.dauer}>
          Dauer
          <Schieberegler
            min={0.1}
            max={3}
            step={0.05}
            value={stand[dauerfeld]}
            aria-label="Dauer"
            onChange={({ target }) =>
              editorStore.getState().setzeAnimation(clip.id, { [dauerfeld]: Number(target.value) })
            }
          />
          <span className={styles.wert}>{zahlText(stand[dauerfeld], 2)} s</span>
        </div>
      )}
      {!mehrere && <p className={styles.hinweis}>{clip ? WIE_IM_VIDEO : OHNE_CLIP}</p>}
      {gewaehlt && (
        <p className={styles.hinweis}>
          Gewählt: <b>{gewaehlt.name}</b>
        </p>
      )}
    </div>
  );
}

function Animationskachel({
  zeile,
  clip,
  aktiv,
}: {
  zeile: Animationszeile;
  clip: Clip | null;
  aktiv: boolean;
}) {
  const { id, seite, name } = zeile;
  // The tile for "none" can't be dragged, but a click on it still stores its id, which is how a
  // side loses its animation.
  const keine = id === KEINE_ANIMATION;

  function waehlen() {
    // Read at the moment of the click, so the tile needs no subscription to the store for its
    // actions.
    const { setzeAnimation, setStatus } = editorStore.getState();
    if (clip) setzeAnimation(clip.id, { [seite]: id });
    else setStatus('Zieh die Animation auf einen Clip — oder wähl erst einen aus.');
  }

  return (
    <Bildkachel
      name={name}
      tipp={`${name} — anklicken oder auf einen Clip ziehen`}
      aktiv={aktiv}
      draggable={!keine}
      onDragStart={(ereignis) => ziehenStarten(ereignis, { kind: 'animation', id, seite })}
      onClick={waehlen}
    >
      <AnimationsProbe zeile={zeile} />
    </Bildkachel>
  );
}
