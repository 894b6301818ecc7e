import kiPreisListe from './kipreise.json' with { type: 'json' };

export { kiPreisListe };

/** Date of the price list; every amount of money carries it. */
export const PREIS_STAND = kiPreisListe.stand;

/** US dollars for a million tokens that go in or come out. */
export interface KiPreis {
  modell: string;
  eingabe: number;
  ausgabe: number;
}

export const PREISE: readonly KiPreis[] = kiPreisListe.preise;

/** The model that is asked when the user has chosen none. */
export const STANDARD_MODELL = 'gpt-4o-mini';

/** Characters that one token stands for, for estimates. */
export const ZEICHEN_JE_MARKE = 3.3;

const MILLION = 1_000_000;

/** Price of a model, also of a dated version of it; null for an unknown one. */
export function preisVon(modell: string, liste = PREISE): KiPreis | null {
  const name = modell.trim().toLowerCase();
  // The longest name first, or "gpt-4o-mini-…" would be taken for "gpt-4o".
  const laengste = [...liste].sort((a, b) => b.modell.length - a.modell.length);
  return laengste.find((preis) => name.startsWith(preis.modell.toLowerCase())) ?? null;
}

/** About how many tokens a text has. */
export const markenSchaetzen = (text = ''): number => Math.ceil(text.length / ZEICHEN_JE_MARKE);

/** What a request will cost before it is sent. */
export interface KiSchaetzung {
  von: number;
  bis: number;
  /** False when the model has no price; then nothing can be promised. */
  bekannt: boolean;
  eingabeMarken: number;
  ausgabeMarkenHoechstens: number;
  /** Carried along; pictures have no price. */
  bilder: number;
  modell: string;
  preisStand: string;
}

interface Schaetzfrage {
  eingabeText: string;
  /** Most output tokens of one request. */
  ausgabeGrenze: number;
  anfragen?: number;
  modell: string;
  liste?: readonly KiPreis[];
  bilder?: number;
}

/** What requests of a kind will cost: `von` with short answers, `bis` with the longest that are allowed. */
export function schaetzen({
  eingabeText,
  ausgabeGrenze,
  anfragen = 1,
  modell,
  liste,
  bilder = 0,
}: Schaetzfrage): KiSchaetzung {
  const mal = Math.max(1, anfragen);
  const eingabeMarken = markenSchaetzen(eingabeText) * mal;
  const ausgabeMarkenHoechstens = Math.max(0, ausgabeGrenze) * mal;
  const preis = preisVon(modell, liste);
  const ein = (eingabeMarken * (preis?.eingabe ?? 0)) / MILLION;
  const aus = (ausgabeMarkenHoechstens * (preis?.ausgabe ?? 0)) / MILLION;
  return {
    von: ein + aus * 0.1,
    bis: ein + aus,
    bekannt: preis !== null,
    eingabeMarken,
    ausgabeMarkenHoechstens,
    bilder,
    modell,
    preisStand: PREIS_STAND,
  };
}

/** Token counts as the service reports them, among other things. */
export interface KiVerbrauch {
  input_tokens?: unknown;
  output_tokens?: unknown;
}

/** What a request has cost, in US dollars. */
export interface KiKosten {
  betrag: number;
  /** False when the model has no price. */
  bekannt: boolean;
  ein: number;
  aus: number;
}

/** What a request has cost by the usage that the service reports. */
export function kostenAus(
  verbrauch: KiVerbrauch | null | undefined,
  modell: string,
  liste?: readonly KiPreis[],
): KiKosten {
  const ein = Number(verbrauch?.input_tokens) || 0;
  const aus = Number(verbrauch?.output_tokens) || 0;
  const preis = preisVon(modell, liste);
  const betrag = preis ? (ein * preis.eingabe + aus * preis.ausgabe) / MILLION : 0;
  return { betrag, bekannt: preis !== null, ein, aus };
}

/** An amount in dollars as the user reads it. */
export function kostenText(betrag: number): string {
  if (!(betrag > 0)) return '0,00 $';
  return betrag < 0.01 ? 'unter 0,01 $' : `${betrag.toFixed(2).replace('.', ',')} $`;
}
