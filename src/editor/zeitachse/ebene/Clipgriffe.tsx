/*
 * Lays a box over the tile of the hovered clip, with a hint on the box and the clip's handles
 * inside it. The hovered id leads to the clip, the clip to its medium and its lane, and tile and
 * handles are measured from these on each render. No press is handled here: a handle only carries
 * its key in an attribute.
 */
import { prozentText } from '../../../lib/anzeige/werte.ts';
import { eingefasst } from '../../../lib/clip/eingefasst.ts';
import { clipMitId } from '../../../lib/clip/finden.ts';
import { clipName } from '../../../lib/clip/name.ts';
import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { clipDauer } from '../../../lib/tempo/dauer.ts';
import type { Bahnmass } from '../../../lib/zeitachse/masse.ts';
import { dauerSek } from '../../../lib/zeitachse/zeittext.ts';
import { klassen } from '../../../ui/klassen.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { useAnzeige, useZoom } from '../achse.ts';
import { kachelLage } from '../geometrie/bahnclips.ts';
import { BLENDEN } from '../geometrie/blenden.ts';
import { clipGriffe, type Griffmass } from '../geometrie/griffe.ts';
import { kachelMass } from '../geometrie/kachel.ts';
import styles from './Clipgriffe.module.css';

/** What a handle says of itself; the edges speak by the pointer's shape. */
function griffHinweis(griff: Griffmass): string | undefined {
  switch (griff.art) {
    case 'blende':
      return `${BLENDEN[griff.feld].was} – zur Mitte ziehen · Doppelklick = aus`;
    case 'lautstaerke':
      return 'Lautstärke: anfassen und hoch oder runter ziehen';
    case 'keyframe':
      return 'Keyframe – ziehen zum Verschieben, Klick springt hin, Doppelklick löscht';
    case 'kante':
      // React leaves out an attribute whose value is undefined, so an edge gets no hint at all.
      return undefined;
  }
}

/** What a clip is, how long it takes, and that its sound is off. */
function clipHinweis(clip: Clip, medium: Medium | undefined): string {
  // A text clip without content falls back to its name. The filter below drops false parts, so a
  // muted clip whose medium has no sound gets no third line.
  const was = (clip.type === 'text' && clip.text?.content) || clipName(clip, medium);
  return [was, dauerSek(clipDauer(clip), 2), clip.muted && medium?.hasAudio && 'Ton aus']
    .filter(Boolean)
    .join('\n');
}

/**
 * The handles of the clip under the pointer. They only show what can be taken; a press asks the same rule that
 * placed them.
 */
export function Clipgriffe({ bahnen }: { bahnen: readonly Bahnmass[] }) {
  const zoom = useZoom();
  const id = useAnzeige((anzeige) => anzeige.schwebend);
  const laut = useAnzeige((anzeige) => anzeige.lautstaerke);
  const clip = useEditor(({ project }) => (id ? clipMitId(project.clips, id) : undefined));
  const medium = useEditor(({ project }) => project.assets[clip?.assetId ?? '']);
  const schneidet = useEditor(({ tool }) => tool === 'schneiden');
  const bahn = clip && bahnen.find(({ spur }) => spur.id === clip.trackId);
  // This return has to stay below the hooks, since React needs the same ones in each render. It
  // covers no hovered clip, an id that no clip has, and a track without a lane in the list.
  if (!bahn) return null;

  // The layer of a tile depends on the other clips of its lane, so all clips are read here,
  // without subscribing to them.
  const lage = kachelLage(editorStore.getState().project.clips, bahn, clip);
  const { oben, breite, hoehe } = kachelMass(clip, medium, lage, zoom);
  // A locked track or the cutting tool takes away the handles, but the box and its hint stay.
  const griffe = bahn.spur.locked || schneidet ? [] : clipGriffe(clip, medium, lage, zoom);
  return (
    <div
      className={styles.griffe}
      data-schwebend={clip.id}
      data-tipp={clipHinweis(clip, medium)}
      style={{ left: clip.start * zoom, top: bahn.oben + oben, width: breite, height: hoehe }}
    >
      {griffe.toReversed().map((griff) => (
        <div
          key={griffSchluessel(griff)}
          className={klassen(
            styles.griff,
            styles[griff.art],
            griff.art === 'lautstaerke' && laut && styles.gehalten,
          )}
          data-griff={griffSchluessel(griff)}
          data-tipp={griffHinweis(griff)}
          style={{ left: griff.x, top: griff.y, width: griff.b, height: griff.h }}
        >
          {griff.art === 'lautstaerke' && (
            <span className={styles.wert}>{prozentText(eingefasst(clip).volume ?? 1)}</span>
          )}
        </div>
      ))}
    </div>
  );
}

/**
 * The key tells the handles of one clip apart, for React and in the markup. Edges go by their
 * side, fades by their field, keyframes by their time: t = 1.5 gives "keyframe 1.5".
 */
function griffSchluessel(griff: Griffmass): string {
  switch (griff.art) {
    case 'kante':
      return griff.kante;
    case 'blende':
      return griff.feld;
    case 'keyframe':
      return `keyframe ${griff.t}`;
    case 'lautstaerke':
      return griff.art;
  }
}
