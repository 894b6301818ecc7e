import { vi } from 'vitest';
import type { Velmo } from '../src/bruecke/velmo.ts';

export const json = <T>(wert: T): T => JSON.parse(JSON.stringify(wert));

/** Page and host of a new run, joined without a window between them; each has modules of its own. */
export async function ohneFenster(ort: { nachtraege: string; projekte: string }) {
  // Has to come before the imports below: they then load afresh, and the new run starts without
  // the store or host state of an earlier one.
  vi.resetModules();
  const dateien = await import('../host/projekte/projektdatei.ts');
  const { fremdeFassung } = await import('../host/projekte/fremdfassung.ts');
  const { nachtraegeAblegen, nachtragen } = await import('../host/projekte/nachtrag.ts');
  const { alsProjektdatensatz } = await import('../host/projekte/eingang.ts');
  nachtraegeAblegen(ort.nachtraege);
  const dialog = { ziel: '' };
  const velmo: Partial<Velmo> = {
    saveProject: async (gezippt, pfad, herkunft) => {
      const projekt = alsProjektdatensatz(Buffer.from(gezippt));
      const ziel = pfad ?? dialog.ziel;
      return { canceled: false, ...(await dateien.speichernOderAufheben(projekt, ziel, !pfad, herkunft)) };
    },
    // The JSON copy keeps the host from sharing objects with the page's live state, and drops
    // undefined fields.
    projektNachtragen: (pfad, fassung, anders, ganz) =>
      (ganz ? dateien.fortschreiben : nachtragen)(pfad, fassung, json(anders)),
    openProjectPath: async (pfad) => json({ canceled: false, ...(await dateien.oeffnen(pfad)) }),
    fremdeFassung,
    autoPath: (name) => dateien.autoPfad(ort.projekte, name),
    recentsAdd: async () => [],
    recentsThumb: async () => [],
  };
  // Stubbed before the page's modules load, so that they find the bridge even while loading.
  vi.stubGlobal('window', { velmo });
  const { editorStore } = await import('../src/editor/store/store.ts');
  const { fragenAbonnieren, frageBeantworten } = await import('../src/editor/store/fragen.ts');
  const speichern = await import('../src/editor/projekt/speichern.ts');
  const { projektdateiOeffnen } = await import('../src/editor/projekt/oeffnen.ts');
  return {
    ...speichern,
    /** Ends it between two steps: nothing that the page still wants gets to the host. */
    abschiessen() {
      for (const name of Object.keys(velmo)) Object.assign(velmo, { [name]: () => new Promise(() => {}) });
    },
    dialog,
    stand: editorStore.getState,
    umbenennen: dateien.umbenennen,
    oeffnen: projektdateiOeffnen,
    fragenAbonnieren,
    frageBeantworten,
  };
}
