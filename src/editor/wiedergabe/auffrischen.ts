const zuhoerer = new Set<() => void>();

/** Tells a monitor whenever `bildVeraltet` is called; gives the way to stop that. */
export function auffrischenAnmelden(zeichnen: () => void): () => void {
  zuhoerer.add(zeichnen);
  return () => {
    zuhoerer.delete(zeichnen);
  };
}

/** The picture has changed by something that the store doesn't hold, such as a font or a mask that arrived. */
export function bildVeraltet(): void {
  for (const zeichnen of zuhoerer) zeichnen();
}
