import { type Bahnmass, NEUE_BAHN_HOEHE } from '../../../lib/zeitachse/masse.ts';
import { platzierungText } from '../../../lib/zeitachse/zeittext.ts';
import { klassen } from '../../../ui/klassen.ts';
import { type Ablageziel, useAnzeige, useZoom } from '../achse.ts';
import styles from './Ablageebene.module.css';

function Ablagekasten({ ziel }: { ziel: Ablageziel }) {
  const zoom = useZoom();
  return (
    <div className={styles.kasten} style={{ left: ziel.start * zoom, width: Math.max(8, ziel.dauer * zoom) }}>
      <span>{platzierungText(ziel, ziel.art)}</span>
    </div>
  );
}

/** Where a dragged tile would land: the lane under it, the box of the new clip, the seam for a transition. */
export function Ablageebene({ bahnen }: { bahnen: readonly Bahnmass[] }) {
  const zoom = useZoom();
  const spurId = useAnzeige((anzeige) => anzeige.ablageSpur);
  const ziel = useAnzeige((anzeige) => anzeige.ablageZiel);
  const naht = useAnzeige((anzeige) => anzeige.nahtZiel);
  const lage = (id: string | undefined | null) => {
    const bahn = bahnen.find(({ spur }) => spur.id === id);
    return bahn && { top: bahn.oben, height: bahn.hoehe };
  };
  const unter = lage(spurId);
  // What becomes a clip has no use for a seam.
  const nahtLage = ziel ? undefined : lage(naht?.a.trackId);
  const zielLage = ziel?.neu ? undefined : lage(ziel?.spurId);
  return (
    <>
      {unter && <div className={styles.bahn} style={unter} />}
      {ziel && zielLage && (
        <div className={styles.platz} style={zielLage}>
          <Ablagekasten ziel={ziel} />
        </div>
      )}
      {naht && nahtLage && (
        <div className={styles.platz} style={nahtLage}>
          <div className={styles.naht} style={{ left: naht.zeit * zoom }} />
        </div>
      )}
    </>
  );
}

/** The track that a drop would create, with its head. It stands where the new track will. */
export function NeueBahn({ art }: { art: Ablageziel['art'] }) {
  const ziel = useAnzeige((anzeige) => anzeige.ablageZiel);
  if (!ziel?.neu || ziel.art !== art) return null;
  return (
    <div className={styles.neu} style={{ height: NEUE_BAHN_HOEHE }}>
      <div className={styles.neuKopf}>
        <b>{art === 'video' ? 'V' : 'A'}+</b> neu
      </div>
      <div className={klassen(styles.platz, styles.neuBahn)}>
        <Ablagekasten ziel={ziel} />
      </div>
    </div>
  );
}
