/*
 * Offers the layouts for choice, each with a sketch drawn from the layout's own frame function.
 * The sketches use a fixed gap and the full frame, so they stay the same whatever the user has
 * set. A click goes to layoutWaehlen, which changes the draft, and the pressed button and the line
 * below follow from there.
 */
import { LAYOUTS, layoutVon } from '../../../lib/shorts/layouts.ts';
import { tastengruppe } from '../../../ui/tabhalt.ts';
import { useShortsEntwurf } from '../entwurf.ts';
import { layoutWaehlen } from './aktionen.ts';
import styles from './Layoutwahl.module.css';

/** The layouts as small frames. In a low window they stand in one row, and only the chosen one says its name. */
export function Layoutwahl() {
  // Takes just the layout out of the draft, so other changes, such as dragging a tile, do not
  // render the palette again.
  const gewaehlt = useShortsEntwurf(({ layout }) => layout);
  // These belong to the chosen layout and feed the line below; inside the list, the same names
  // mean the layout of each button.
  const { name, info } = layoutVon(gewaehlt);
  return (
    <div className={styles.wahl}>
      <div className={styles.layouts} {...tastengruppe('Layout')}>
        {LAYOUTS.map(({ id, name, info, rahmen }) => (
          <button
            key={id}
            type="button"
            className={styles.layout}
            aria-label={name}
            aria-pressed={id === gewaehlt}
            data-tipp={`${name}: ${info}`}
            onClick={() => layoutWaehlen(id)}
          >
            <span className={styles.skizze}>
              {rahmen(0.04, 'voll').map(({ x, y, b, h }) => (
                <span
                  key={`${x} ${y}`}
                  data-leise={id === 'einpassen' || undefined}
                  style={{
                    left: `${100 * x}%`,
                    top: `${100 * y}%`,
                    width: `${100 * b}%`,
                    height: `${100 * h}%`,
                  }}
                />
              ))}
              {id === 'wechsel' && <b>1/2</b>}
              {id === 'einpassen' && <b>Fit</b>}
            </span>
            <span className={styles.name}>{name}</span>
          </button>
        ))}
      </div>
      <p className={styles.gewaehltes}>
        <b>{name}</b> {info}
      </p>
    </div>
  );
}
