import { clipMitId } from '../../../lib/clip/finden.ts';
import type { Clipkante } from '../../../lib/clip/trimmen.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { clipDauer, clipEnde } from '../../../lib/tempo/dauer.ts';
import { letztesBildVor } from '../../../lib/zeitachse/bildraster.ts';
import { rastPunkte } from '../../../lib/zeitachse/einrasten.ts';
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

/** Moves one edge of a clip while the monitor shows its picture; without any movement it was a click. */
export function trimmZug(
  achse: Achse,
  druck: Druck,
  clip: Clip,
  kante: Clipkante,
  geklickt: () => void,
): Zug {
  const { project, playhead, select, gesteStarten, gesteBeenden, trimClip } = editorStore.getState();
  select([clip.id]);
  const kantenzeit = kante === 'left' ? (einer: Clip) => einer.start : clipEnde;
  const jetziger = () => clipMitId(editorStore.getState().project.clips, clip.id);
  const anfang = achse.blick.ort(druck);
  const punkte = rastPunkte(project, { clips: new Set([clip.id]), nurKanten: true });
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

      const wunsch = kantenzeit(clip) + achse.blick.ort(jetzt).zeit - anfang.zeit;
      const { t, hit } = rasten(achse, wunsch, punkte, playhead);
      trimClip(clip.id, kante, t - kantenzeit(bisher));

      const neuer = jetziger() ?? bisher;
      kanteZeigen(neuer);
      // The source may end before the target: then the edge did not get there.
      const erreicht = hit !== null && Math.abs(kantenzeit(neuer) - hit) < 0.001;
      gesteAnzeigen(achse, jetzt, `${dauerSek(clipDauer(neuer))} · Ende ${zeitMinSek(clipEnde(neuer))}`, {
        rastlinie: erreicht ? hit : null,
      });
    },
    beenden() {
      gesteVerbergen(achse);
      if (bewegt) editorStore.getState().trimmenBeenden(clip, kante);
      gesteBeenden();
      ziehenMelden(false);
      const { playing, setPlayhead } = editorStore.getState();
      const neuer = jetziger();
      // Where the next clip is to follow, it still does.
      const mitgenommen = neuer && Math.abs(kantenzeit(clip) - playhead) < KANTENTREUE;
      if (!bewegt) geklickt();
      else if (!playing) setPlayhead(mitgenommen ? kantenzeit(neuer) : playhead);
    },
  };
}
