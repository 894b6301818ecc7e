import { vergleicheFassungen } from '../../lib/updates/fassungen.ts';
import { ANLEITUNGEN } from './texte.ts';
import { wortsuche } from './wortsuche.ts';

export { ANLEITUNGEN };

/** One function of the program, explained in a few sentences. */
export interface Anleitung {
  titel: string;
  text: string;
  /** The version that it came with; missing for what was always there. */
  neu?: string;
}

/** Explanations of one subject. */
export interface Anleitungsgruppe {
  gruppe: string;
  eintraege: readonly Anleitung[];
}

/** The newest version that any explanation names; empty when none does. */
export function neuesteFassung(gruppen: readonly Anleitungsgruppe[] = ANLEITUNGEN): string {
  return gruppen
    .flatMap(({ eintraege }) => eintraege.flatMap(({ neu }) => neu ?? []))
    .reduce(
      (bisher, neu) =>
        !bisher || vergleicheFassungen(neu, bisher, Number.POSITIVE_INFINITY) > 0 ? neu : bisher,
      '',
    );
}

/** Whether an explanation came with the newest version. */
export const istNeu = ({ neu }: Anleitung, neueste = neuesteFassung()): boolean =>
  neu !== undefined && neu === neueste;

/** The groups with those explanations that hold the searched words; with `nurNeue` only what is new. */
export function anleitungFiltern(
  suche: string,
  nurNeue: boolean,
  gruppen: readonly Anleitungsgruppe[] = ANLEITUNGEN,
): Anleitungsgruppe[] {
  const passt = wortsuche(suche);
  const neueste = neuesteFassung(gruppen);
  return gruppen
    .map(({ gruppe, eintraege }) => ({
      gruppe,
      eintraege: eintraege.filter(
        (eintrag) =>
          (!nurNeue || istNeu(eintrag, neueste)) && passt(`${gruppe} ${eintrag.titel} ${eintrag.text}`),
      ),
    }))
    .filter(({ eintraege }) => eintraege.length > 0);
}
