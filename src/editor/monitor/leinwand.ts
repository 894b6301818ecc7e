import { createContext, useContext } from 'react';

/** The canvas of the monitor, for what lies over its picture. */
export const Monitorleinwand = createContext<HTMLCanvasElement | null>(null);

export const useLeinwand = () => useContext(Monitorleinwand);
