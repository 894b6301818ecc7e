/*
 * Shows the settings of a sticker: a grid to exchange it, the sliders of `Stickerlage`, and colour
 * and outline if it is a shape. The grid, colour and outline share `setze`, which lays a few
 * fields over the present sticker and patches the clip. `Stickerlage` is keyed by the clip's id
 * because it remembers some sliders in local state, and these must not carry over to another clip.
 */
import type { StickerStil } from '../../../lib/projekt/stile.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { STICKER } from '../../../lib/sticker/tabelle.ts';
import { Farbfeld } from '../../../ui/Farbfeld.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import { tastengruppe } from '../../../ui/tabhalt.ts';
import { editorStore } from '../../store/store.ts';
import inspektor from '../Inspektor.module.css';
import styles from './AufkleberAbschnitt.module.css';
import { Stickerlage } from './Stickerlage.tsx';

/**
 * The grid offers the first 20 entries of the table, so the order there decides what can be chosen
 * here.
 */
const ZUM_TAUSCHEN = STICKER.slice(0, 20);

/** Which sticker it is, and how it lies in the frame. */
export function AufkleberAbschnitt({ clip }: { clip: Clip }) {
  const { sticker } = clip;
  // Besides drawing nothing for a clip without a sticker, this narrows the type for `setze` and
  // the markup below.
  if (!sticker) return null;
  // Only the named fields change. Exchanging a sticker passes the `werte` of a tile, and whatever
  // they don't mention, the clip's sticker keeps.
  const setze = (felder: Partial<StickerStil>) =>
    editorStore.getState().patchClip(clip.id, { sticker: { ...sticker, ...felder } });
  return (
    <div className={inspektor.gruppe}>
      <h4 className={inspektor.zwischentitel}>Aufkleber tauschen</h4>
      <div className={styles.raster} {...tastengruppe('Aufkleber')}>
        {ZUM_TAUSCHEN.map(({ id, name, werte }) => (
          <button
            key={id}
            type="button"
            className={styles.kachel}
            aria-label={name}
            aria-pressed={werte.zeichen === sticker.zeichen}
            data-tipp={name}
            onClick={() => setze(werte)}
          >
            {werte.art === 'emoji' ? (
              werte.zeichen
            ) : (
              <span className={styles.form} style={{ background: werte.farbe }} />
            )}
          </button>
        ))}
      </div>
      <Stickerlage key={clip.id} clip={clip} sticker={sticker} />
      {sticker.art === 'form' && (
        <>
          <Feldzeile name="Farbe">
            <Farbfeld
              name="Farbe"
              className={inspektor.breit}
              wert={sticker.farbe}
              setze={(farbe) => setze({ farbe })}
            />
          </Feldzeile>
          <Schalter an={sticker.umriss} setze={(umriss) => setze({ umriss })}>
            Nur Umriss
          </Schalter>
        </>
      )}
    </div>
  );
}
