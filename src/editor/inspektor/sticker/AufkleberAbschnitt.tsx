import { hatKf } from '../../../lib/keyframes/liste.ts';
import type { StickerStil } from '../../../lib/projekt/stile.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { STICKER_STANDARD } from '../../../lib/sticker/standard.ts';
import { STICKER } from '../../../lib/sticker/tabelle.ts';
import { Farbfeld } from '../../../ui/Farbfeld.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import { GRAD, PROZENT } from '../../regler/formen.ts';
import { Raute } from '../../regler/Raute.tsx';
import { editorStore } from '../../store/store.ts';
import inspektor from '../Inspektor.module.css';
import { LAGE, type Lagefeld, Lageregler } from '../video/Lageregler.tsx';
import styles from './AufkleberAbschnitt.module.css';

const ZUM_TAUSCHEN = STICKER.slice(0, 20);

const REGLER = [
  { feld: 'groesse', amClip: 'scale', name: 'Größe', min: 0.03, max: 1.2, schritt: 0.01, form: PROZENT },
  { feld: 'x', amClip: 'posX', name: 'Waagerecht', min: 0, max: 1, schritt: 0.005, form: PROZENT },
  { feld: 'y', amClip: 'posY', name: 'Senkrecht', min: 0, max: 1, schritt: 0.005, form: PROZENT },
  { feld: 'drehung', amClip: 'rotation', name: 'Drehung', min: -180, max: 180, schritt: 1, form: GRAD },
  { feld: 'deckkraft', amClip: 'opacity', name: 'Deckkraft', min: 0, max: 1, schritt: 0.01, form: PROZENT },
] as const;

/** Keyframes move the clip, not its drawing; what lies there, also from an older project, has to be in reach. */
const liegtAmClip = (clip: Clip, feld: Lagefeld) => hatKf(clip, feld) || clip[feld] !== LAGE[feld].standard;

/** Which sticker it is, and how it lies in the frame. */
export function AufkleberAbschnitt({ clip }: { clip: Clip }) {
  const { sticker } = clip;
  if (!sticker) return null;
  const setze = (felder: Partial<StickerStil>) =>
    editorStore.getState().patchClip(clip.id, { sticker: { ...sticker, ...felder } });
  return (
    <div className={inspektor.gruppe}>
      <h4 className={inspektor.zwischentitel}>Aufkleber tauschen</h4>
      <div className={styles.raster} data-tabhalt>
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
      {REGLER.map(({ feld, amClip, ...regler }) =>
        liegtAmClip(clip, amClip) ? (
          <Lageregler key={feld} clip={clip} feld={amClip} />
        ) : (
          <ReglerZeile
            key={feld}
            {...regler}
            wert={sticker[feld]}
            setze={(wert) => setze({ [feld]: wert })}
            standard={STICKER_STANDARD[feld]}
            rand={
              <Raute
                bewegt={false}
                hier={false}
                tipp="Keyframes einschalten"
                onClick={() => editorStore.getState().kfSetzen(clip.id, amClip)}
              />
            }
          />
        ),
      )}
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
