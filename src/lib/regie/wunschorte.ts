/** Wishes that the assistant can't fulfil itself, and where they belong. The first row that fits counts. */
const WUNSCHORTE: readonly { was: RegExp; satz: string; imSchnitt?: true }[] = [
  {
    was: /musik|song|(?<!\p{L})lied/u,
    satz: 'Musik kommt im Schnitt dazu: Zieh sie aus dem Medien-Pool unter den Film.',
    imSchnitt: true,
  },
  {
    was: /untertitel|schreib|schrift|tippfehler/,
    satz: 'Untertitel änderst du im Schnitt: Klick die Zeile in der Timeline an, der Text steht dann rechts.',
    imSchnitt: true,
  },
  {
    was: /titel|sticker|logo|einblend/,
    satz: 'Titel, Sticker und Logos legst du im Schnitt über den Film.',
    imSchnitt: true,
  },
  {
    was: /laut|leise|(?<!\p{L})ton(?!\p{L})/u,
    satz: 'Die Lautstärke stellst du im Schnitt ein: Klick den Clip an, rechts steht „Audio".',
    imSchnitt: true,
  },
  {
    was: /heller|dunkler|farb|kontrast|filter/,
    satz: 'Farbe und Helligkeit stellst du im Schnitt ein, oder genauer im Bereich „Farbe".',
    imSchnitt: true,
  },
  {
    was: /schneller|langsamer|tempo|zeitlupe/,
    satz: 'Das Tempo stellst du im Schnitt ein: Klick den Clip an, rechts steht „Tempo".',
    imSchnitt: true,
  },
  {
    was: /(?<!in)format|hochkant|querformat|quadrat|9:16|16:9/,
    satz: 'Das Format änderst du im Schnitt, unter dem Monitor bei „Format".',
    imSchnitt: true,
  },
  {
    was: /mehr \p{L}*(?:szenen|bilder|aufnahmen)|(?:szenen|bilder|aufnahmen) .*dazu/u,
    satz: 'Mehr Bilder vom Produkt: Leg sie unter „Einstellungen ändern" zu den Anwendungsszenen und lass neu rechnen.',
  },
  {
    was: /(?:szene|bild|aufnahme).*(?:sp[äa]t|fr[üu]h|l[äa]nger|k[üu]rzer)/,
    satz: 'Wann eine Szene kommt und wie lange sie steht, änderst du im Schnitt: Zieh ihren Clip oder seine Ränder.',
    imSchnitt: true,
  },
  {
    was: /hinten|am ende|am schluss/,
    satz: 'Wie weit ein Satz geht, änderst du im Schnitt: Zieh das Ende seines Clips weiter.',
    imSchnitt: true,
  },
  {
    was: /hook|einstieg|ander\p{L}* anfang/u,
    satz: 'Andere Einstiege: unter „Einstellungen ändern" auf „Hook-Test" stellen.',
  },
  {
    was: /export|speicher|datei|hochlad/,
    satz: 'Ein Video daraus macht „Exportieren" auf der Karte der Anzeige.',
  },
  {
    was: /satz|sätze|wort|aussage|versprecher|pause|ähm|stelle|raus|(?<!\p{L})weg(?!\p{L})|streich|schneid|kürz/u,
    satz: 'Einen Satz nimmst du im Schnitt heraus: Klick seinen Clip an und drück Umschalt+Entf, dann schließt sich die Lücke.',
    imSchnitt: true,
  },
];

/** Where a wish belongs; null when that can't be told. */
export function wunschortFinden(wunsch: string): { satz: string; imSchnitt: boolean } | null {
  // The patterns are written in small letters and carry no i flag, so without this „Musik" with
  // its capital would miss its row. Umlauts are lowered too: „Ähm" becomes „ähm".
  const klein = wunsch.toLowerCase();
  // Order decides, since a wish can fit several rows: „untertitel" also contains „titel", and „der
  // erste satz ist hinten abgeschnitten" has both „hinten" and „satz", so the broad last row must
  // stay behind the narrower ones. Patterns match inside words unless a lookbehind or lookahead
  // stops them: „information" doesn't count as „format", nor „mitglied" as „lied". No pattern has
  // the g flag, so test() keeps no position between calls.
  const ort = WUNSCHORTE.find(({ was }) => was.test(klein));
  // Rows that leave out imSchnitt, such as the one for another opening, give false, so callers get
  // a plain boolean and don't see the pattern.
  return ort ? { satz: ort.satz, imSchnitt: ort.imSchnitt ?? false } : null;
}
