/** What is spent and still free; amounts in US dollars. */
export interface Budgetstand {
  heute: number;
  /** Held back for requests that are still running. */
  reserviert: number;
  grenzeLauf: number;
  grenzeTag: number;
  /** −1 without a limit for the day. */
  freiHeute: number;
}

/** The local calendar day, such as "2026-10-30". */
export function heute(zeit = new Date()): string {
  const zwei = (zahl: number) => String(zahl).padStart(2, '0');
  return [zeit.getFullYear(), zwei(zeit.getMonth() + 1), zwei(zeit.getDate())].join('-');
}

/** Less than any request costs; sums of fractions are off by as much. */
const KRUMEN = 1e-9;

const betragAus = (wert: number): number => Math.max(0, wert || 0);

/**
 * The purse of a day. Each request reserves its highest cost before it is sent and books the real one
 * afterwards, so that requests side by side can't spend the same money twice.
 */
export class Budget {
  verbrauchtTag = 0;
  reserviert = 0;
  tag = '';

  constructor(
    public grenzeLauf = 0,
    public grenzeTag = 0,
  ) {}

  grenzenSetzen(grenzeLauf = 0, grenzeTag = 0): void {
    this.grenzeLauf = grenzeLauf;
    this.grenzeTag = grenzeTag;
  }

  /** A new day begins with nothing spent; running requests keep their reservation. */
  tagPruefen(tag: string): void {
    if (tag === this.tag) return;
    this.tag = tag;
    this.verbrauchtTag = 0;
  }

  reservieren(hoechstens: number, tag: string): { ok: true; betrag: number } | { ok: false; grund: string } {
    this.tagPruefen(tag);
    const betrag = betragAus(hoechstens);
    const { grenzeLauf, grenzeTag, verbrauchtTag, reserviert } = this;
    if (grenzeLauf > 0 && betrag > grenzeLauf + KRUMEN)
      return {
        ok: false,
        grund: `Diese Anfrage läge über der Grenze je Anfrage (${grenzeLauf.toFixed(2)} $).`,
      };
    if (grenzeTag > 0 && verbrauchtTag + reserviert + betrag > grenzeTag + KRUMEN)
      return {
        ok: false,
        grund: `Die Tagesgrenze von ${grenzeTag.toFixed(2)} $ wäre überschritten (heute schon ${verbrauchtTag.toFixed(2)} $, reserviert ${reserviert.toFixed(2)} $).`,
      };
    this.reserviert += betrag;
    return { ok: true, betrag };
  }

  /** Puts the real cost in place of the reservation. When nobody knows it, the reservation counts as spent. */
  buchen(reserviert: number, wirklich: number, tag: string, unklar: boolean): void {
    this.tagPruefen(tag);
    const vorher = betragAus(reserviert);
    const betrag = betragAus(wirklich);
    const rest = this.reserviert - vorher;
    this.reserviert = rest > KRUMEN ? rest : 0;
    this.verbrauchtTag += unklar ? Math.max(betrag, vorher) : betrag;
  }

  stand(tag: string): Budgetstand {
    this.tagPruefen(tag);
    const { verbrauchtTag, reserviert, grenzeLauf, grenzeTag } = this;
    const frei = grenzeTag > 0 ? Math.max(0, grenzeTag - verbrauchtTag - reserviert) : -1;
    return { heute: verbrauchtTag, reserviert, grenzeLauf, grenzeTag, freiHeute: frei };
  }
}
