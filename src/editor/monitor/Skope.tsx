/*
 * Draws up to four measuring instruments over the corners of the picture and lets each corner
 * choose its own. On a steady beat the monitor's canvas is copied small, a cheap number computed
 * from the copy tells whether it changed, and only then do the active instruments draw. The choice
 * per corner lives in the store; changing it or the canvas tears the beat down and starts a new
 * one.
 */
import { Plus } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { Menue } from '../../ui/Menue.tsx';
import { SKOP_ARTEN } from '../../zeichnen/skope/arten.ts';
import { useEditor } from '../store/useEditor.ts';
import type { Sichtzustand } from '../store/zustand.ts';
import { useLeinwand } from './leinwand.ts';
import styles from './Skope.module.css';

type Ecke = keyof Sichtzustand['skope'];

const SKOP_ECKEN: readonly { id: Ecke; name: string }[] = [
  { id: 'lo', name: 'oben links' },
  { id: 'ro', name: 'oben rechts' },
  { id: 'lu', name: 'unten links' },
  { id: 'ru', name: 'unten rechts' },
];

const AUS = { id: 'aus', name: 'Aus', hilfe: 'Diese Ecke bleibt frei.' };

/**
 * At 260 ms the picture is looked at a little under four times a second.
 */
const TAKT_MS = 260;
/** The scopes measure a copy of the picture with this width. */
const PROBENBREITE = 180;
/** Only every so many bytes tell whether the picture has changed. */
const STICHPROBE = 97;

/** Instruments in the corners of the picture that measure its brightness and colours. */
export function Skope() {
  const skope = useEditor((stand) => stand.skope);
  const leinwand = useLeinwand();
  // Filled by the ref callbacks below. React sets refs before it runs effects, so the measuring
  // effect finds the canvases of the same render.
  const flaechen = useRef<Partial<Record<Ecke, HTMLCanvasElement | null>>>({});

  useEffect(() => {
    // Corners without a known instrument or without a canvas drop out here; if none remain, no
    // timer is started.
    const aktive = SKOP_ECKEN.flatMap(({ id }) => {
      const art = SKOP_ARTEN.find((eine) => eine.id === skope[id]);
      const stift = flaechen.current[id]?.getContext('2d');
      return art && stift ? [{ art, stift }] : [];
    });
    if (!leinwand || aktive.length === 0) return;
    const probe = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
    // Starts as null, which no fingerprint equals, so each new run of the effect draws at least
    // once. Otherwise a newly chosen instrument would stay blank over a still picture.
    let gemessen: number | null = null;
    const messen = () => {
      const bild = probeNehmen(probe, leinwand);
      const abdruck = bild && fingerabdruck(bild);
      if (!bild || abdruck === gemessen) return;
      gemessen = abdruck;
      for (const { art, stift } of aktive) art.zeichnen(stift, bild);
    };
    // Measures at once instead of leaving the instruments empty for the first beat.
    messen();
    const takt = setInterval(messen, TAKT_MS);
    return () => clearInterval(takt);
  }, [skope, leinwand]);

  return SKOP_ECKEN.map(({ id, name }) => {
    const art = SKOP_ARTEN.find((eine) => eine.id === skope[id]);
    return (
      <div key={id} className={styles.ecke} data-ecke={id}>
        <Skopwahl ecke={id} name={name} />
        {art && (
          <canvas
            ref={(flaeche) => {
              flaechen.current[id] = flaeche;
            }}
            key={art.id}
            width={art.breite}
            height={art.hoehe}
            aria-label={`${art.name} ${name}`}
          />
        )}
      </div>
    );
  });
}

/** Chooses what a corner shows. */
function Skopwahl({ ecke, name }: { ecke: Ecke; name: string }) {
  const wert = useEditor(({ skope }) => skope[ecke]);
  const setSkop = useEditor((stand) => stand.setSkop);
  const tipp = `Instrument ${name} wählen`;
  const art = SKOP_ARTEN.find(({ id }) => id === wert);
  return (
    <Menue
      ausrichtung={ecke.startsWith('l') ? 'start' : 'end'}
      knopf={
        art ? (
          <Knopf art="still" tipp={tipp}>
            {art.name}
          </Knopf>
        ) : (
          <IconKnopf icon={Plus} tipp={tipp} />
        )
      }
      eintraege={[
        {
          art: 'wahl',
          wert: art ? wert : AUS.id,
          werte: [AUS, ...SKOP_ARTEN].map((eine) => ({
            wert: eine.id,
            text: eine.name,
            kuerzel: eine.hilfe,
          })),
          setze: (neu) => setSkop(ecke, neu),
          schliesst: true,
        },
      ]}
    />
  );
}

/** A small copy of the monitor's picture; null while it has none. */
function probeNehmen(stift: CanvasRenderingContext2D, leinwand: HTMLCanvasElement): ImageData | null {
  const { width, height } = leinwand;
  if (width === 0) return null;
  // Keeps the picture's proportions: 1920×1080 gives 180×101. The lower bound of 40 stretches the
  // copy of very wide pictures.
  const hoehe = Math.max(40, Math.round((height / width) * PROBENBREITE));
  // Setting the size also clears the canvas, so nothing of the previous copy shows through
  // transparent places.
  Object.assign(stift.canvas, { width: PROBENBREITE, height: hoehe });
  stift.drawImage(leinwand, 0, 0, PROBENBREITE, hoehe);
  return stift.getImageData(0, 0, PROBENBREITE, hoehe);
}

/**
 * A rolling hash kept to 32 bits by Math.imul and | 0. It starts with the height, so 101 rows and
 * a first byte of 10 give 101 × 31 + 10 = 3141. As 97 leaves a remainder of 1 when divided by 4,
 * successive samples walk through red, green, blue and alpha; a copy of 180×101 needs about 750 of
 * them.
 */
function fingerabdruck({ data, height }: ImageData): number {
  let summe = height;
  for (let i = 0; i < data.length; i += STICHPROBE) summe = (Math.imul(summe, 31) + data[i]!) | 0;
  return summe;
}
