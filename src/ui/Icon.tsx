import type { LucideIcon } from 'lucide-react';

/** A picture of the icon set, imported by its name from `lucide-react`. */
export type IconBild = LucideIcon;

interface IconProps {
  bild: IconBild;
  groesse?: 14 | 16 | 20 | 24 | 32;
  /** Fills the shape, for things that are set, such as a keyframe. */
  gefuellt?: boolean;
  className?: string;
}

/** One line icon in the program's weight. It never speaks for itself: the control beside it carries the name. */
export function Icon({ bild: Bild, groesse = 16, gefuellt, className }: IconProps) {
  return (
    <Bild
      size={groesse}
      strokeWidth={1.75}
      fill={gefuellt ? 'currentColor' : 'none'}
      className={className}
      aria-hidden
      style={{ flex: 'none' }}
    />
  );
}
