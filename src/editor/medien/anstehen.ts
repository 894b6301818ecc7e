/** A gate that lets a few pieces of work through at a time, in the order in which they came. */
export function anstehen(zugleich: number) {
  const wartend: (() => void)[] = [];
  let frei = zugleich;
  return async <T>(tun: () => Promise<T>): Promise<T> => {
    if (frei > 0) frei -= 1;
    else await new Promise<void>((dran) => wartend.push(dran));
    try {
      return await tun();
    } finally {
      const naechster = wartend.shift();
      if (naechster) naechster();
      else frei += 1;
    }
  };
}
