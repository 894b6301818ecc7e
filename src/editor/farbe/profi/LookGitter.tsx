import { useEffect, useState } from 'react';
import { begrenzt } from '../../../lib/begrenzt.ts';
import { clipZeit } from '../../../lib/farbe/farbziel.ts';
import { LOOKS } from '../../../lib/farbe/filmlooks.ts';
import { baueWuerfel, wuerfelAufBild } from '../../../lib/farbe/wuerfel.ts';
import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { quellZeitBei } from '../../../lib/tempo/zeiten.ts';
import { Bildkachel, Kachelraster } from '../../../ui/Bildkachel.tsx';
import { useEditor } from '../../store/useEditor.ts';
import { gesehenesBild } from '../../wiedergabe/gesehen.ts';
import { ziehenStarten } from '../../ziehen/halter.ts';
import styles from './Looks.module.css';

const BILD_HOEHE = 200;
const KACHEL = { breite: 132, mindestens: 40, hoechstens: 90 };
/** A small cube is exact enough for a small picture. */
const WUERFEL = 17;
/** The tiles show the film in steps of this many seconds. */
const RASTER = 0.5;
/** Looks that are computed before the page draws again. */
const SCHUB = 3;
const JPEG = 0.8;

const naechstesBild = () => new Promise((weiter) => requestAnimationFrame(weiter));

/** Draws a clip's picture with every look; `zeigen` gets them bit by bit. */
async function kachelnRechnen(
  clip: Clip,
  medium: Medium,
  sekunde: number,
  signal: AbortSignal,
  zeigen: (bilder: Map<string, string>) => void,
): Promise<void> {
  const bild = await gesehenesBild(clip, medium, sekunde, BILD_HOEHE);
  if (!bild || signal.aborted) return;
  const ganz = new OffscreenCanvas(bild.width, bild.height);
  ganz.getContext('2d')!.putImageData(bild, 0, 0);
  const hoehe = Math.max(KACHEL.mindestens, Math.round((bild.height / bild.width) * KACHEL.breite));
  const leinwand = document.createElement('canvas');
  const stift = leinwand.getContext('2d', { willReadFrequently: true })!;
  Object.assign(leinwand, { width: KACHEL.breite, height: Math.min(KACHEL.hoechstens, hoehe) });
  stift.drawImage(ganz, 0, (leinwand.height - hoehe) / 2, KACHEL.breite, hoehe);
  const pixel = stift.getImageData(0, 0, leinwand.width, leinwand.height);

  const fertige = new Map<string, string>();
  for (const [i, { id }] of LOOKS.entries()) {
    const kopie = new ImageData(pixel.data.slice(), pixel.width);
    wuerfelAufBild(kopie.data, baueWuerfel({ look: id, lookStaerke: 1 }, WUERFEL));
    stift.putImageData(kopie, 0, 0);
    fertige.set(id, leinwand.toDataURL('image/jpeg', JPEG));
    if ((i + 1) % SCHUB && i < LOOKS.length - 1) continue;
    zeigen(new Map(fertige));
    await naechstesBild();
    if (signal.aborted) return;
  }
}

/** The clip's picture at the playhead with every look. */
function useLookbilder(clip: Clip): Map<string, string> {
  const [bilder, setBilder] = useState(new Map<string, string>());
  const medium = useEditor(({ project }) => project.assets[clip.assetId ?? '']);
  const jetzt = useEditor(({ playhead, playing }) => {
    // A playing film would keep the disk busy with pictures that are old when they come.
    if (playing) return null;
    const sekunde = quellZeitBei(clip, clipZeit(clip, playhead));
    return begrenzt(Math.round(sekunde / RASTER) * RASTER, clip.in, clip.out);
  });
  const [sekunde, setSekunde] = useState(jetzt ?? clip.in);
  if (jetzt !== null && jetzt !== sekunde) setSekunde(jetzt);

  // biome-ignore lint/correctness/useExhaustiveDependencies: only what the picture shows makes new tiles
  useEffect(() => {
    if (!medium) return;
    const abbruch = new AbortController();
    kachelnRechnen(clip, medium, sekunde, abbruch.signal, setBilder).catch(() => {});
    return () => abbruch.abort();
  }, [medium?.path, medium?.farbe, clip.zuschnitt, sekunde]);
  return bilder;
}

interface LookGitterProps {
  clip: Clip;
  look: string | null;
  waehlen: (id: string) => void;
}

/** The film looks, each on the picture of the clip. */
export function LookGitter({ clip, look, waehlen }: LookGitterProps) {
  const bilder = useLookbilder(clip);
  return (
    <Kachelraster name="Looks">
      {LOOKS.map(({ id, name }) => {
        const bild = bilder.get(id);
        return (
          <Bildkachel
            key={id}
            name={name}
            tipp={name}
            aktiv={id === look}
            draggable
            onDragStart={(zug) => ziehenStarten(zug, { kind: 'look', id })}
            onClick={() => waehlen(id)}
          >
            <span className={styles.bild}>{bild && <img src={bild} alt="" draggable={false} />}</span>
          </Bildkachel>
        );
      })}
    </Kachelraster>
  );
}
