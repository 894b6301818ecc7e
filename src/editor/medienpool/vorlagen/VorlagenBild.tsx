/*
 * Draws a small sketch for a group of templates, not for a single one: `VorlagenBild` lays a dark
 * ground and has the group's function in `BILDER` put its shapes on top in the chosen colour. The
 * table is a `Record` over the group type, so a new group doesn't compile until it has a picture.
 */
import type { ReactNode } from 'react';
import type { MgVorlagenEintrag } from '../../../lib/mgvorlagen/typen.ts';

const BLASS = 0.55;

/** What the templates of a group put where. */
const BILDER: Record<MgVorlagenEintrag['gruppe'], (farbe: string) => ReactNode> = {
  Bauchbinde: (farbe) => (
    <>
      <rect x="5" y="21" width="32" height="10" rx="1.5" fill={farbe} />
      <rect x="8" y="23.5" width="18" height="2" rx="1" fill="#fff" />
      <rect x="8" y="27" width="12" height="1.6" rx="0.8" fill="#fff" opacity={BLASS} />
    </>
  ),
  Titel: (farbe) => (
    <>
      <rect x="10" y="10" width="44" height="7" rx="1.5" fill="#fff" />
      <rect x="20" y="20.5" width="24" height="1.6" rx="0.8" fill={farbe} />
      <rect x="17" y="25" width="30" height="2.4" rx="1.2" fill="#fff" opacity={BLASS} />
    </>
  ),
  Hinweis: (farbe) => (
    <>
      <path d="M10 18l9-6v12z" fill={farbe} />
      <rect x="23" y="12" width="32" height="12" rx="2.5" fill="#3a4356" />
      <rect x="27" y="17" width="22" height="2" rx="1" fill="#fff" />
    </>
  ),
  Abschluss: (farbe) => (
    <>
      <rect x="13" y="7" width="38" height="6" rx="1.5" fill="#fff" />
      <rect x="18" y="16" width="28" height="2.4" rx="1.2" fill="#fff" opacity={BLASS} />
      <path d="M27 23h10l-5 7z" fill={farbe} />
    </>
  ),
};

/** A small picture of the templates of a group in the chosen colour. */
export function VorlagenBild({ gruppe, farbe }: { gruppe: MgVorlagenEintrag['gruppe']; farbe: string }) {
  // The view box is as large as the picture, so a unit in `BILDER` is one pixel of the layout: the
  // bar of 'Bauchbinde' reaches from 5 to 37 across and from 21 to 31 of 36 down. The ground comes
  // first because SVG paints later shapes over earlier ones.
  return (
    <svg width="64" height="36" viewBox="0 0 64 36" aria-hidden style={{ flex: 'none' }}>
      <rect width="64" height="36" rx="5" fill="#1d2331" />
      {BILDER[gruppe](farbe)}
    </svg>
  );
}
