import { memo, type RefObject, useLayoutEffect, useRef } from 'react';
import type { GeltenderUebergang } from '../../../lib/bild/uebergang.ts';
import type { Projekt, Spur } from '../../../lib/projekt/typen.ts';
import { clipEnde } from '../../../lib/tempo/dauer.ts';
import { spurStumm } from '../../../lib/ton/stumm.ts';
import { klassen } from '../../../ui/klassen.ts';
import { useEditor } from '../../store/useEditor.ts';
import { useAchse } from '../achse.ts';
import type { Bahnclips } from '../geometrie/bahnclips.ts';
import { kachelBreite, kachelOben, worteAb, zeigtName } from '../geometrie/kachel.ts';
import styles from './Bahn.module.css';
import { Bahnbild } from './Bahnbild.tsx';
import { ClipKachel } from './ClipKachel.tsx';
import { Uebergangsmarke } from './Uebergangsmarke.tsx';
import { useAnsicht } from './useAnsicht.ts';

/** Wider tiles keep their name in view while they are scrolled. With narrower ones zooming would cost too much. */
const LANG = 480;

interface BahnProps {
  spur: Spur;
  hoehe: number;
  inhalt: Bahnclips;
  uebergaenge: readonly GeltenderUebergang[];
  assets: Projekt['assets'];
  auswahl: ReadonlySet<string>;
}

/** Stretches an element from the zoom that it was drawn for to the one on the screen, without drawing it anew. */
function useDehnung(gezeichnet: number): RefObject<HTMLDivElement | null> {
  const { blick } = useAchse();
  const element = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const dehnen = () => {
      if (element.current) element.current.style.transform = `scaleX(${blick.zoom() / gezeichnet})`;
    };
    dehnen();
    return blick.abonnieren(dehnen);
  }, [blick, gezeichnet]);
  return element;
}

/**
 * The clips of one track. Only those near the visible part are drawn, and only those with room for a name or a
 * frame around them have an element of their own.
 */
export const Bahn = memo(function Bahn({ spur, hoehe, inhalt, uebergaenge, assets, auswahl }: BahnProps) {
  const ansicht = useAnsicht();
  const { zoom, von, bis } = ansicht;
  const stumm = useEditor(({ project }) => spur.kind === 'audio' && spurStumm(spur, project.tracks));
  return (
    <div
      className={klassen(
        styles.bahn,
        spur.locked && styles.gesperrt,
        spur.hidden && styles.verborgen,
        stumm && styles.stumm,
      )}
      style={{ height: hoehe, '--gezeichnet': zoom }}
      data-bahn={spur.id}
      // Screen readers get all clips as a list, not only those in sight.
      aria-hidden
    >
      <div ref={useDehnung(zoom)} className={styles.gedehnt}>
        <div className={styles.inhalt}>
          <Bahnbild inhalt={inhalt} art={spur.kind} hoehe={hoehe} assets={assets} ansicht={ansicht} />
          {inhalt.clips.map((clip) => {
            const gewaehlt = auswahl.has(clip.id);
            const breite = kachelBreite(clip, zoom);
            const nah = clip.start <= bis && clipEnde(clip) >= von;
            if (!nah || (breite < worteAb(clip) && !gewaehlt)) return null;
            const lage = { art: spur.kind, hoehe, stufe: inhalt.stufen.get(clip.id) };
            const davor = uebergaenge.find(({ b }) => b.id === clip.id);
            return (
              <ClipKachel
                key={clip.id}
                clip={clip}
                medium={assets[clip.assetId ?? '']}
                oben={kachelOben(lage)}
                gewaehlt={gewaehlt}
                benannt={zeigtName(clip, lage, breite)}
                lang={breite >= LANG}
                verdeckt={davor ? (davor.bis - davor.von) / 2 : 0}
              />
            );
          })}
          {uebergaenge.map((geltend) =>
            geltend.bis >= von && geltend.bis <= bis ? (
              <Uebergangsmarke key={geltend.uebergang.id} geltend={geltend} />
            ) : null,
          )}
        </div>
      </div>
    </div>
  );
});
