import { eigenstaendigBewerten } from '../aussagen/eigenstaendig.ts';
import { type Gedanke, gedankenBilden, mindestensLang } from '../aussagen/gedanken.ts';
import { mengenAngaben } from '../aussagen/mengen.ts';
import { anknuepfungsWort, tragenderSatz } from '../aussagen/merkmale.ts';
import { saetzeBilden } from '../aussagen/saetze.ts';
import { nurTonmarken } from '../aussagen/tonmarken.ts';
import { beginntMitBindewort, inhaltsBegriffe, traegtInhalt, wortKern } from '../aussagen/wortarten.ts';
import type { Zeitraum } from '../projekt/plantypen.ts';
import type { Wortzeit } from '../projekt/typen.ts';
import type { Rollenaufnahme, Segment } from './materialtypen.ts';
import { tonStandSatz } from './tonstand.ts';

/** The shortest segment. */
const SEGMENT_MINDESTENS = 0.8;
/** Silence that a segment takes along on each side: a part of what is there, and at most so much. */
const RAND_HOECHSTENS = 0.12;
const RAND_ANTEIL = 0.5;

const UNGESEHEN = 'Bildinhalt nicht ausgewertet.';

/** Whether a text ties to what was said before it. */
export const schliesstAn = (text: string): boolean =>
  beginntMitBindewort(text) || anknuepfungsWort(text) !== '';

/** Widens a spoken span by some of the silence around it. */
export function randLuft(
  von: number,
  bis: number,
  worte: readonly Zeitraum<'datei'>[],
  dauer: number,
): Zeitraum<'datei'> {
  const davor = worte.findLast((wort) => wort.bis <= von + 0.001)?.bis ?? 0;
  const danach = worte.find((wort) => wort.von >= bis - 0.001)?.von ?? Math.max(bis, dauer);
  const rand = (stille: number) => Math.min(RAND_HOECHSTENS, Math.max(0, stille * RAND_ANTEIL));
  const ende = bis + rand(danach - bis);
  return { von: Math.max(0, von - rand(von - davor)), bis: dauer ? Math.min(dauer, ende) : ende };
}

/** What all segments of a recording have in common. */
const gemeinsames = ({ rolle, name, bildText, maengel = [] }: Rollenaufnahme) => ({
  rolle,
  name,
  bildText,
  maengel,
  herkunft: ['gerechnet' as const, ...(bildText ? ['bild' as const] : [])],
});

/** A recording by its pictures: one segment for each shot, or one for all of it. */
function stummeSegmente(aufnahme: Rollenaufnahme, minDauer: number): Segment[] {
  const { assetId, dauer, quellStand, szenen = [], hatTon, tonStand, tonGrund, bildText } = aufnahme;
  const schnitte = [0, ...szenen.filter((zeit) => zeit > minDauer && zeit < dauer - minDauer), dauer];
  const bereiche = schnitte
    .slice(1)
    .map((bis, nr) => ({ nr, von: schnitte[nr]!, bis }))
    .filter(({ von, bis }) => bis - von >= minDauer);
  const stand = tonStand ?? (hatTon ? undefined : 'ohneTonspur');
  const zweifel = [stand === 'ok' ? '' : tonStandSatz(stand, tonGrund), bildText ? '' : UNGESEHEN];
  const unsicher = bereiche.length ? zweifel.filter(Boolean) : ['Kein Transkript.'];
  if (!bereiche.length && dauer > 0) bereiche.push({ nr: 0, von: 0, bis: dauer });
  return bereiche.map(({ nr, von, bis }) => {
    const stelle = { assetId, quellStand, von, bis };
    return {
      ...gemeinsames(aufnahme),
      id: `${assetId}#${nr}`,
      stelle,
      transkript: '',
      woerter: [],
      aussage: null,
      aussageVon: null,
      begriffe: [],
      angebot: [],
      belege: [{ stelle }],
      brauchtSegmentIds: [],
      stumm: true,
      unsicher,
    };
  });
}

/** Whether a passage can't be understood without the one before it. */
function brauchtDavor({ text, von, saetze }: Gedanke, worte: readonly Wortzeit<'datei'>[]): boolean {
  if (schliesstAn(text)) return true;
  const davor = worte.filter(({ bis }) => bis <= von + 0.001);
  // Nothing points back to an "Okay."
  if (!davor.some(({ text }) => traegtInhalt(wortKern(text)))) return false;
  return eigenstaendigBewerten(saetze, davor).abzuege.some(({ art }) => art === 'rueckverweis');
}

function gesprochenesSegment(aufnahme: Rollenaufnahme, gedanke: Gedanke, nr: number): Segment {
  const { assetId, dauer, quellStand, bildText, woerter } = aufnahme;
  const { text, von, bis, saetze } = gedanke;
  const keineAussage = nurTonmarken(text);
  const satz = keineAussage ? null : tragenderSatz(saetze);
  const stelle = { assetId, quellStand, ...randLuft(von, bis, woerter, dauer) };
  return {
    ...gemeinsames(aufnahme),
    id: `${assetId}#${nr}`,
    stelle,
    transkript: text,
    woerter: woerter.filter((wort) => wort.von >= von - 0.001 && wort.bis <= bis + 0.001),
    aussage: satz?.text ?? null,
    aussageVon: satz?.von ?? null,
    begriffe: keineAussage ? [] : inhaltsBegriffe(text),
    angebot: keineAussage ? [] : mengenAngaben(text),
    belege: [{ stelle, text }],
    brauchtSegmentIds: nr > 0 && brauchtDavor(gedanke, woerter) ? [`${assetId}#${nr - 1}`] : [],
    stumm: false,
    ...(keineAussage && { keineAussage }),
    unsicher: [
      keineAussage ?? (satz ? '' : 'Kein tragender Satz erkennbar — nur Füllwörter oder Bruchstücke.'),
      bildText ? '' : UNGESEHEN,
    ].filter(Boolean),
  };
}

/**
 * Cuts a recording into its statements. A b-roll is there for its picture, so it is cut by that, whatever was heard in
 * it; so is a recording in which nothing was said for long enough.
 */
export function segmenteFuerAufnahme(
  aufnahme: Rollenaufnahme,
  { minDauer = SEGMENT_MINDESTENS }: { minDauer?: number | undefined } = {},
): Segment[] {
  const gesprochen =
    aufnahme.rolle === 'broll'
      ? []
      : mindestensLang(gedankenBilden(saetzeBilden(aufnahme.woerter)), minDauer).map((gedanke, nr) =>
          gesprochenesSegment(aufnahme, gedanke, nr),
        );
  return gesprochen.length ? gesprochen : stummeSegmente(aufnahme, minDauer);
}
