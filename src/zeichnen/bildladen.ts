/** Loads a picture; null when that fails. */
export async function bildLaden(adresse: string): Promise<HTMLImageElement | null> {
  const bild = new Image();
  bild.src = adresse;
  return bild.decode().then(
    () => bild,
    () => null,
  );
}
