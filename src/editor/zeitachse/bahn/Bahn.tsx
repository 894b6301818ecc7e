import { memo } from 'react';
import type { Clip, Projekt, Spur, Uebergang } from '../../../lib/projekt/typen.ts';
import { clipEnde } from '../../../lib/zeitachse/dauer.ts';
import { kachelBreite, NAME_AB } from '../../../lib/zeitachse/kachel.ts';
import { klassen } from '../../../ui/klassen.ts';
import type { Ansicht } from '../blick.ts';
import styles from './Bahn.module.css';
import { Bahnbild } from './Bahnbild.tsx';
import { ClipKachel } from './ClipKachel.tsx';
import { Uebergangsmarke } from './Uebergangsmarke.tsx';

/** Wider tiles keep their name in view while they are scrolled. */
const LANG = 800;

interface BahnProps {
  spur: Spur;
  hoehe: number;
  clips: readonly Clip[];
  uebergaenge: readonly Uebergang[];
  assets: Projekt['assets'];
  ansicht: Ansicht;
  auswahl: ReadonlySet<string>;
}

/**
 * The clips of one track. Elements of their own exist for those near the visible part that have room for a name,
 * and for the selected ones; the others are only drawn.
 */
export const Bahn = memo(function Bahn({
  spur,
  hoehe,
  clips,
  uebergaenge,
  assets,
  ansicht,
  auswahl,
}: BahnProps) {
  const { zoom, von, bis } = ansicht;
  return (
    <div
      className={klassen(styles.bahn, spur.locked && styles.gesperrt, spur.hidden && styles.verborgen)}
      data-bahn={spur.id}
    >
      <Bahnbild clips={clips} art={spur.kind} hoehe={hoehe} assets={assets} ansicht={ansicht} />
      {clips.map((clip) => {
        const gewaehlt = auswahl.has(clip.id);
        const breite = kachelBreite(clip, zoom);
        const gezeigt = breite >= NAME_AB && clip.start <= bis && clipEnde(clip) >= von;
        if (!gezeigt && !gewaehlt) return null;
        return (
          <ClipKachel
            key={clip.id}
            clip={clip}
            medium={assets[clip.assetId ?? '']}
            art={spur.kind}
            gewaehlt={gewaehlt}
            benannt={breite >= NAME_AB}
            lang={breite >= LANG}
          />
        );
      })}
      {uebergaenge.map((uebergang) => {
        const links = clips.find((clip) => clip.id === uebergang.aClipId);
        const naht = links && clipEnde(links);
        return naht !== undefined && naht >= von && naht <= bis ? (
          <Uebergangsmarke key={uebergang.id} uebergang={uebergang} naht={naht} />
        ) : null;
      })}
    </div>
  );
});
