import { Budget, type Budgetstand, heute } from '../../../src/lib/ki/budget.ts';
import { ausgabeGrenze } from '../../../src/lib/ki/dienst.ts';
import { kostenAus, PREIS_STAND, schaetzen } from '../../../src/lib/ki/kosten.ts';
import type { KiAntwort, KiAuftrag } from '../../../src/lib/ki/typen.ts';
import type { KiAnbieter } from './anbieter.ts';
import type { KiSchluessel } from './schluessel.ts';

/** Sends requests within the user's limits: each reserves its highest price first and books the real one afterwards. */
export function kiLauf(
  schluessel: Pick<KiSchluessel, 'werte' | 'verbrauch' | 'verbrauchMerken'>,
  { anfragen }: Pick<KiAnbieter, 'anfragen'>,
) {
  const topf = new Budget();
  let gelesen: Promise<void> | null = null;
  /** What an earlier run of the program has spent today counts, too. */
  const lesen = () =>
    (gelesen ??= schluessel.verbrauch().then(({ tag, betrag }) => {
      topf.tag = tag;
      topf.verbrauchtTag = betrag;
    }));
  /** Whatever still runs counts at its highest price: the program may end before its answer comes. */
  const merken = () =>
    schluessel.verbrauchMerken({ tag: topf.tag, betrag: topf.verbrauchtTag + topf.reserviert });

  return {
    topf,
    stand: async (tag = heute()): Promise<Budgetstand> => {
      await lesen();
      return topf.stand(tag);
    },

    async laufen(auftrag: KiAuftrag): Promise<KiAntwort> {
      const [werte] = await Promise.all([schluessel.werte(), lesen()]);
      const modell = auftrag.modell || werte.modell;
      const tag = heute();
      const schaetzung = schaetzen({
        eingabeText: auftrag.anweisung + auftrag.eingabe,
        ausgabeGrenze: ausgabeGrenze(auftrag.grenze),
        modell,
      });

      // From here to the request nothing waits, so that no other one can take the same money.
      topf.grenzenSetzen(werte.budgetLauf, werte.budgetTag);
      const reserve = schaetzung.bekannt ? topf.reservieren(schaetzung.bis, tag) : null;
      if (reserve && !reserve.ok)
        return { ok: false, art: 'budget', text: reserve.grund, schaetzung, budget: topf.stand(tag) };
      if (reserve) await merken();
      const buchen = async (betrag: number, unklar: boolean) => {
        if (!reserve) return;
        topf.buchen(reserve.betrag, betrag, tag, unklar);
        await merken();
      };

      const antwort = await anfragen({ ...auftrag, modell }).catch(async (fehler) => {
        await buchen(0, false);
        throw fehler;
      });
      const kosten = kostenAus(antwort.verbrauch, modell);
      // Without an answer, or without a word about its price, the reservation counts as spent.
      const unsicher = (!antwort.ok && antwort.vielleichtBerechnet === true) || antwort.verbrauch === null;
      await buchen(kosten.betrag, unsicher);
      return {
        ...antwort,
        kosten: { ...kosten, preisStand: PREIS_STAND, unsicher },
        schaetzung,
        budget: topf.stand(tag),
      };
    },
  };
}
