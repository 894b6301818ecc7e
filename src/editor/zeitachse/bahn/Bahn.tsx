import { memo, useMemo } from 'react';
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

/** The clips of one track. Only those near the visible part exist, and the selected ones. */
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
  const sichtbare = useMemo(
    () => clips.filter((clip) => clip.start <= bis && clipEnde(clip) >= von),
    [clips, von, bis],
  );
  const gezeigte = auswahl.size
    ? clips.filter((clip) => auswahl.has(clip.id) || (clip.start <= bis && clipEnde(clip) >= von))
    : sichtbare;
  return (
    <div
      className={klassen(styles.bahn, spur.locked && styles.gesperrt, spur.hidden && styles.verborgen)}
      data-bahn={spur.id}
    >
      <Bahnbild clips={sichtbare} spur={spur} hoehe={hoehe} assets={assets} ansicht={ansicht} />
      {gezeigte.map((clip) => {
        const breite = kachelBreite(clip, zoom);
        return (
          <ClipKachel
            key={clip.id}
            clip={clip}
            medium={assets[clip.assetId ?? '']}
            art={spur.kind}
            gewaehlt={auswahl.has(clip.id)}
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
