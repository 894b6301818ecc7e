/*
 * Measures the loudness and colour of the spoken recordings, and on request hears them, groups
 * their takes, matches these with a script and lays b-rolls over the main part. The steps in
 * `materialPruefen` depend on their order: `takesPruefen` reads the loudness that `nahtMessen` put
 * into the store, and fills the map `worte` from which the script and scene steps draw. The takes
 * in turn decide what is matched and planned. The finding is returned to the run, while measured
 * values are also kept on the assets.
 */
import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import { saetzeBilden } from '../../lib/aussagen/saetze.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { Szenenzeile } from '../../lib/projekt/plantypen.ts';
import type { Bausteinrolle, Medium, Wortzeit } from '../../lib/projekt/typen.ts';
import { type Angleichung, bausteineAngleichen } from '../../lib/regie/angleichung.ts';
import { bausteineVon } from '../../lib/regie/bausteine.ts';
import { BEGRIFFE } from '../../lib/regie/bildbegriffe.ts';
import type { Takegruppe } from '../../lib/regie/materialtypen.ts';
import { type Skriptzuordnung, skriptBefund, skriptLesen, takesZuordnen } from '../../lib/regie/skript.ts';
import { szenenZusammenfassung } from '../../lib/regie/szenenlage.ts';
import { szenenPlan } from '../../lib/regie/szenenplan.ts';
import { abschnitteBilden } from '../../lib/regie/takewahl.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { worteErkennen } from '../../modelle/sprache.ts';
import { mittelFarbe } from '../../zeichnen/bildguete.ts';
import { bildLaden } from '../../zeichnen/bildladen.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';
import { bildGueteMessen } from './bildgueteprobe.ts';
import { bildMessen } from './materialmessung.ts';

/** Checks the material of an ad before anything is built. */

type Sprechrolle = Exclude<Bausteinrolle, 'broll'>;
/**
 * Also sets the order in which recordings are measured and matched with the script.
 */
const SPRECHROLLEN: readonly Sprechrolle[] = ['hook', 'mainpart', 'cta'];

export interface Materialbefund {
  /** What could not be heard, and why. */
  ungehoert: string[];
  naht: Angleichung;
  takes: Partial<Record<Sprechrolle, Takegruppe[]>>;
  /**
   * null when the script has no lines.
   */
  skript: { zuordnungen: Skriptzuordnung[]; satz: string } | null;
  /**
   * null when there is no take of the main part or no b-roll.
   */
  szenen: { zeilen: Szenenzeile<'plan'>[]; satz: string } | null;
}

export interface Pruefwahl {
  /** Also hear what is said, and compare the takes. */
  analysieren: boolean;
  sprache: string;
  skript: string;
}
export const pruefwahlStore = createStore<Pruefwahl>()(() => ({
  analysieren: true,
  sprache: 'de',
  skript: '',
}));
export const pruefplatz = laufplatz<Materialbefund>();

type Melden = (text: string) => void;
/**
 * Words by asset id. An empty list also stands for a recognition that failed; the reason is then
 * in `ungehoert`.
 */
type Worte = Map<string, Wortzeit<'datei'>[]>;

function medienIn(rollen: readonly Bausteinrolle[]): { art: Bausteinrolle; medium: Medium }[] {
  const { project } = editorStore.getState();
  const bausteine = bausteineVon(project);
  // A recording that lies in several roles counts for the first of them. This holds within one
  // call, so separate calls for two roles can both return it.
  const gesehen = new Set<string>();
  return rollen.flatMap((art) =>
    bausteine[art].flatMap((id) => {
      const medium = project.assets[id];
      if (!medium || gesehen.has(id)) return [];
      gesehen.add(id);
      return { art, medium };
    }),
  );
}

/** Loudness and colour of the recordings side by side; measured once for each file. */
async function nahtMessen(melden: Melden, signal: AbortSignal): Promise<Angleichung> {
  const messungen = [];
  for (const { art, medium } of medienIn(SPRECHROLLEN)) {
    const { id: assetId, name, path, hasAudio, thumb } = medium;
    let { lufs, spitze, bildFarbe } = medium;
    // undefined means not measured yet. Without a sound track it becomes null, which is a finding
    // and gets stored.
    if (lufs === undefined && hasAudio) {
      melden(`Lautheit wird gemessen: ${name}…`);
      const antwort = await velmo?.lautheit(path).catch(() => null);
      // Errors of the bridge are swallowed above, so an abort has to be asked for here before
      // anything is written.
      signal.throwIfAborted();
      // A failed measurement may succeed another time.
      if (antwort?.ok && antwort.wert) ({ lufs, spitze } = antwort.wert);
    } else lufs ??= null;
    if (bildFarbe === undefined && thumb) {
      const bild = await bildLaden(thumb);
      bildFarbe = bild && mittelFarbe(bild);
    }
    // Holds just what is known: after a failed measurement `lufs` is still undefined and left out,
    // so the next check measures again.
    const gemessen = { ...(lufs !== undefined && { lufs, spitze }), ...(bildFarbe && { bildFarbe }) };
    editorStore.getState().updateAsset(assetId, gemessen, path);
    const [r = 0, g = 0, b = 0] = bildFarbe ?? [];
    messungen.push({
      art,
      assetId,
      name,
      lufs: lufs ?? null,
      spitze: spitze ?? null,
      rgb: bildFarbe ? ([r, g, b] as const) : null,
    });
  }
  return bausteineAngleichen(messungen);
}

async function takesPruefen(
  sprache: string,
  worte: Worte,
  ungehoert: string[],
  melden: Melden,
  signal: AbortSignal,
): Promise<Materialbefund['takes']> {
  const takes: Materialbefund['takes'] = {};
  for (const rolle of SPRECHROLLEN) {
    const aufnahmen = [];
    for (const { medium } of medienIn([rolle])) {
      const { id: assetId, name, path, duration: dauer, hasAudio } = medium;
      // Spares a second recognition when the same recording lies in another role as well.
      if (hasAudio && !worte.has(assetId)) {
        melden(`Sprache wird gelesen: ${name}…`);
        // A failed recognition doesn't end the check: the take goes on without words. Recordings
        // that fail for the same reason add it to the list once.
        const gehoert = await worteErkennen(path, 0, dauer, { sprache }, { signal }).catch((fehler) => {
          signal.throwIfAborted();
          const grund = fehlerworte(fehler);
          if (!ungehoert.includes(grund)) ungehoert.push(grund);
          return [];
        });
        worte.set(assetId, gehoert);
      }
      melden(`Bild wird geprüft: ${name}…`);
      // Without a picture rating the take stays in the comparison; spreading null below adds no
      // fields.
      const guete = await bildGueteMessen(path, dauer).catch(() => null);
      signal.throwIfAborted();
      // Loudness that could not be measured is left out: null would say that there is no sound.
      const { lufs, spitze = null } = editorStore.getState().project.assets[assetId] ?? {};
      const woerter = worte.get(assetId) ?? [];
      aufnahmen.push({
        assetId,
        name,
        dauer,
        woerter,
        spitze,
        ...(lufs !== undefined && { lufs }),
        ...guete,
      });
    }
    // A role without recordings gets no key, which is why the later steps fall back to an empty
    // list.
    if (aufnahmen.length) takes[rolle] = abschnitteBilden(aufnahmen);
  }
  return takes;
}

function skriptPruefen(text: string, takes: Materialbefund['takes'], worte: Worte): Materialbefund['skript'] {
  const zeilen = skriptLesen(text);
  if (!zeilen.length) return null;
  // Matches one role at a time, and of each group of takes just the chosen one.
  const zuordnungen = SPRECHROLLEN.flatMap((rolle) =>
    takesZuordnen(
      (takes[rolle] ?? []).map(({ wahl: { assetId, name } }) => ({
        assetId,
        name,
        woerter: worte.get(assetId) ?? [],
      })),
      zeilen,
      rolle,
    ),
  );
  return { zuordnungen, satz: skriptBefund(zuordnungen, zeilen) };
}

/** Takes of the main part in their order; of several at one line of the script only the best. */
function hauptteil(takes: Takegruppe[] = [], skript: Materialbefund['skript']): string[] {
  const gewaehlte = takes.map(({ wahl }) => wahl);
  // Without a script the map is empty. Then no take has a line, and all of them stay.
  const nrVon = new Map(skript?.zuordnungen.map(({ assetId, zeile }) => [assetId, zeile?.nr]));
  const beste = new Map<number, string>();
  const guete = (id: string) => {
    const urteil = gewaehlte.find(({ assetId }) => assetId === id);
    // A defect weighs as much as 1000 points: a take with none and 40 points gets 1040, one with a
    // single defect and 90 points gets 90.
    return urteil ? 1000 - 1000 * urteil.maengel.length + urteil.punkte : 0;
  };
  for (const { assetId } of gewaehlte) {
    const nr = nrVon.get(assetId);
    const bisher = nr === undefined ? undefined : beste.get(nr);
    // A later take must be truly better to take over a line; at a tie the earlier one stays.
    if (nr !== undefined && (!bisher || guete(assetId) > guete(bisher))) beste.set(nr, assetId);
  }
  // Filters the list instead of reading `beste`, so the order of the takes is kept and those
  // without a line aren't lost.
  return gewaehlte
    .map(({ assetId }) => assetId)
    .filter((id) => nrVon.get(id) === undefined || beste.get(nrVon.get(id)!) === id);
}

async function szenenPlanen(
  haupt: readonly string[],
  skript: Materialbefund['skript'],
  worte: Worte,
  melden: Melden,
  signal: AbortSignal,
): Promise<Materialbefund['szenen']> {
  const brolls = [];
  // Returns before the b-rolls are looked at, as measuring their pictures would be for nothing.
  if (!haupt.length) return null;
  for (const { medium } of medienIn(['broll'])) {
    melden(`Szene wird angesehen: ${medium.name}…`);
    // A picture that can't be measured gives no scores, yet the b-roll stays in the list with
    // empty `punkte`.
    const { bildPunkte = [] } = await bildMessen(medium, BEGRIFFE, { signal });
    brolls.push({ assetId: medium.id, name: medium.name, dauer: medium.duration, punkte: bildPunkte });
  }
  if (!brolls.length) return null;
  const { assets } = editorStore.getState().project;
  // Lays the main takes end to end and moves their sentences along. After a take of 10 s, a
  // sentence from 2 to 4 in the next one, 8 s long, lies at 12 to 14, and the total is 18.
  let versatz: Sekunden<'plan'> = 0;
  const saetze = haupt.flatMap((id) => {
    const dauer = assets[id]?.duration ?? 0;
    const start = versatz;
    versatz += dauer;
    const zeile = skript?.zuordnungen.find(({ assetId }) => assetId === id)?.zeile;
    // A matched script line goes before the heard words and spans its whole take. If there is
    // neither, the take still gets one entry with empty text, so the plan has no hole there.
    const gesagt = zeile ? [] : saetzeBilden(worte.get(id) ?? []);
    const zeilen = gesagt.length ? gesagt : [{ von: 0, bis: dauer, text: zeile?.text ?? '' }];
    return zeilen.map(({ von, bis, text }) => ({
      text,
      von: start + von,
      bis: start + Math.min(bis, dauer),
    }));
  });
  const zeilen = szenenPlan<'plan', (typeof saetze)[number]>(saetze, brolls, { gesamt: versatz });
  return { zeilen, satz: szenenZusammenfassung(zeilen, brolls) };
}

/** "Material prüfen": nothing is built. */
export async function materialPruefen(): Promise<void> {
  const { analysieren, sprache, skript: text } = pruefwahlStore.getState();
  const lauf = laufBeginnen<Materialbefund>({
    was: 'Die Prüfung des Materials',
    jedeZeitachse: true,
    still: true,
    platz: pruefplatz,
  });
  await lauf.tun(async ({ signal, melden }) => {
    // Steps are told by text alone; null stands for a share that isn't known.
    const sagen = (was: string) => melden({ text: was, prozent: null });
    sagen('Material wird gemessen…');
    const naht = await nahtMessen(sagen, signal);
    // Without the analysis nothing is heard and no pictures of b-rolls are measured; just the
    // loudness and colour comparison is returned.
    if (!analysieren) return { ungehoert: [], naht, takes: {}, skript: null, szenen: null };
    const worte: Worte = new Map();
    const ungehoert: string[] = [];
    const takes = await takesPruefen(sprache, worte, ungehoert, sagen, signal);
    const skript = skriptPruefen(text, takes, worte);
    // Scenes are planned for the takes that `hauptteil` leaves, so a script line with several
    // takes is covered once.
    const szenen = await szenenPlanen(hauptteil(takes.mainpart, skript), skript, worte, sagen, signal);
    return { ungehoert, naht, takes, skript, szenen };
  });
}
