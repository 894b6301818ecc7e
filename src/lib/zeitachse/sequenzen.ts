import { gleich } from '../projekt/gleich.ts';
import { neueId } from '../projekt/id.ts';
import { standardSpuren } from '../projekt/neu.ts';
import type { Ansicht, Clip, Projekt, Projekteinstellungen, Sequenz, Spur } from '../projekt/typen.ts';

/** Name of the timeline that every project begins with. */
export const HAUPT_NAME = 'Hauptprojekt';

/** A project whose list of timelines exists and knows the open one. */
export type ProjektMitSequenzen = Projekt & { sequenzen: Sequenz[]; aktiveSequenz: string };

export const sequenzId = (): string => neueId('seq');

/** What the list says of the open timeline: its name and where it comes from. Its clips there may be older ones. */
export const offenerEintrag = ({
  sequenzen,
  aktiveSequenz,
}: Pick<Projekt, 'sequenzen' | 'aktiveSequenz'>): Sequenz | undefined =>
  sequenzen?.find(({ id }) => id === aktiveSequenz);

/** Snapshot of the open timeline as it stands at the top of the project. */
export function offeneSequenz(projekt: Projekt, ansicht?: Ansicht): Sequenz {
  const eintrag = offenerEintrag(projekt);
  const blick = ansicht ?? eintrag?.ansicht;
  return {
    id: projekt.aktiveSequenz ?? sequenzId(),
    name: eintrag?.name ?? sequenzNameFrei(projekt, HAUPT_NAME),
    art: eintrag?.art ?? 'haupt',
    settings: { ...projekt.settings },
    tracks: projekt.tracks,
    clips: projekt.clips,
    transitions: projekt.transitions,
    markers: projekt.markers,
    ...(blick && { ansicht: blick }),
    ...(eintrag?.quelleSeqId !== undefined && { quelleSeqId: eintrag.quelleSeqId }),
    ...(eintrag?.quelleName !== undefined && { quelleName: eintrag.quelleName }),
  };
}

/**
 * Makes sure that the project lists its timelines. Projects from before there were several get one main
 * timeline; in a list that doesn't say which one is open, the top-level content joins as a further one.
 */
export function hauptSequenzSichern(projekt: Projekt): ProjektMitSequenzen {
  const { sequenzen = [], aktiveSequenz } = projekt;
  if (sequenzen.length && aktiveSequenz) return projekt as ProjektMitSequenzen;
  const offene = offeneSequenz(projekt);
  return { ...projekt, sequenzen: [...sequenzen, offene], aktiveSequenz: offene.id };
}

/** Writes the open timeline back into the list. */
export function sequenzSichern(projekt: Projekt, ansicht?: Ansicht): ProjektMitSequenzen {
  const mitListe = hauptSequenzSichern(projekt);
  const offene = offeneSequenz(mitListe, ansicht);
  const stelle = mitListe.sequenzen.findIndex((sequenz) => sequenz.id === offene.id);
  const sequenzen = stelle < 0 ? [...mitListe.sequenzen, offene] : mitListe.sequenzen.with(stelle, offene);
  return { ...mitListe, sequenzen };
}

/** Opens a timeline; the one left keeps `ansicht`. Null when no timeline has the id. */
export function sequenzWechseln(projekt: Projekt, id: string, ansicht?: Ansicht): ProjektMitSequenzen | null {
  const mitListe = hauptSequenzSichern(projekt);
  if (mitListe.aktiveSequenz === id) return mitListe;
  const ziel = mitListe.sequenzen.find((sequenz) => sequenz.id === id);
  return ziel ? hochholen(sequenzSichern(mitListe, ansicht), ziel) : null;
}

/** Puts a timeline's content at the top of the project, where every edit acts. */
function hochholen(projekt: ProjektMitSequenzen, sequenz: Sequenz): ProjektMitSequenzen {
  return {
    ...projekt,
    aktiveSequenz: sequenz.id,
    settings: { ...sequenz.settings },
    tracks: sequenz.tracks,
    clips: sequenz.clips,
    transitions: sequenz.transitions,
    markers: sequenz.markers,
  };
}

/** The main timeline that is open, or from which the open one was made. */
export function hauptzeitachseVon(projekt: Projekt): Sequenz | undefined {
  const offene = offenerEintrag(projekt);
  if (offene?.art === 'haupt') return offene;
  const haupt = (projekt.sequenzen ?? []).filter(({ art }) => art === 'haupt');
  return haupt.find(({ id }) => id === offene?.quelleSeqId) ?? haupt[0];
}

/** The tracks of a new timeline: one for picture, one for sound. */
export function sequenzStandardSpuren(): Spur[] {
  return standardSpuren().filter((spur) => spur.index === 0);
}

/** What a new timeline is made from. */
export interface Sequenzwunsch {
  name: string;
  settings: Projekteinstellungen;
  art?: Sequenz['art'];
  quelleSeqId?: string;
  quelleName?: string;
}

/** Adds an empty timeline at the end of the list. The open one stays open. */
export function sequenzAnhaengen(
  projekt: Projekt,
  { name, settings, art = 'short', quelleSeqId, quelleName }: Sequenzwunsch,
): ProjektMitSequenzen {
  const gesichert = hauptSequenzSichern(projekt);
  const neue: Sequenz = {
    id: sequenzId(),
    name: sequenzNameFrei(gesichert, name),
    art,
    settings: { ...settings },
    tracks: sequenzStandardSpuren(),
    clips: [],
    transitions: [],
    markers: [],
    ...(quelleSeqId !== undefined && { quelleSeqId }),
    ...(quelleName !== undefined && { quelleName }),
  };
  return { ...gesichert, sequenzen: [...gesichert.sequenzen, neue] };
}

/** Adds an empty timeline and opens it; the one left keeps `ansicht`. */
export function neueSequenzAnlegen(
  projekt: Projekt,
  wunsch: Sequenzwunsch,
  ansicht?: Ansicht,
): ProjektMitSequenzen {
  const mitNeuer = sequenzAnhaengen(projekt, wunsch);
  return sequenzWechseln(mitNeuer, mitNeuer.sequenzen.at(-1)!.id, ansicht)!;
}

/** The wished name, or the first free one made of it and a number. */
export function sequenzNameFrei({ sequenzen = [] }: Pick<Projekt, 'sequenzen'>, name: string): string {
  const vergeben = new Set(sequenzen.map((sequenz) => sequenz.name));
  if (!vergeben.has(name)) return name;
  for (let nummer = 2; nummer <= 998; nummer++) {
    if (!vergeben.has(`${name} ${nummer}`)) return `${name} ${nummer}`;
  }
  return `${name} ${Date.now().toString(36)}`;
}

/** Renames a timeline; other timelines keep their names to themselves. Null when nothing changes. */
export function sequenzUmbenannt(projekt: Projekt, id: string, name: string): ProjektMitSequenzen | null {
  const gesichert = hauptSequenzSichern(projekt);
  const stelle = gesichert.sequenzen.findIndex((sequenz) => sequenz.id === id);
  const eintrag = gesichert.sequenzen[stelle];
  const gewuenscht = name.trim();
  if (!eintrag || !gewuenscht || gewuenscht === eintrag.name) return null;
  const andere = gesichert.sequenzen.filter((sequenz) => sequenz !== eintrag);
  const frei = sequenzNameFrei({ sequenzen: andere }, gewuenscht);
  return { ...gesichert, sequenzen: gesichert.sequenzen.with(stelle, { ...eintrag, name: frei }) };
}

/** Whether it is a timeline that nothing else was made into; a variant in another format knows where it comes from. */
export const istHauptzeitachse = ({ art, quelleSeqId }: Pick<Sequenz, 'art' | 'quelleSeqId'>): boolean =>
  art === 'haupt' && !quelleSeqId;

/** Removes a timeline. Null for the last one, the open one, the main timeline and unknown ids: those stay. */
export function sequenzEntfernen(projekt: Projekt, id: string): Projekt | null {
  const { sequenzen = [], aktiveSequenz } = projekt;
  const eintrag = sequenzen.find((sequenz) => sequenz.id === id);
  if (sequenzen.length < 2 || id === aktiveSequenz || !eintrag || istHauptzeitachse(eintrag)) return null;
  return { ...projekt, sequenzen: sequenzen.filter((sequenz) => sequenz !== eintrag) };
}

/** All timelines of a project, the open one as it stands now. */
export function alleSequenzen(projekt: Projekt): Sequenz[] {
  return sequenzSichern(projekt).sequenzen;
}

const INHALT = ['settings', 'tracks', 'clips', 'transitions', 'markers'] as const;

/** What a timeline consists of. That of the open one lies at the top of the project. */
export type Zeitachseninhalt = Pick<Projekt, (typeof INHALT)[number]>;

/** All timelines as they stand now, the open one first. The list keeps an older copy of that, which nobody reads. */
export const jetzigeZeitachsen = (projekt: Projekt): Zeitachseninhalt[] => [
  projekt,
  ...(projekt.sequenzen ?? []).filter(({ id }) => id !== projekt.aktiveSequenz),
];

/** The project with other clips on any of its timelines; those that a rule leaves alone stay the same records. */
export function aufAllenZeitachsen(
  projekt: Projekt,
  aendern: (zeitachse: Zeitachseninhalt) => Clip[],
): Projekt {
  const neu = <Z extends Zeitachseninhalt>(zeitachse: Z): Z => {
    const clips = aendern(zeitachse);
    const gleiche = clips.every((clip, i) => clip === zeitachse.clips[i]);
    return gleiche && clips.length === zeitachse.clips.length ? zeitachse : { ...zeitachse, clips };
  };
  const { sequenzen, aktiveSequenz } = projekt;
  const andere = sequenzen?.map((sequenz) => (sequenz.id === aktiveSequenz ? sequenz : neu(sequenz)));
  const mitOffener = neu(projekt);
  return andere?.some((sequenz, i) => sequenz !== sequenzen![i])
    ? { ...mitOffener, sequenzen: andere }
    : mitOffener;
}

/** A timeline as it stands now, open or not; without an id the one that the project began with. */
export function zeitachseMit(projekt: Projekt, id: string | undefined): Zeitachseninhalt | undefined {
  const gesucht = id ?? projekt.sequenzen?.[0]?.id;
  return gesucht === projekt.aktiveSequenz ? projekt : projekt.sequenzen?.find((eine) => eine.id === gesucht);
}

/** Applies a rule as if a timeline were open, and opens again what was; null when there is no such timeline. */
export function beiOffener(
  projekt: Projekt,
  id: string | undefined,
  regel: (projekt: Projekt) => Projekt,
): Projekt | null {
  const { aktiveSequenz } = projekt;
  if (id === aktiveSequenz) return regel(projekt);
  const dort = id && aktiveSequenz && sequenzWechseln(projekt, id);
  return dort ? sequenzWechseln(regel(dort), aktiveSequenz) : null;
}

/**
 * A state of the project with that timeline open in which it differs from the present one: a step back or forth is to be
 * seen, wherever the user has looked since. Where nothing differs he stays in the timeline that he sees.
 */
export function mitUnterschiedOffen(ziel: Projekt, jetzt: Projekt): Projekt {
  const anders = (id: string | undefined) => {
    const [dort, hier] = [zeitachseMit(ziel, id), zeitachseMit(jetzt, id)];
    return dort && INHALT.some((feld) => !gleich(dort[feld], hier?.[feld]));
  };
  const { sequenzen = [] } = jetzt;
  const zuerst = [jetzt.aktiveSequenz, ziel.aktiveSequenz, ...sequenzen.map(({ id }) => id)];
  const gezeigte = zuerst.find(anders) ?? jetzt.aktiveSequenz;
  return (gezeigte && sequenzWechseln(ziel, gezeigte)) || ziel;
}
