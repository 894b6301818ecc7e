/*
 * Checks what opening a project does to the one already open. The host's reads finish only when a
 * test releases them, which leaves room to change the open project in between. Both tests work on
 * the shared editor store, which starts anew before each, and the questions asked are caught in a
 * variable.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { Frage } from '../../lib/fragen/frage.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';
import { frageBeantworten, fragenAbonnieren } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import { projektdateiOeffnen, projektOeffnen } from './oeffnen.ts';

/** A drive that takes its time to read a project. */
const host = vi.hoisted(() => {
  // One entry for each read under way. Calling it finishes that read with what the record holds at
  // that moment, not at the request.
  const gelesen: (() => void)[] = [];
  const lesen = (path: string) =>
    new Promise((fertig) =>
      gelesen.push(() =>
        fertig({
          canceled: false,
          path,
          data: host.datei,
          neuVerknuepft: 0,
          fassung: '1',
          herkunft: 'B',
          daneben: null,
        }),
      ),
    );
  return {
    gelesen,
    datei: {} as object,
    fremd: null as string | null,
    velmo: {
      openProject: () => lesen('/B.velmoproj'),
      openProjectPath: lesen,
      fremdeFassung: async () => host.fremd,
      recentsAdd: async () => [],
      recentsThumb: async () => [],
    },
  };
});
vi.mock('../../bruecke/zugang.ts', () => ({ velmo: host.velmo }));

const stand = () => editorStore.getState();
let frage: Frage | null = null;
fragenAbonnieren((neue) => {
  frage = neue;
});

beforeEach(() => {
  vi.stubGlobal('window', {});
  host.datei = neuesProjekt('B');
  stand().newProject();
});

test.each([
  ['from the dialog', projektOeffnen],
  ['by its path', () => projektdateiOeffnen('/B.velmoproj')],
])(
  'what is done while another project is being read (%s) is not given up without a question',
  async (_wie, oeffnen) => {
    const fertig = oeffnen();
    await vi.waitFor(() => expect(host.gelesen).toHaveLength(1));
    // This changes the revision after the opening has already passed its first check, so it has to
    // ask again before it replaces anything.
    stand().addMarker(1);
    host.gelesen.shift()!();
    await vi.waitFor(() => expect(frage?.titel).toBe('Anderes Projekt öffnen?'));
    // A refusal ends the opening before a second read begins, so nothing more has to be released.
    frageBeantworten(false);
    await fertig;
    expect(stand().project.markers).toHaveLength(1);
  },
);

test('who comes back from the start page still has all steps of undo, unless a colleague has saved meanwhile', async () => {
  const oeffnen = () => projektdateiOeffnen('/B.velmoproj');
  const lesenLassen = async () => {
    await vi.waitFor(() => expect(host.gelesen).toHaveLength(1));
    host.gelesen.shift()!();
  };
  await Promise.all([oeffnen(), lesenLassen()]);
  stand().addMarker(1);
  stand().setView('start');
  // No read is released here: if the project weren't shown again from memory, this would never
  // finish.
  await oeffnen();
  expect(stand()).toMatchObject({ view: 'editor', past: [{ markers: [] }], dirty: true });

  stand().markSaved('/B.velmoproj', stand().projektMarke);
  // A version from elsewhere rules out the shortcut through memory, so the file is read again and
  // its state replaces the marker and the undo steps.
  host.fremd = 'neu';
  await Promise.all([oeffnen(), lesenLassen()]);
  expect(stand()).toMatchObject({ past: [], project: { markers: [] } });
});
