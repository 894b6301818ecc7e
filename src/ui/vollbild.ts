import { useEffect } from 'react';

/** Ends a full-screen picture when a dialog opens, which would wait unseen behind it. */
export function useOhneVollbild(offen: boolean): void {
  useEffect(() => {
    if (offen && document.fullscreenElement) document.exitFullscreen().catch(() => {});
  }, [offen]);
}
