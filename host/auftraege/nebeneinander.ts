/**
 * Does some work on each entry, a few at a time. After the first failure none begins any more, and it is told once
 * nothing runs any longer, so that the caller can tidy up.
 */
export async function nebeneinander<T>(
  liste: readonly T[],
  hoechstens: number,
  tun: (einer: T, i: number) => Promise<void>,
) {
  let naechster = 0;
  const fehler: unknown[] = [];
  const arbeiter = async () => {
    while (naechster < liste.length && !fehler.length) {
      const i = naechster++;
      try {
        await tun(liste[i]!, i);
      } catch (grund) {
        fehler.push(grund);
      }
    }
  };
  await Promise.all(Array.from({ length: hoechstens }, arbeiter));
  if (fehler.length) throw fehler[0];
}
