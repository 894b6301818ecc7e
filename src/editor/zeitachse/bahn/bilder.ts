/** Decoded pictures that are kept; the browser drops their pixels by itself when memory is short. */
const GRENZE = 3000;

const bilder = new Map<string, HTMLImageElement>();
const abonnenten = new Set<() => void>();

/** Calls back when a picture can be drawn that could not be before; gives the way to stop that. */
export function bilderAbonnieren(rueckruf: () => void): () => void {
  abonnenten.add(rueckruf);
  return () => {
    abonnenten.delete(rueckruf);
  };
}

/** The picture at a data address, once it can be drawn without a pause. */
export function fertigesBild(adresse: string): HTMLImageElement | null {
  const da = bilder.get(adresse);
  if (da) return da.dataset.fertig ? da : null;

  const bild = new Image();
  bild.src = adresse;
  bilder.set(adresse, bild);
  if (bilder.size > GRENZE) bilder.delete(bilder.keys().next().value!);
  bild.decode().then(
    () => {
      bild.dataset.fertig = 'ja';
      for (const rueckruf of abonnenten) rueckruf();
    },
    () => {},
  );
  return null;
}
