import { type CSSProperties, useMemo } from 'react';
import { bildlage } from '../../lib/bild/lage.ts';
import type { Kettenstueck, Kettenszene, Plankette, Schnittplan } from '../../lib/projekt/plantypen.ts';
import { planKette } from '../../lib/regie/kette.ts';
import { planAlsZeitachse } from '../../lib/regie/planzeitachse.ts';
import { vorgabe } from '../../lib/regie/vorgaben.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { useEditor } from '../store/useEditor.ts';

/** An ad as its card shows it: laid out as the timeline that it would become. */
export interface Anzeigenfilm {
  kette: Plankette;
  /** Width of the frame in heights. */
  seiten: number;
  /** Where the picture of a piece lies in the frame at a time of the ad. */
  lage(teil: Kettenstueck | Kettenszene, zeit: Sekunden<'plan'>): CSSProperties;
}

const anteil = (wert: number, ganzes: number) => `${(100 * wert) / ganzes}%`;

export function useAnzeigenfilm(plan: Schnittplan): Anzeigenfilm {
  const projekt = useEditor(({ project }) => project);
  const { assets } = projekt;
  const art = vorgabe(plan.vorgabe);
  // With another one the preview begins anew, so that it stays whatever else changes in the project.
  const kette = useMemo(
    () => planKette(plan, art, (id) => assets[id]?.duration ?? null),
    [plan, art, assets],
  );
  return useMemo(() => {
    const { rahmen, clips } = planAlsZeitachse(projekt, plan, kette, art, '');
    const { width: b, height: h } = { ...projekt.settings, ...rahmen };
    return {
      kette,
      seiten: b / h,
      lage({ assetId, start }, zeit) {
        const clip = clips.find((einer) => einer.assetId === assetId && einer.start === start);
        const { width = 0, height = 0 } = projekt.assets[assetId] ?? {};
        if (!clip || !width || !height) return {};
        const { kasten } = bildlage(clip, zeit - start, { b, h }, { b: width, h: height });
        return {
          left: anteil(kasten.x, b),
          top: anteil(kasten.y, h),
          width: anteil(kasten.b, b),
          height: anteil(kasten.h, h),
        };
      },
    };
  }, [plan, art, kette, projekt]);
}
