/*
 * Draws the panel of ready-made colours for one step: the user's own filters, film looks on tiles,
 * and a fold with basic sliders. The parts write to different places. A film look goes through
 * `setze` into the values of the step, while the basic sliders read `clip.farbe` and patch the
 * clip in the store directly. The strength slider and the button that takes the look off exist
 * only while a look is set.
 */
import { reglerSetzen } from '../../../lib/looks/einfachlook.ts';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { EigenfilterGitter } from '../../eigenfilter/EigenfilterGitter.tsx';
import { eigenenFilterSpeichern } from '../../eigenfilter/eigenfilter.ts';
import { PROZENT } from '../../regler/formen.ts';
import { LookRegler } from '../../regler/LookRegler.tsx';
import { editorStore } from '../../store/store.ts';
import { Korrekturabschnitt } from './Korrekturabschnitt.tsx';
import type { Knotenblick } from './knoten.ts';
import { LookGitter } from './LookGitter.tsx';
import styles from './Looks.module.css';

/**
 * Fields of `clip.farbe` that the fold at the bottom offers; `as const` keeps each name a literal
 * type instead of a plain string.
 */
const GRUNDKORREKTUR = [
  'helligkeit',
  'kontrast',
  'saettigung',
  'waerme',
  'tint',
  'lichter',
  'tiefen',
] as const;

/** Ready-made colours: the user's own, film looks, and the plain look below them. */
export function Looks({ clip, werte: { look, lookStaerke }, setze }: Knotenblick) {
  // Taking a look off writes only `look: null` and leaves `lookStaerke` as it was, but the next
  // choice doesn't inherit it. With look A at 0.6, a click on A keeps 0.6 and a click on B sets 1.
  // Once the look is off, even A starts at 1, because `null` equals no id.
  return (
    <>
      <Korrekturabschnitt
        titel="Eigene Filter"
        knoepfe={
          <Knopf art="still" groesse="klein" onClick={() => eigenenFilterSpeichern(clip)}>
            + Aktuelles speichern
          </Knopf>
        }
      >
        <EigenfilterGitter ziel={clip} klickWendetAn />
      </Korrekturabschnitt>
      <Korrekturabschnitt
        titel="Filmlooks"
        knoepfe={
          look && (
            <Knopf art="still" groesse="klein" onClick={() => setze({ look: null })}>
              Look abnehmen
            </Knopf>
          )
        }
      >
        {look && (
          <div className={styles.staerke}>
            <ReglerZeile
              name="Stärke des Looks"
              wert={lookStaerke}
              min={0}
              max={1.5}
              schritt={0.01}
              form={PROZENT}
              standard={1}
              setze={(staerke) => setze({ lookStaerke: staerke })}
            />
          </div>
        )}
        <LookGitter
          clip={clip}
          look={look}
          waehlen={(id) => setze({ look: id, lookStaerke: id === look ? lookStaerke : 1 })}
        />
      </Korrekturabschnitt>
      <div className={styles.grundkorrektur}>
        <Klappe titel="Grundkorrektur">
          <LookRegler
            look={clip.farbe}
            felder={GRUNDKORREKTUR}
            setze={(farbe) => editorStore.getState().patchClip(clip.id, reglerSetzen(clip, farbe))}
          />
        </Klappe>
      </div>
    </>
  );
}
