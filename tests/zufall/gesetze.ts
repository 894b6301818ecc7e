import type { EditorStore } from '../../src/editor/store/store.ts';
import { gleich } from '../../src/lib/projekt/gleich.ts';
import type { Clip, Projekt } from '../../src/lib/projekt/typen.ts';
import { projektLaden } from '../../src/lib/projektdatei/laden.ts';
import { zumSpeichern } from '../../src/lib/projektdatei/speichern.ts';
import { clipEnde } from '../../src/lib/tempo/dauer.ts';
import { quelleZuClipZeit } from '../../src/lib/tempo/zeiten.ts';
import { BERUEHRUNG } from '../../src/lib/zeitachse/platzierung.ts';
import { alleSequenzen } from '../../src/lib/zeitachse/sequenzen.ts';
import { ausDemTakt, istAufnahme } from './drehtag.ts';
import type { Tat } from './taten.ts';

/** The film before and after a step. */
export interface Schritt {
  vorher: EditorStore;
  nachher: EditorStore;
}

/** Seconds by which neighbours may overlap: what was rounded since. */
const BERUEHRT = 0.03;
const RUNDUNG = 1e-9;
/** Seconds of the longest gap that nobody leaves on purpose. */
const AUFBLITZEN = 0.25;
/** Seconds of a recording that may go at a cut. */
const SCHNITTRAND = 0.15;

type Zeitachse = Pick<Projekt, 'clips' | 'tracks' | 'transitions'>;

const zeitachsen = ({ project }: EditorStore): readonly Zeitachse[] => alleSequenzen(project);

/** A stretch without a picture, and the clips that it lies between. */
interface Luecke {
  dauer: number;
  rand: string[];
}

function luecken({ clips, tracks }: Zeitachse): Luecke[] {
  const bildspuren = new Set(
    tracks.filter(({ kind, hidden }) => kind === 'video' && !hidden).map(({ id }) => id),
  );
  const bilder = clips
    .filter(({ type, trackId, disabled }) => type === 'media' && !disabled && bildspuren.has(trackId))
    .sort((a, b) => a.start - b.start);
  const gefunden: Luecke[] = [];
  let ende = bilder[0]?.start ?? 0;
  for (const clip of bilder) {
    const [von, bis] = [ende, clip.start];
    ende = Math.max(ende, clipEnde(clip));
    if (bis - von < BERUEHRUNG) continue;
    const istRand = (einer: Clip) =>
      Math.abs(clipEnde(einer) - von) < BERUEHRUNG || Math.abs(einer.start - bis) < BERUEHRUNG;
    gefunden.push({ dauer: bis - von, rand: bilder.filter(istRand).map(({ id }) => id) });
  }
  return gefunden;
}

/** Those of them that are too short to be meant. */
const aufblitzen = (zeitachse: Zeitachse): Luecke[] =>
  luecken(zeitachse).filter(({ dauer }) => dauer < AUFBLITZEN);

/** Which recordings play at each second of a file that the film shows. Near a cut, `spiel` seconds don't count. */
function mitspieler({ clips }: Zeitachse, spiel: number): Map<string, Set<string>> {
  const aufnahmen = clips.filter(istAufnahme);
  const karte = new Map<string, Set<string>>();
  for (const clip of clips) {
    if (clip.trackId !== 'v1' || !istAufnahme(clip)) continue;
    for (let sekunde = Math.ceil(clip.in); sekunde < clip.out; sekunde++) {
      const zeit = clip.start + quelleZuClipZeit(clip, sekunde);
      const stelle = `Sekunde ${sekunde} von ${clip.assetId}`;
      const dabei = karte.get(stelle) ?? new Set<string>();
      karte.set(stelle, dabei);
      for (const einer of aufnahmen)
        if (einer.start <= zeit + spiel && clipEnde(einer) > zeit - spiel) dabei.add(einer.assetId!);
    }
  }
  return karte;
}

/** Whether the film has a moment of a recording twice: of these one may go. */
const doppelt = ({ clips }: Zeitachse): boolean =>
  clips.some(
    (a) =>
      istAufnahme(a) &&
      clips.some((b) => a !== b && a.assetId === b.assetId && a.in < b.out - 0.02 && b.in < a.out - 0.02),
  );

const erster = <T>(liste: Iterable<T>, fehler: (einer: T) => string | null | false): string | null => {
  for (const einer of liste) {
    const gefunden = fehler(einer);
    if (gefunden) return gefunden;
  }
  return null;
};

/** What a file holds of a project; where somebody last looked at it doesn't count. */
const gespeichert = (projekt: Projekt): unknown =>
  JSON.parse(JSON.stringify(zumSpeichern(projekt)), (feld, wert) => (feld === 'ansicht' ? undefined : wert));

/** What holds after every step, whatever the hand does. Each law gives what breaks it. */
const IMMER = {
  /** Clips of a track do no more than touch. */
  platz: ({ nachher }: Schritt) =>
    erster(zeitachsen(nachher), ({ clips, tracks }) =>
      erster(tracks, ({ id, name }) => {
        const folge = clips.filter(({ trackId }) => trackId === id).sort((a, b) => a.start - b.start);
        return erster(folge.entries(), ([i, clip]) => {
          const um = i ? clipEnde(folge[i - 1]!) - clip.start : 0;
          return um > BERUEHRT && `${name}: ${um.toFixed(3)} s liegen bei ${clip.start.toFixed(2)} doppelt`;
        });
      }),
    ),

  /** Everything has its place, its range and its partner. */
  ordnung: ({ nachher }: Schritt) =>
    erster(zeitachsen(nachher), ({ clips, tracks, transitions }) => {
      const ids = new Set(clips.map(({ id }) => id));
      const spuren = new Set(tracks.map(({ id }) => id));
      if (ids.size < clips.length) return 'zwei Clips haben dieselbe Kennung';
      if (new Set(tracks.map(({ kind, index }) => `${kind}${index}`)).size < tracks.length)
        return 'zwei Spuren haben dieselbe Nummer';
      if (!transitions.every(({ aClipId, bClipId }) => ids.has(aClipId) && ids.has(bClipId)))
        return 'einem Übergang fehlt ein Clip';
      return erster(clips, ({ id, trackId, assetId, start, in: von, out, speed, kf }) => {
        const medium = nachher.project.assets[assetId ?? ''];
        const ende = medium && medium.kind !== 'image' ? medium.duration + 0.001 : Number.POSITIVE_INFINITY;
        if (!spuren.has(trackId)) return `${id} liegt auf keiner Spur`;
        if (![start, von, out, speed].every(Number.isFinite)) return `${id} hat keine Zahlen mehr`;
        if (start < -RUNDUNG || von < -RUNDUNG || out <= von || out > ende)
          return `${id} spielt ab ${start} von ${von} bis ${out}`;
        const ungeordnet = Object.values(kf ?? {}).some((liste) =>
          liste?.some(({ t }, i) => i > 0 && t < liste[i - 1]!.t),
        );
        return ungeordnet && `${id} hat Keyframes durcheinander`;
      });
    }),

  /** A file gives back what was saved. */
  datei({ nachher: { project } }: Schritt) {
    const satz = gespeichert(project);
    const geladen = projektLaden(satz, null);
    if (!geladen.ok) return geladen.fehler;
    const gleiches = gleich(gespeichert(geladen.projekt), satz);
    return geladen.schaden ?? (gleiches ? null : 'die Datei gibt etwas anderes zurück');
  },
};

/** What holds unless the user himself decides otherwise. */
const WENN_NICHT_GEWOLLT = {
  /** What was recorded together plays the same moment. */
  gleichlauf: ({ vorher, nachher }: Schritt) =>
    ausDemTakt(vorher.project) ? null : ausDemTakt(nachher.project),

  /** No new cut shows black. A gap that was there before may get shorter. */
  schwarz({ vorher: { project: vorher }, nachher: { project: nachher } }: Schritt) {
    const [damals, jetzt] = [aufblitzen(vorher), aufblitzen(nachher)];
    const raender = new Set(luecken(vorher).flatMap(({ rand }) => rand));
    const istNeu = ({ rand }: Luecke) => !rand.some((id) => raender.has(id));
    return jetzt.length > damals.length && jetzt.some(istNeu)
      ? 'zwischen zwei Clips blitzt es schwarz'
      : null;
  },

  /** Where the main camera stays, all that played with it stays, too. */
  vollzaehlig({ vorher, nachher }: Schritt) {
    if (doppelt(vorher.project) || ausDemTakt(vorher.project)) return null;
    const damals = mitspieler(vorher.project, -SCHNITTRAND);
    return erster(mitspieler(nachher.project, SCHNITTRAND), ([stelle, da]) => {
      const fehlt = [...(damals.get(stelle) ?? [])].filter((id) => !da.has(id));
      return fehlt.length > 0 && `bei ${stelle} fehlt ${fehlt.join(', ')}`;
    });
  },
};

/** A law that yields to the user's own word. */
export type Gesetz = keyof typeof WENN_NICHT_GEWOLLT;

/** What a step has broken; null when all is well. */
export function verstoss(schritt: Schritt, { darf = [], sagt }: Pick<Tat, 'darf' | 'sagt'>): string | null {
  // Who has locked a track is told what that costs.
  const gesagt = ['Nicht mitgerückt, weil gesperrt', ...(sagt ? [sagt] : [])].some((satz) =>
    schritt.nachher.statusMessage.includes(satz),
  );
  const geltende = Object.entries(WENN_NICHT_GEWOLLT).filter(
    ([name]) => !gesagt && !darf.includes(name as Gesetz),
  );
  return erster([...Object.values(IMMER), ...geltende.map(([, gesetz]) => gesetz)], (gesetz) =>
    gesetz(schritt),
  );
}
