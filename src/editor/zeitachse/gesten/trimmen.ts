import { clipMitId } from '../../../lib/clip/finden.ts';
import { type Clipkante, kantenzeit } from '../../../lib/clip/trimmen.ts';
import type { Clip, Projekt } from '../../../lib/projekt/typen.ts';
import type { Sekunden } from '../../../lib/sekunden.ts';
import { clipDauer, clipEnde } from '../../../lib/tempo/dauer.ts';
import { letztesBildVor } from '../../../lib/zeitachse/bildraster.ts';
import { rastPunkte } from '../../../lib/zeitachse/einrasten.ts';
import { freiraum } from '../../../lib/zeitachse/freiraum.ts';
import { musikspuren } from '../../../lib/zeitachse/musikspuren.ts';
import { dauerSek, zeitMinSek } from '../../../lib/zeitachse/zeittext.ts';
import { editorStore } from '../../store/store.ts';
import { ziehenMelden } from '../../wiedergabe/spulen.ts';
import { ZIEHSCHWELLE } from '../../ziehen/zeiger.ts';
import type { Achse } from '../achse.ts';
import { gesteAnzeigen, gesteVerbergen } from './anzeigen.ts';
import { rasten } from './rasten.ts';
import type { Druck, Zug } from './zug.ts';

/** Seconds within which the playhead stands on an edge, and moves with it. */
const KANTENTREUE = 0.001;

/**
 * Where an edge may snap. It goes no further than to the next clip, or that one makes room with all that follows; only the
 * beats of music stay then.
 */
function kantenziele(projekt: Projekt, clip: Clip, kante: Clipkante): Sekunden<'film'>[] {
  const gehalten = { clips: new Set([clip.id]), nurKanten: true };
  const { von, bis } = freiraum(projekt.clips, clip);
  const alle = rastPunkte(projekt, gehalten);
  if (kante === 'left') return alle.filter((zeit) => zeit >= von);
  const spuren = musikspuren(projekt);
  const musik = projekt.clips.filter(({ trackId }) => spuren.has(trackId));
  return [
    ...alle.filter((zeit) => zeit <= bis),
    ...rastPunkte({ ...projekt, clips: musik, markers: [] }, gehalten),
  ];
}

/** Moves one edge of a clip while the monitor shows its picture; without any movement it was a click. */
export function trimmZug(
  achse: Achse,
  druck: Druck,
  clip: Clip,
  kante: Clipkante,
  geklickt: () => void,
): Zug {
  const { project, playhead, select, gesteStarten, gesteBeenden, kanteZiehen } = editorStore.getState();
  select([clip.id]);
  const jetziger = () => clipMitId(editorStore.getState().project.clips, clip.id);
  const anfang = achse.blick.ort(druck);
  const punkte = kantenziele(project, clip, kante);
  let bewegt = false;

  /** The picture at the edge. A film that plays goes on. */
  function kanteZeigen(neuer: Clip) {
    const { playing, setPlayhead } = editorStore.getState();
    if (playing) return;
    const { fps } = project.settings;
    setPlayhead(kante === 'left' ? neuer.start : letztesBildVor(clipEnde(neuer), fps));
  }

  return {
    rollt: 'quer',
    bewegen(jetzt) {
      const bisher = jetziger();
      if (!bisher || (!bewegt && Math.abs(jetzt.clientX - druck.clientX) <= ZIEHSCHWELLE)) return;
      if (!bewegt) {
        gesteStarten(`trim:${clip.id}:${kante}`);
        ziehenMelden(true);
      }
      bewegt = true;

      const wunsch = kantenzeit(clip, kante) + achse.blick.ort(jetzt).zeit - anfang.zeit;
      const { t, hit } = rasten(achse, wunsch, punkte, playhead);
      kanteZiehen(clip.id, kante, t - kantenzeit(clip, kante));

      const neuer = jetziger() ?? bisher;
      kanteZeigen(neuer);
      // The source may end before the target: then the edge did not get there.
      const erreicht = hit !== null && Math.abs(kantenzeit(neuer, kante) - hit) < 0.001;
      gesteAnzeigen(achse, jetzt, `${dauerSek(clipDauer(neuer))} · Ende ${zeitMinSek(clipEnde(neuer))}`, {
        rastlinie: erreicht ? hit : null,
      });
    },
    beenden(verworfen) {
      gesteVerbergen(achse);
      if (bewegt && !verworfen) editorStore.getState().trimmenBeenden(clip, kante);
      gesteBeenden();
      ziehenMelden(false);
      const { playing, setPlayhead } = editorStore.getState();
      const neuer = jetziger();
      // Where the next clip is to follow, it still does.
      const mitgenommen = neuer && Math.abs(kantenzeit(clip, kante) - playhead) < KANTENTREUE;
      if (!bewegt) geklickt();
      else if (!playing) setPlayhead(mitgenommen ? kantenzeit(neuer, kante) : playhead);
    },
  };
}
