/** Milliseconds of a frame that drawing from the queue may take. */
const ZEIT_JE_BILD = 4;

/** What waits to be drawn: first what the user sees, then the rest. */
const reihen = [new Set<() => void>(), new Set<() => void>()] as const;
const wartendeAufEnde = new Set<() => void>();
let laeuft = false;

function abarbeiten() {
  laeuft = false;
  const anfang = performance.now();
  for (const reihe of reihen)
    for (const malen of reihe) {
      if (performance.now() - anfang > ZEIT_JE_BILD) {
        anstossen();
        return;
      }
      reihe.delete(malen);
      malen();
    }
  for (const fertig of wartendeAufEnde) fertig();
  wartendeAufEnde.clear();
}

function anstossen() {
  if (!laeuft) requestAnimationFrame(abarbeiten);
  laeuft = true;
}

/** Draws soon, a little in each frame, so that no frame waits for it; gives the way to leave it. */
export function baldMalen(malen: () => void, sichtbar: boolean): () => void {
  const reihe = reihen[sichtbar ? 0 : 1];
  reihe.add(malen);
  anstossen();
  return () => {
    reihe.delete(malen);
  };
}

/** Calls back when nothing waits any more; gives the way to stop that. */
export function nachDemMalen(fertig: () => void): () => void {
  wartendeAufEnde.add(fertig);
  anstossen();
  return () => {
    wartendeAufEnde.delete(fertig);
  };
}
