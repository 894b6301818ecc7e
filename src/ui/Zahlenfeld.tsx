import { Wertfeld, type WertfeldProps } from './Wertfeld.tsx';
import { zahlLesen, zahlText } from './zahl.ts';

interface ZahlenfeldProps extends Omit<WertfeldProps, 'form' | 'zuruecksetzen'> {
  /** Decimals that are shown and kept. */
  stellen?: number;
  /** Shows a plus sign, for values around zero. */
  mitPlus?: boolean;
}

/** A number. */
export function Zahlenfeld({ stellen = 0, mitPlus, ...rest }: ZahlenfeldProps) {
  const gerundet = (zahl: number | null) => (zahl === null ? null : Number(zahl.toFixed(stellen)));
  const form = {
    text: (wert: number) => zahlText(wert, stellen, mitPlus),
    lesen: (text: string) => gerundet(zahlLesen(text)),
  };
  return <Wertfeld {...rest} form={form} />;
}
