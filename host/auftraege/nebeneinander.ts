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
  let gescheitert: { fehler: unknown } | null = null;
  const arbeiter = async () => {
    while (naechster < liste.length && !gescheitert) {
      const i = naechster++;
      try {
        await tun(liste[i]!, i);
      } catch (fehler) {
        gescheitert ??= { fehler };
      }
    }
  };
  await Promise.all(Array.from({ length: hoechstens }, arbeiter));
  if (gescheitert) throw (gescheitert as { fehler: unknown }).fehler;
}
