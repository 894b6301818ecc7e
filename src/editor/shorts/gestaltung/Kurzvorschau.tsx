/*
 * Paints the current source picture into a small canvas, cut and placed as the draft has it. The
 * effect paints once whenever draft, source or height change and again whenever the shared source
 * video reports something. Each window is cut out of the video, scaled to its tile and clipped
 * there.
 */
import { useEffect, useRef } from 'react';
import { kachelGefuellt } from '../../../lib/shorts/layouts.ts';
import { zoneZuschnitt } from '../../../lib/shorts/zone.ts';
import { quellVideo, quellVideoAbonnieren, useQuellVideo } from '../bild/quellvideo.ts';
import { useShortsEntwurf } from '../entwurf.ts';
import { type Studioquelle, studiokacheln, studiozonen } from '../quelle.ts';
import styles from './ShortsPalette.module.css';

const BREITE = 150;

/** The short in small, as the windows and the layout are set now. */
export function Kurzvorschau({ quelle }: { quelle: Studioquelle }) {
  const leinwand = useRef<HTMLCanvasElement>(null);
  const entwurf = useShortsEntwurf((stand) => stand);
  const { rahmen, clip, medium } = quelle;
  const hoehe = Math.round((BREITE * rahmen.h) / Math.max(1, rahmen.b));
  useQuellVideo(medium, clip);
  useEffect(() => {
    const zeichnen = () => {
      const flaeche = leinwand.current;
      const stift = flaeche?.getContext('2d');
      if (!flaeche || !stift) return;
      // Sharp on dense displays, but with at most two canvas pixels per CSS pixel, which limits
      // the work for each picture.
      const dichte = Math.min(2, devicePixelRatio);
      // Setting the size also clears the canvas and resets its state, so the fill colour has to
      // come afterwards.
      [flaeche.width, flaeche.height] = [BREITE * dichte, hoehe * dichte];
      stift.fillStyle = '#0c0c0e';
      stift.fillRect(0, 0, flaeche.width, flaeche.height);
      const video = quellVideo();
      if (!video) return;
      const kacheln = studiokacheln(entwurf, quelle);
      // In this layout the windows take turns in one place, so the first stands for both.
      const zonen = studiozonen(entwurf, quelle).slice(0, entwurf.layout === 'wechsel' ? 1 : undefined);
      zonen.forEach((zone, i) => {
        const kachel = kacheln[Math.min(i, kacheln.length - 1)]!;
        const { x, y, b, h } = zoneZuschnitt(zone);
        const [breiteK, hoeheK] = [kachel.b * flaeche.width, kachel.h * flaeche.height];
        const [breiteZ, hoeheZ] = [b * video.videoWidth, h * video.videoHeight];
        const fuellen = kachelGefuellt(entwurf.layout, i, kachel, entwurf.fuellen);
        // The larger ratio covers the tile, the smaller one shows the whole window. With ratios
        // 0.2 and 0.3, filling takes 0.3 and lets the width stick out, fitting takes 0.2 and
        // leaves bars above and below.
        const skala = (fuellen ? Math.max : Math.min)(breiteK / breiteZ, hoeheK / hoeheZ);
        stift.save();
        stift.beginPath();
        stift.rect(kachel.x * flaeche.width, kachel.y * flaeche.height, breiteK, hoeheK);
        // Cuts off what sticks out when filling; without save and restore the clips would add up
        // and hide later tiles.
        stift.clip();
        stift.drawImage(
          video,
          ...[x * video.videoWidth, y * video.videoHeight, breiteZ, hoeheZ],
          kachel.x * flaeche.width + (breiteK - breiteZ * skala) / 2,
          kachel.y * flaeche.height + (hoeheK - hoeheZ * skala) / 2,
          ...[breiteZ * skala, hoeheZ * skala],
        );
        stift.restore();
      });
    };
    zeichnen();
    // The returned function ends the subscription before the next effect, so no painter with an
    // old draft stays behind.
    return quellVideoAbonnieren(zeichnen);
  }, [entwurf, quelle, hoehe]);
  return (
    <div className={styles.vorschau} style={{ width: BREITE, height: hoehe }}>
      <canvas ref={leinwand} />
    </div>
  );
}
