import { clipWert } from '../../lib/keyframes/clipwert.ts';
import { kfFelder } from '../../lib/keyframes/karte.ts';
import { hatKf, type KfFeld, kfAn, kfListe } from '../../lib/keyframes/liste.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { ReglerZeile, type ReglerZeileProps } from '../../ui/ReglerZeile.tsx';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { KfLeiste } from './KfLeiste.tsx';
import { Raute } from './Raute.tsx';

interface KfReglerProps
  extends Omit<ReglerZeileProps, 'wert' | 'setze' | 'standard' | 'zuruecksetzen' | 'rand'> {
  clip: Clip;
  feld: KfFeld;
  /** What a double click brings back. */
  standard: number;
  /** Writes the value that holds without keyframes, where that isn't just the clip's field. */
  setze?: (wert: number) => void;
}

/** A property of a clip that keyframes can move: as long as it has some, every change sets one at the playhead. */
export function KfRegler({ clip, feld, standard, setze, ...zeile }: KfReglerProps) {
  // What is full or off at its usual value has no middle.
  const mitte = standard > zeile.min && standard < zeile.max ? standard : undefined;
  const bewegt = hatKf(clip, feld);
  // Only what moves draws again with every frame that plays.
  const stelle = useEditor(({ playhead }) => (bewegt ? playhead - clip.start : 0));
  const hier = bewegt && kfAn(kfListe(clip, feld), stelle) !== null;
  const { patchClip, kfSetzen, kfLoeschen, kfAus, setStatus } = editorStore.getState();
  const ohneKeyframes = setze ?? ((wert: number) => patchClip(clip.id, { [feld]: wert }));

  return (
    <div>
      <ReglerZeile
        nullpunkt={mitte}
        {...zeile}
        wert={clipWert(clip, feld, stelle)}
        setze={bewegt ? (wert) => kfSetzen(clip.id, feld, wert) : ohneKeyframes}
        zuruecksetzen={() => {
          ohneKeyframes(standard);
          if (bewegt)
            setStatus(`${zeile.name} ist zurückgesetzt und gilt, sobald kein Keyframe mehr da ist.`);
        }}
        rand={
          <Raute
            bewegt={bewegt}
            hier={hier}
            tipp={rautenTipp(bewegt, hier)}
            onClick={() => (hier ? kfLoeschen(clip.id, feld) : kfSetzen(clip.id, feld))}
          />
        }
      />
      {bewegt && (
        <KfLeiste
          clip={clip}
          feld={feld}
          kf={clip.kf}
          schreiben={(kf) => patchClip(clip.id, kfFelder(clip, kf, stelle))}
          abschalten={() => kfAus(clip.id, feld)}
          stelle={stelle}
        />
      )}
    </div>
  );
}

function rautenTipp(bewegt: boolean, hier: boolean): string {
  if (!bewegt) return 'Keyframes einschalten';
  return hier ? 'Keyframe hier entfernen' : 'Keyframe hier setzen';
}
