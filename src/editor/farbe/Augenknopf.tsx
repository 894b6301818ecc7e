/*
 * Draws a small eye button: the icon shows the present state, the tip names what a click does.
 */
import { Eye, EyeOff } from 'lucide-react';
import { IconKnopf } from '../../ui/Knopf.tsx';

/** Switches a correction step off and on. */
export function Augenknopf({ aus, umschalten }: { aus: boolean; umschalten: () => void }) {
  return (
    <IconKnopf
      icon={aus ? EyeOff : Eye}
      groesse="klein"
      tipp={aus ? 'Einschalten' : 'Ausschalten'}
      onClick={umschalten}
    />
  );
}
