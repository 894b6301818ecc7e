/** Windows hands on some 2,080 characters of an address, and Outlook takes 2,046. A line break counts as three. */
const HOECHSTENS = 2000;
const TEXT_HOECHSTENS = 1800;

/** The address that opens a new mail with as much of a text as every system hands on. */
export function mailadresse(betreff: string, text: string): string {
  let adresse = `mailto:?subject=${encodeURIComponent(betreff)}&body=`;
  // Error messages are cut to a length, and that may leave half a character, which no address can hold.
  const zeichenfolge = [...text.replace(/\p{Surrogate}/gu, '')];
  for (const zeichen of zeichenfolge.slice(0, TEXT_HOECHSTENS)) {
    const mehr = encodeURIComponent(zeichen);
    if (adresse.length + mehr.length > HOECHSTENS) break;
    adresse += mehr;
  }
  return adresse;
}
