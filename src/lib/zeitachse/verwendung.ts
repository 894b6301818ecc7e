import type { Schnittplan } from '../projekt/plantypen.ts';
import type { Clip, Projekt, Uebergang } from '../projekt/typen.ts';
import { alleSequenzen } from './sequenzen.ts';

/** What stands on some media, over all timelines of a project and the ads on its board. */
export interface Verwendung {
  clips: number;
  /** Transitions that show one of them over a cut. */
  uebergaenge: number;
  /** Stabilised clips that could no longer go back to what was shot. */
  originale: number;
  /** Ads that could no longer be cut. */
  anzeigen: number;
}

const medienImPlan = ({ abschnitte, szenen }: Schnittplan) =>
  [...abschnitte.flatMap(({ eintraege }) => eintraege), ...szenen.flatMap(({ plan }) => plan)].map(
    ({ assetId }) => assetId,
  );

/** What would be missing without these media. */
export function verwendung(projekt: Projekt, assetIds: ReadonlySet<string>): Verwendung {
  const sequenzen = alleSequenzen(projekt);
  const gehen = (id: string | null | undefined) => assetIds.has(id ?? '');
  const clips = sequenzen.flatMap((sequenz) => sequenz.clips);
  return {
    clips: clips.filter(({ assetId }) => gehen(assetId)).length,
    uebergaenge: sequenzen.flatMap(({ transitions }) => transitions).filter(({ assetId }) => gehen(assetId))
      .length,
    originale: clips.filter(({ assetId, stabilOriginal }) => gehen(stabilOriginal) && !gehen(assetId)).length,
    anzeigen: (projekt.regieAds?.plaene ?? []).filter(({ schnittplan }) =>
      medienImPlan(schnittplan).some(gehen),
    ).length,
  };
}

const jeListe = new WeakMap<readonly object[], ReadonlySet<string | null | undefined>>();

/** Ids of the media in a list, which must be frozen: every media card asks for them at every change. */
function medienIn(liste: readonly (Clip | Uebergang)[]) {
  const bekannte =
    jeListe.get(liste) ??
    new Set(
      liste.flatMap((einer) => [einer.assetId, 'stabilOriginal' in einer ? einer.stabilOriginal : null]),
    );
  jeListe.set(liste, bekannte);
  return bekannte;
}

/** Whether a timeline needs a medium: for a clip, as the original of a stabilised one, or over a cut. */
export const istBenutzt = (
  { clips, transitions }: Pick<Projekt, 'clips' | 'transitions'>,
  id: string,
): boolean => medienIn(clips).has(id) || medienIn(transitions).has(id);
