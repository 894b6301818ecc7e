import { prozentText } from '../anzeige/werte.ts';
import { inhaltsBegriffe } from '../aussagen/wortarten.ts';
import type { Bildbegriff, Satzbilder } from '../projekt/plantypen.ts';
import { begriffeImSatz } from './bildbegriffe.ts';
import type { Segment } from './materialtypen.ts';
import { brollBegriffe } from './szenenplan.ts';

/** The scene that an ad shows, and why this one or none. */
export interface Szenenwahl {
  szene: Segment | null;
  grund: string;
}

export type Bildpunkte = Readonly<Record<string, readonly number[]>>;

/** Whether anybody knows what a recording shows. */
export const angesehen = ({ bildText, stelle }: Segment, punkte: Bildpunkte): boolean =>
  Boolean(bildText || punkte[stelle.assetId]?.length);

const textVon = ({ skriptText, transkript }: Segment) => skriptText || transkript;

/** The first of those with the highest value above 0. */
function hoechster<T>(liste: readonly T[], wert: (eines: T) => number): T | null {
  let [bester, bisher]: [T | null, number] = [null, 0];
  for (const eines of liste) {
    const seiner = wert(eines);
    if (seiner > bisher) [bester, bisher] = [eines, seiner];
  }
  return bester;
}

/** By comparing each statement with each recording; null where that was not done for these. */
function nachSatz(
  brolls: readonly Segment[],
  haupt: readonly Segment[],
  { fragen, punkte, schwelle }: Satzbilder,
  rest: string,
): Szenenwahl | null {
  const ids = new Set(haupt.map(({ id }) => id));
  const texte = new Set(
    haupt.flatMap(({ skriptText, transkript }) => [skriptText?.trim(), transkript.trim()]),
  );
  const paare = brolls.flatMap((broll) =>
    fragen.flatMap(({ frage, satz, ids: gesagtVon }, i) => {
      const gehoertDazu = gesagtVon.length ? gesagtVon.some((id) => ids.has(id)) : texte.has(satz.trim());
      const tor = punkte[broll.stelle.assetId]?.[i]?.tor ?? 0;
      return frage && gehoertDazu ? { broll, satz, tor } : [];
    }),
  );
  const bestes = hoechster(paare, ({ tor }) => tor);
  if (!bestes) return null;
  const { broll, satz, tor } = bestes;
  return tor >= schwelle
    ? {
        szene: broll,
        grund: `„${broll.name}" passt zu „${satz.slice(0, 60)}" (${prozentText(tor)}, nach Bildvergleich mit dem Satz)${rest}.`,
      }
    : {
        szene: null,
        grund: `Die beste Aufnahme („${broll.name}") erreicht nur ${prozentText(tor)} Übereinstimmung mit dem Gesagten, nötig sind ${prozentText(schwelle)}. Eine Szene zu nehmen, die nicht dazugehört, wäre geraten${rest}.`,
      };
}

export function anwendungsszeneWaehlen(
  brolls: readonly Segment[],
  haupt: readonly Segment[],
  bildPunkte: Bildpunkte,
  begriffe: readonly Bildbegriff[],
  satzBilder?: Satzbilder | null,
): Szenenwahl {
  const keine = (grund: string): Szenenwahl => ({ szene: null, grund });
  if (!brolls.length) return keine('Keine Anwendungsszenen im Material.');
  if (!haupt.length) return keine('Kein Hauptteil, über den eine Szene liegen könnte.');
  const gesehen = brolls.filter((broll) => angesehen(broll, bildPunkte));
  if (!gesehen.length) {
    const wer =
      brolls.length === 1 ? 'Die Anwendungsszene wurde' : `Keine der ${brolls.length} Anwendungsszenen wurde`;
    return keine(
      `${wer} vom Bildmodell angesehen. Ob sie gepasst hätte, ist damit nicht bekannt — das ist kein Urteil über das Material.`,
    );
  }
  const offen = brolls.length - gesehen.length;
  const rest = offen
    ? offen === 1
      ? ' (1 weitere wurde nicht angesehen und konnte nicht mitgewählt werden)'
      : ` (${offen} weitere wurden nicht angesehen und konnten nicht mitgewählt werden)`
    : '';
  const wahl = satzBilder && nachSatz(gesehen, haupt, satzBilder, rest);
  if (wahl) return wahl;

  const genannt = begriffeImSatz(haupt.map(textVon).join(' '), begriffe);
  const ids = new Set(genannt.map(({ id }) => id));
  const gesagt = new Set(haupt.flatMap(({ transkript }) => inhaltsBegriffe(transkript)));
  const szene =
    hoechster(gesehen, ({ stelle }) =>
      Math.max(
        0,
        ...brollBegriffe(bildPunkte[stelle.assetId] ?? [], begriffe).map(({ id, punkt }) =>
          ids.has(id) ? punkt : 0,
        ),
      ),
    ) ?? hoechster(gesehen, ({ bildText }) => inhaltsBegriffe(bildText).filter((b) => gesagt.has(b)).length);
  if (szene) return { szene, grund: `„${szene.name}" zeigt, wovon der Hauptteil spricht${rest}.` };
  return keine(
    genannt.length
      ? `Genannt wird ${genannt.map(({ id }) => `„${id}"`).join(', ')}, aber keine der ${gesehen.length} angesehenen Aufnahmen zeigt das erkennbar${rest}.`
      : `Der Hauptteil nennt nichts, wozu es ein Bild gäbe — eine Szene darüberzulegen wäre geraten${rest}.`,
  );
}
