/*
 * Turns the recordings of a run into segments and into sentences that tell the user what was
 * noticed. `materialSegmente` cuts each recording, marks openings that lean on something said
 * earlier, and then groups tries across all recordings. The grouped segments go to
 * `rollenVerdacht`, whose reasons end up among the hints, too.
 */
import type { Rollenverdacht } from '../projekt/anzeigentypen.ts';
import type { Rollenaufnahme, Segment, Segmentbefund } from './materialtypen.ts';
import { schliesstAn, segmenteFuerAufnahme } from './segmente.ts';
import { type Takegruppenoptionen, takeGruppenBilden } from './takegruppen.ts';
import { tonStandHinweis, tonStandSatz } from './tonstand.ts';

const ORDNER = { main: 'Mainpart', hook: 'Hook', cta: 'CTA', broll: 'B-Rolls' };

/** Recordings that lie where somebody speaks, and never do. What was not heard is not called silent. */
export function rollenVerdacht(
  aufnahmen: readonly Rollenaufnahme[],
  segmente: readonly Segment[],
): Rollenverdacht[] {
  return aufnahmen.flatMap(({ assetId, name, rolle, hatTon, tonStand, tonGrund }) => {
    // Goes by recording and not by role: one that is used in two roles is judged by all its
    // segments.
    const eigene = segmente.filter(({ stelle }) => stelle.assetId === assetId);
    // One segment with speech is enough to clear a recording. One without segments is not
    // questioned.
    if (rolle === 'broll' || !eigene.length || eigene.some(({ stumm }) => !stumm)) return [];
    // `hatTon` counts only where `tonStand` is missing.
    const stand = tonStand ?? (hatTon ? undefined : 'ohneTonspur');
    const liegt = `„${name}" liegt unter ${ORDNER[rolle]}`;
    const verdacht = (grund: string, vorschlag: 'broll' | null = null) => [
      { assetId, name, rolle, vorschlag, grund },
    ];
    // A failed measurement proves no silence, so no move is proposed.
    if (stand === 'erkennungFehler' || stand === 'tonNichtLesbar')
      return verdacht(
        `${liegt}. ${tonStandSatz(stand, tonGrund)} Die Aufnahme wird darum nicht umsortiert und nicht verplant — sie ist nicht unbrauchbar, sie ist ungemessen.`,
      );
    // Without a sound track there is nothing that could have been missed, so this is the only case
    // that proposes a move.
    if (stand === 'ohneTonspur')
      return verdacht(
        `${liegt}. Die Datei hat keine Tonspur. ${tonStandHinweis(stand)} Als Anwendungsszene ist sie verwendbar. Verschieben?`,
        'broll',
      );
    return verdacht(
      `${liegt} und hat eine Tonspur. ${tonStandSatz(stand, tonGrund)} Die Aufnahme wird darum nicht umsortiert und nicht verplant.`,
    );
  });
}

/** Cuts all recordings of a run into statements, and tells what was noticed about them. */
export function materialSegmente(
  aufnahmen: readonly Rollenaufnahme[],
  { minDauer, ...optionen }: Takegruppenoptionen & { minDauer?: number | undefined } = {},
): Segmentbefund {
  const einzeln = aufnahmen.flatMap((aufnahme) => {
    const [erstes, ...rest] = segmenteFuerAufnahme(aufnahme, { minDauer });
    if (!erstes) return [];
    // Only the first segment of a main recording can lack a predecessor in this way. One that
    // already names the segments it needs is left alone.
    const offen =
      aufnahme.rolle === 'main' &&
      !erstes.stumm &&
      !erstes.brauchtSegmentIds.length &&
      schliesstAn(erstes.transkript);
    return [offen ? { ...erstes, brauchtVorgaenger: true as const } : erstes, ...rest];
  });
  // Needs the segments of all recordings at once, since alternatives may lie in different files.
  const segmente = takeGruppenBilden(einzeln, optionen);
  const verdacht = rollenVerdacht(aufnahmen, segmente);

  const jeRolle = { hook: 0, main: 0, broll: 0, cta: 0 };
  for (const { rolle } of segmente) jeRolle[rolle]++;
  // `?? []` lets segments without a group drop out of `flatMap`: two with `tg:b#0` and one without
  // count as 1.
  const takeGruppen = new Set(segmente.flatMap(({ takeGruppe }) => takeGruppe ?? [])).size;
  // Counts recordings that gave a segment, so those without any don't appear in the hint.
  const dateien = new Set(segmente.map(({ stelle }) => stelle.assetId)).size;
  const stumme = segmente.filter(({ stumm }) => stumm).length;
  const abhaengig = segmente.filter(({ brauchtSegmentIds }) => brauchtSegmentIds.length).length;
  // Leaves out what `abhaengig` has counted, so that no segment is reported twice.
  const angeschlossen = segmente.filter(
    ({ brauchtVorgaenger, brauchtSegmentIds }) => brauchtVorgaenger && !brauchtSegmentIds.length,
  ).length;
  // A count of 0 or a failed condition leaves 0 or `false` in the list, and the filter at the end
  // keeps only the sentences.
  const hinweise = [
    segmente.length > dateien &&
      `Aus ${dateien} Datei(en) wurden ${segmente.length} Ausschnitte — eine Datei kann mehrere Aussagen enthalten.`,
    stumme &&
      `${stumme} Ausschnitt(e) ohne gesprochenen Text. Sie sind nicht unbrauchbar — sie können nur nicht sprechen.`,
    takeGruppen &&
      `${takeGruppen} Gruppe(n) alternativer Anläufe erkannt. Aus jeder kommt höchstens einer in ein Video.`,
    abhaengig &&
      `${abhaengig} Ausschnitt(e) brauchen den Ausschnitt davor, um verständlich zu sein — sie werden nicht einzeln verwendet.`,
    angeschlossen &&
      `${angeschlossen} Ausschnitt(e) beginnen mit einem Anschluss ("Deshalb …") und brauchen den Ausschnitt davor — sie werden nicht einzeln verwendet und stehen nie am Anfang einer Anzeige.`,
    !optionen.naehe && 'Ohne Satzmodell werden gleiche Aussagen nur über gemeinsame Wörter erkannt.',
    ...verdacht.map(({ grund }) => grund),
  ].filter((hinweis) => typeof hinweis === 'string');
  return { segmente, jeRolle, takeGruppen, hinweise, verdacht };
}
