const ABSTAND_MS = 5000;
const GEDULD_MS = 8000;

/** Asks a page again and again whether it still answers, and reports each change. Gives the function that ends it. */
export function wachen(fragen: () => Promise<unknown>, melden: (haengt: boolean) => void): () => void {
  let zu = false;
  let haengt = false;
  let naechste: NodeJS.Timeout;

  const runde = async () => {
    const geduld = setTimeout(() => {
      haengt = true;
      if (!zu) melden(true);
    }, GEDULD_MS);
    // A page that is gone doesn't hang; its end is reported elsewhere.
    const lebt = await fragen().then(
      () => true,
      () => false,
    );
    clearTimeout(geduld);
    if (zu) return;
    if (lebt && haengt) melden(false);
    haengt = false;
    naechste = setTimeout(runde, ABSTAND_MS);
  };
  naechste = setTimeout(runde, ABSTAND_MS);
  return () => {
    zu = true;
    clearTimeout(naechste);
  };
}
