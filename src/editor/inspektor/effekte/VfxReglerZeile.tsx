/*
 * Shows one slider of an effect entry and decides whether a change becomes a plain value or a
 * keyframe. Without keyframes the value goes into werte; with at least one, it goes into the list
 * at the playhead. Either way a whole new entry is built and given to setze, so the caller does
 * the writing.
 */
import type { VfxRegler } from '../../../lib/effekte/vfx.ts';
import { vfxGliedWerteBei } from '../../../lib/effekte/vfxkette.ts';
import { KOPF_DANEBEN, kopfImClip } from '../../../lib/keyframes/amkopf.ts';
import { gliedMitKf } from '../../../lib/keyframes/karte.ts';
import { kfAn, kfEntfernen, kfSetzen } from '../../../lib/keyframes/liste.ts';
import type { VfxGlied } from '../../../lib/projekt/stile.ts';
import type { Clip, Keyframe } from '../../../lib/projekt/typen.ts';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { type Wertform, zahlform } from '../../../ui/wertform.ts';
import { TEMPO as FAKTOR, GRAD, PROZENT } from '../../regler/formen.ts';
import { KfLeiste } from '../../regler/KfLeiste.tsx';
import { Raute } from '../../regler/Raute.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';

/**
 * The Record type demands a form for each unit a slider can have, so a new unit fails to compile
 * until it is added here.
 */
const FORMEN: Record<NonNullable<VfxRegler['einheit']>, Wertform> = { '%': PROZENT, '°': GRAD, x: FAKTOR };
const OHNE_EINHEIT = zahlform({ stellen: 2 });

interface VfxReglerZeileProps {
  clip: Clip;
  glied: VfxGlied;
  regler: VfxRegler;
  /** Writes the whole entry. */
  setze: (neu: VfxGlied) => void;
}

/** A slider of an effect. It has keyframes of its own: as long as there are some, every change sets one. */
export function VfxReglerZeile({ clip, glied, regler, setze }: VfxReglerZeileProps) {
  const { key, name, min, max, schritt, standard, einheit } = regler;
  const liste = glied.kf?.[key] ?? [];
  const bewegt = liste.length > 0;
  // The position counts from the start of the clip: playhead 12 and start 10 give 2. Without
  // keyframes it stays 0 however the playhead moves.
  const stelle = useEditor(({ playhead }) => (bewegt ? playhead - clip.start : 0));
  const wert = vfxGliedWerteBei(glied, stelle)[key] ?? standard;
  const hier = bewegt && kfAn(liste, stelle) !== null;

  const mitWert = (neu: number) => ({ ...glied, werte: { ...glied.werte, [key]: neu } });
  // Replaces the list of this one key and keeps those of the other sliders. Called without an
  // argument it writes an empty list, which is how the keyframes are switched off.
  const mitKf = (neu: Keyframe[] = []) => gliedMitKf(glied, { ...glied.kf, [key]: neu }, stelle);
  // Reads the playhead anew, because stelle is a fixed 0 until the first keyframe exists. If
  // kopfImClip reports no hit, nothing is written and the status line says so.
  function keyframeSetzen(neu: number) {
    const { playhead, setStatus } = editorStore.getState();
    const { zeit, getroffen } = kopfImClip(clip, playhead);
    if (getroffen) setze(mitKf(kfSetzen(liste, zeit, neu)));
    else setStatus(KOPF_DANEBEN);
  }

  // While there are keyframes the slider gets no standard value. A click on the diamond removes
  // the keyframe at this position, or else sets one with the value now shown.
  return (
    <div>
      <ReglerZeile
        name={name}
        wert={wert}
        min={min}
        max={max}
        schritt={schritt}
        form={einheit ? FORMEN[einheit] : OHNE_EINHEIT}
        setze={bewegt ? keyframeSetzen : (neu) => setze(mitWert(neu))}
        standard={bewegt ? undefined : standard}
        rand={
          <Raute
            bewegt={bewegt}
            hier={hier}
            tipp={rautenTipp(bewegt, hier)}
            onClick={() => (hier ? setze(mitKf(kfEntfernen(liste, stelle))) : keyframeSetzen(wert))}
          />
        }
      />
      {bewegt && (
        <KfLeiste
          clip={clip}
          feld={key}
          kf={glied.kf}
          schreiben={(kf) => setze(mitKf(kf?.[key]))}
          abschalten={() => setze(mitKf())}
          stelle={stelle}
        />
      )}
    </div>
  );
}

function rautenTipp(bewegt: boolean, hier: boolean): string {
  if (!bewegt) return 'Keyframes für diesen Regler anlegen';
  return hier ? 'Keyframe an dieser Stelle entfernen' : 'Keyframe an dieser Stelle setzen';
}
