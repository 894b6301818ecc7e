import { useEffect, useState } from 'react';
import { nachKartenausfall } from '../../zeichnen/gl/bildrechner.ts';

/** Counts how often the graphics card has lost what was drawn. As the key of a canvas it brings a new one then. */
export function useKartenausfaelle(): number {
  const [ausfaelle, setAusfaelle] = useState(0);
  useEffect(() => nachKartenausfall(() => setAusfaelle((bisher) => bisher + 1)), []);
  return ausfaelle;
}
