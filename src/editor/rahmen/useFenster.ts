/*
 * Gives the title bar the window's state and buttons, read once from the bridge and then kept up
 * by its events.
 */
import { useEffect, useState } from 'react';
import { velmo } from '../../bruecke/zugang.ts';
import type { Fenstersteuerung } from '../../ui/Titelleiste.tsx';

/** State and buttons of this window; null where the system draws them. */
export function useFenster(): Fenstersteuerung | null {
  const [maximiert, setMaximiert] = useState(false);
  // False until info answers, and also if it fails, so the hook gives null till then.
  const [rahmenlos, setRahmenlos] = useState(false);

  useEffect(() => {
    if (!velmo) return;
    velmo.winIsMaximized().then(setMaximiert, () => {});
    velmo.info().then(
      (info) => setRahmenlos(info.rahmenlos),
      () => {},
    );
    // The returned function ends the subscription on unmount.
    return velmo.onWinState(setMaximiert);
  }, []);

  if (!velmo || !rahmenlos) return null;
  const { winMinimize, winMaximize, winClose } = velmo;
  return { maximiert, minimieren: winMinimize, maximieren: winMaximize, schliessen: winClose };
}
