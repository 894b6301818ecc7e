/*
 * Lays out the effect table as chips under group headings. A click passes the effect's id and name
 * to the caller, which does the adding.
 */
import { VFX, VFX_GRUPPEN } from '../../../lib/effekte/vfx.ts';
import { Chip } from '../../../ui/Chip.tsx';
import styles from './Effektwahl.module.css';

/** Every effect of the graphics card by its group. */
export function Effektwahl({ waehlen }: { waehlen: (art: string, name: string) => void }) {
  // An effect appears only if its gruppe matches an id in VFX_GRUPPEN.
  return (
    <dl className={styles.wahl}>
      {VFX_GRUPPEN.map((gruppe) => (
        <div key={gruppe.id}>
          <dt>{gruppe.name}</dt>
          <dd>
            {VFX.filter((effekt) => effekt.gruppe === gruppe.id).map(({ id, name, hinweis }) => (
              <Chip key={id} tipp={hinweis} onClick={() => waehlen(id, name)}>
                {name}
              </Chip>
            ))}
          </dd>
        </div>
      ))}
    </dl>
  );
}
