import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import { CACHE_GB } from '../../lib/einstellungen/cachegrenze.ts';
import { editorStore } from '../store/store.ts';

const GIB = 1024 ** 3;
/** Only when no new copy has come for so long; the cache spares fresh files, whoever needs them. */
const RUHE_MS = 90_000;
/** Room for what else comes into the cache. */
const LUFT = 1.25;

/** Gigabytes that the cache would have to hold so that the open project's copies fit into it; null while they do. */
export const platznotStore = createStore<{ gb: number | null }>()(() => ({ gb: null }));

/** Looks whether the copies of the open project alone exceed the cache's limit. */
export async function platzNachsehen(): Promise<void> {
  const { projektMarke, fuerProjekt, project } = editorStore.getState();
  if (!Object.values(project.assets).some(({ proxy }) => proxy)) return;
  const antwort = await velmo?.cacheAufraeumen().catch(() => null);
  if (!antwort?.ok) return;
  const { nachher, grenze } = antwort;
  const gb = Math.min(CACHE_GB.max, Math.ceil((nachher / GIB) * LUFT));
  const hilft = nachher > grenze && gb * GIB > grenze;
  fuerProjekt(projektMarke, () => platznotStore.setState({ gb: hilft ? gb : null }));
}

/** Keeps an eye on that while files come and go. Gives the way to end it. */
export function platzBeobachten(): () => void {
  let uhr: ReturnType<typeof setTimeout> | undefined;
  const planen = () => {
    clearTimeout(uhr);
    uhr = setTimeout(platzNachsehen, RUHE_MS);
  };
  planen();
  const abmelden = editorStore.subscribe((neu, alt) => {
    if (neu.projektMarke !== alt.projektMarke) platznotStore.setState({ gb: null });
    if (neu.project.assets !== alt.project.assets) planen();
  });
  return () => {
    clearTimeout(uhr);
    abmelden();
  };
}
