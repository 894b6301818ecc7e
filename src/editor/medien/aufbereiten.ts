import { createStore } from 'zustand/vanilla';
import type { Velmo } from '../../bruecke/velmo.ts';
import { velmo } from '../../bruecke/zugang.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { dauertLange } from '../../lib/medien/arbeitskopie.ts';
import { CACHE_FASSUNG, neuGelesen } from '../../lib/medien/neu.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { tonpegel } from '../../lib/ton/pegel.ts';
import { klingtNachRede } from '../../lib/ton/rede.ts';
import type { Medienbefund } from '../aktionen/medien.ts';
import { editorStore } from '../store/store.ts';
import { anstehen } from './anstehen.ts';
import { arbeitAnmelden } from './arbeit.ts';
import { fehlendMerken } from './fehlendestore.ts';
import { hochformatZoomKorrigieren } from './hochformat.ts';

/** Something that the host makes of a file for the editor. */
interface Beigabe {
  /** The field that shows whether the asset has it. */
  feld: 'cacheV' | 'thumb' | 'peaks' | 'seiten' | 'strip' | 'proxy';
  /** Whether files of this kind get it at all. */
  gilt(medium: Medium): boolean;
  /** Ask once also when the asset has it: what lies in the cache may be gone since the last run. */
  immer?: true;
  holen(bruecke: Velmo, medium: Medium): Promise<Partial<Medium>>;
  danach?(medium: Medium, felder: Partial<Medium>): void;
  /** What the user hears of it, since it can take minutes. */
  worte?: Record<'anfang' | 'fertig' | 'gescheitert', (name: string) => string>;
}

const STREIFENBILDER = 14;
const KUERZESTER_STREIFEN = 0.5;

const veraltet = (medium: Medium) => medium.cacheV !== CACHE_FASSUNG;
const leer = (wert: unknown) => !wert || (Array.isArray(wert) && wert.length === 0);

const BEIGABEN: readonly Beigabe[] = [
  {
    feld: 'cacheV',
    gilt: veraltet,
    holen: (bruecke, medium) =>
      bruecke.probe(medium.path).then(
        (probe) => neuGelesen(medium, probe),
        // A file that is gone must not be read again with every change.
        () => ({ cacheV: CACHE_FASSUNG }),
      ),
    danach: (medium, { width = 0, height = 0 }) => hochformatZoomKorrigieren(medium, width, height),
  },
  {
    feld: 'thumb',
    // Who is read anew gets it with that.
    gilt: (medium) => (medium.kind === 'video' || medium.kind === 'image') && !veraltet(medium),
    holen: async (bruecke, medium) => {
      const { path, kind, duration, inhaltAbdruck } = medium;
      const thumb = await bruecke.kachelbild(path, { kind, duration, inhaltAbdruck });
      return thumb ? { thumb } : {};
    },
  },
  {
    feld: 'peaks',
    gilt: ({ hasAudio }) => hasAudio,
    holen: async (bruecke, medium) => {
      const { path, duration } = medium;
      const peaks = await bruecke.waveform(path, duration);
      if (!peaks.length) return {};
      return { peaks, pegel: tonpegel(peaks, duration), redet: klingtNachRede({ ...medium, peaks })! };
    },
  },
  {
    feld: 'seiten',
    gilt: ({ hasAudio }) => hasAudio,
    holen: async (bruecke, { path }) => {
      const seiten = await bruecke.tonseiten(path);
      return seiten ? { seiten } : {};
    },
  },
  {
    feld: 'strip',
    gilt: ({ kind, duration }) => kind === 'video' && duration > KUERZESTER_STREIFEN,
    holen: async (bruecke, { path, duration }) => {
      const strip = await bruecke.filmstrip(path, duration, STREIFENBILDER);
      return strip.length ? { strip } : {};
    },
  },
  {
    feld: 'proxy',
    gilt: ({ kind }) => kind === 'video' || kind === 'audio',
    immer: true,
    holen: async (bruecke, { path, kind }) => {
      const proxy = await bruecke.makeProxy(path, kind === 'audio' ? 'audio' : 'video');
      return proxy ? { proxy } : {};
    },
    worte: {
      anfang: (name) => `Arbeitskopie für ${name} wird erzeugt…`,
      fertig: (name) => `${name} bereit.`,
      gescheitert: (name) => `Arbeitskopie für ${name} fehlgeschlagen — Vorschau nutzt das Original.`,
    },
  },
];

/**
 * Ids of the open project's files that have no working copy since making one has failed, and what is in its way; empty
 * when that is the file itself.
 */
export const kopielosStore = createStore<{ ids: ReadonlyMap<string, string> }>()(() => ({ ids: new Map() }));

/**
 * Working copies take minutes. Only a few are asked for at a time, so that another project's never wait for all of them,
 * nor those of short films for long ones.
 */
const [kurze, lange] = [anstehen(3), anstehen(2)];

/** Previews are many and quick: asked for all at once, those of thousands of files would hold up a frame. */
const VORSCHAUEN_ZUGLEICH = 24;
const vorschauen = Object.fromEntries(
  BEIGABEN.map(({ feld }) => [feld, anstehen(VORSCHAUEN_ZUGLEICH)]),
) as Record<Beigabe['feld'], ReturnType<typeof anstehen>>;

/** Ids of files whose copy has found no room on the disk or in memory. */
const ohnePlatz = new Set<string>();

/** What the host was asked for in this project. */
let gefragt = new Set<string>();
let gefragtFuer: symbol | null = null;
const schluessel = (feld: Beigabe['feld'], { id, path }: Pick<Medium, 'id' | 'path'>) =>
  `${feld}|${id}|${path}`;

/** Has the host make what an asset lacks; each thing once in each loaded project. */
export function aufbereiten(medium: Medium, melden?: (text: string) => void): void {
  const { projektMarke } = editorStore.getState();
  if (!velmo) return;
  if (projektMarke !== gefragtFuer) {
    gefragt = new Set();
    gefragtFuer = projektMarke;
    ohnePlatz.clear();
    kopielosStore.setState({ ids: new Map() });
  }
  for (const beigabe of BEIGABEN) {
    const { feld, gilt, immer } = beigabe;
    if (!gilt(medium)) continue;
    const frage = schluessel(feld, medium);
    if (gefragt.has(frage) || !(immer || veraltet(medium) || leer(medium[feld]))) continue;
    gefragt.add(frage);
    void besorgen(velmo, medium, beigabe, melden);
  }
}

/** Asks again for what the host could not make of a file while that was gone. */
export function nochmalAufbereiten(medium: Medium): void {
  for (const { feld } of BEIGABEN) gefragt.delete(schluessel(feld, medium));
  aufbereiten(medium);
}

/** Asks again for the copies that had found no room; there may be some by now. */
export function nachPlatzFragen(): void {
  const { assets } = editorStore.getState().project;
  const ids = [...ohnePlatz];
  ohnePlatz.clear();
  for (const id of ids) if (assets[id]) nochmalAufbereiten(assets[id]);
}

/** Has working copies made anew that have gone from the cache; the files themselves play until then. */
export async function kopienErneuern(medien: readonly Medium[]): Promise<void> {
  const { projektMarke, fuerProjekt, medienErgaenzen } = editorStore.getState();
  const kopien = medien.flatMap(({ proxy }) => proxy ?? []);
  const fort = new Set(kopien.length ? await velmo?.fehlende(kopien).catch(() => []) : []);
  if (!fort.size) return;
  fuerProjekt(projektMarke, () => {
    const ohne = medien.filter(({ proxy }) => proxy && fort.has(proxy));
    for (const medium of ohne) gefragt.delete(schluessel('proxy', medium));
    // The visit that follows every change of the files asks for the copies.
    medienErgaenzen(ohne.map(({ id, path }) => ({ id, path, felder: { proxy: null } })));
  });
}

/** News wait a millisecond for so many files of the project. */
const DATEIEN_JE_MS = 10;

/** What has come for a project and isn't written yet. */
let neues: { marke: symbol; befunde: Medienbefund[] } | null = null;

/** Each write costs as much as the project has files: a long one gets its news in bundles. */
function eintragen(befund: Medienbefund): void {
  const { projektMarke, project, fuerProjekt, medienErgaenzen } = editorStore.getState();
  if (neues?.marke !== projektMarke) {
    const buendel = { marke: projektMarke, befunde: [] };
    neues = buendel;
    setTimeout(() => {
      if (neues === buendel) neues = null;
      fuerProjekt(projektMarke, () => medienErgaenzen(buendel.befunde));
    }, Object.keys(project.assets).length / DATEIEN_JE_MS);
  }
  neues.befunde.push(befund);
}

async function besorgen(
  bruecke: Velmo,
  medium: Medium,
  { feld, holen, danach, worte }: Beigabe,
  melden?: (text: string) => void,
): Promise<void> {
  const { projektMarke, fuerProjekt, setFehler } = editorStore.getState();
  const { id, path } = medium;
  // The user may have shown another place for it meanwhile.
  const nochDa = () => editorStore.getState().project.assets[id]?.path === path;
  const nochOffen = () => editorStore.getState().projektMarke === projektMarke;
  const abhaken = worte && arbeitAnmelden('kopieren');
  if (worte) melden?.(worte.anfang(medium.name));
  let entfallen = false;
  const besorgt = async () => {
    // Its turn may come long after the user has taken it out again, as with an import from the wrong folder.
    entfallen = !nochOffen() || !nochDa();
    return entfallen ? {} : holen(bruecke, medium);
  };
  const kopieren = dauertLange(medium.duration) ? lange : kurze;
  const anstellen = worte ? kopieren : vorschauen[feld];
  let grund = '';
  const felder = await anstellen(besorgt).catch((fehler) => {
    grund = fehlerworte(fehler);
    return {};
  });
  abhaken?.();
  if (!nochOffen()) return;
  if (entfallen) return void gefragt.delete(schluessel(feld, medium));
  const gelungen = Object.keys(felder).length > 0;
  // Also when an undo has taken the file away for now, or brought back the place that it had before.
  if (gelungen) eintragen({ id, path, felder });
  if (!nochDa()) return;
  danach?.(medium, felder);
  // A file that is gone is told as that. Once it is back, all is asked for again.
  if (!gelungen && !(await bruecke.gibtEs(path).catch(() => false)))
    return void fuerProjekt(projektMarke, () => fehlendMerken(id));
  if (!worte) return;
  const bisher = kopielosStore.getState().ids;
  if (gelungen) {
    if (bisher.has(medium.id))
      kopielosStore.setState({ ids: new Map([...bisher].filter(([id]) => id !== medium.id)) });
    return melden?.(worte.fertig(medium.name));
  }
  fuerProjekt(projektMarke, () => {
    kopielosStore.setState(({ ids }) => ({ ids: new Map([...ids, [medium.id, grund]]) }));
    // Told once, not with each new attempt, nor of each file for which there is no room.
    const gesagt = bisher.has(medium.id) || (grund !== '' && ohnePlatz.size > 0);
    if (grund) ohnePlatz.add(medium.id);
    if (!gesagt) setFehler([worte.gescheitert(medium.name), grund].filter(Boolean).join(' '));
  });
}
