import { type Bahnmass, NEUE_BAHN_HOEHE } from '../../../lib/zeitachse/masse.ts';
import { platzierungText } from '../../../lib/zeitachse/zeittext.ts';
import { klassen } from '../../../ui/klassen.ts';
import { type Landeplatz, useAnzeige, useZoom } from '../achse.ts';
import styles from './Ablageebene.module.css';

/** The boxes of new clips on one track. Only the first of all says where it lands; it is the one in the hand. */
function Ablagekaesten({ ziele }: { ziele: readonly Landeplatz[] }) {
  const zoom = useZoom();
  const erstes = useAnzeige((anzeige) => anzeige.ablageZiele[0]);
  return ziele.map((ziel) => (
    <div
      key={ziel.start}
      className={styles.kasten}
      style={{ left: ziel.start * zoom, width: Math.max(8, ziel.dauer * zoom) }}
    >
      {ziel === erstes && <span>{platzierungText(ziel, ziel.art)}</span>}
    </div>
  ));
}

/** Where clips would land: the lane under the hand, the boxes of the new clips, the seam for a transition. */
export function Ablageebene({ bahnen }: { bahnen: readonly Bahnmass[] }) {
  const zoom = useZoom();
  const spurId = useAnzeige((anzeige) => anzeige.ablageSpur);
  const ziele = useAnzeige((anzeige) => anzeige.ablageZiele);
  const naht = useAnzeige((anzeige) => anzeige.nahtZiel);
  return bahnen.map(({ spur, oben, hoehe }) => {
    const hier = ziele.filter((ziel) => ziel.spurId === spur.id);
    // What becomes a clip has no use for a seam.
    const nahtHier = !ziele.length && naht?.a.trackId === spur.id;
    if (spur.id !== spurId && !hier.length && !nahtHier) return null;
    return (
      <div
        key={spur.id}
        className={klassen(styles.platz, spur.id === spurId && styles.unter)}
        style={{ top: oben, height: hoehe }}
      >
        <Ablagekaesten ziele={hier} />
        {nahtHier && <div className={styles.naht} style={{ left: naht.zeit * zoom }} />}
      </div>
    );
  });
}

/** The tracks that a drop would create, with their heads. They stand where the new tracks will. */
export function NeueBahnen({ art }: { art: Landeplatz['art'] }) {
  const ziele = useAnzeige((anzeige) => anzeige.ablageZiele);
  const neue = ziele.filter((ziel) => ziel.neu && ziel.art === art);
  // Their ids are new with each look at the place. A lane that was replaced under the hand would lose the drop.
  const spuren = [...new Set(neue.map(({ name }) => name))];
  if (!spuren.length) return null;
  if (art === 'video') spuren.reverse();
  return (
    <div className={styles.neue} data-art={art}>
      {spuren.map((spur) => (
        <div key={spur} className={styles.neu} style={{ height: NEUE_BAHN_HOEHE }}>
          <div className={styles.neuKopf}>
            <b>{art === 'video' ? 'V' : 'A'}+</b> neu
          </div>
          <div className={styles.neuBahn} data-bahnen>
            <Ablagekaesten ziele={neue.filter(({ name }) => name === spur)} />
          </div>
        </div>
      ))}
    </div>
  );
}
