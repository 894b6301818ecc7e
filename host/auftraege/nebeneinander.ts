/** Does some work on each entry, a few at a time; the first failure ends it all. */
export async function nebeneinander<T>(
  liste: readonly T[],
  hoechstens: number,
  tun: (einer: T, i: number) => Promise<void>,
) {
  let naechster = 0;
  const arbeiter = async () => {
    while (naechster < liste.length) {
      const i = naechster++;
      await tun(liste[i]!, i);
    }
  };
  await Promise.all(Array.from({ length: hoechstens }, arbeiter));
}
