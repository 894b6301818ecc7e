const ABSTAND_MS = 5000;
const GEDULD_MS = 8000;

/** Asks a page again and again whether it still answers, and reports each change. Gives the function that ends it. */
export function seiteBewachen(fragen: () => Promise<unknown>, melden: (haengt: boolean) => void): () => void {
  let zu = false;
  let haengt = false;
  let naechste: NodeJS.Timeout;

  const runde = async () => {
    const geduld = setTimeout(() => {
      if (!zu && !haengt) melden(true);
      haengt = true;
    }, GEDULD_MS);
    // No answer at all changes nothing, and the end of a page is reported elsewhere.
    const lebt = await fragen().then(
      () => true,
      () => false,
    );
    clearTimeout(geduld);
    if (zu) return;
    if (lebt && haengt) melden(false);
    if (lebt) haengt = false;
    naechste = setTimeout(runde, ABSTAND_MS);
  };
  naechste = setTimeout(runde, ABSTAND_MS);
  return () => {
    zu = true;
    clearTimeout(naechste);
  };
}
