import { beforeEach, expect, test, vi } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { ersteWahl } from '../../lib/export/wahl.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';
import { frageBeantworten, fragenAbonnieren } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import { kommendeStore } from './einreihen.ts';
import { zielWaehlen } from './ziel.ts';

/**
 * vi.mock moves above the imports, so the object that its factory returns has to be hoisted as
 * well.
 */
const velmo = vi.hoisted(() => ({
  dateien: new Set<string>(),
  /** Number of requests that the drive still answers. */
  wach: Number.POSITIVE_INFINITY,
  istOrdner: async () => velmo.wach-- > 0,
  // A silent drive makes all names look taken, and asking here doesn't use up wach.
  gibtEs: async (pfad: string) => velmo.wach <= 0 || velmo.dateien.has(pfad),
  chooseExportTarget: vi.fn(),
  // plan.ts calls this and exportPlan as soon as ziel.ts loads it, so both must exist before a
  // test runs.
  onExportPlan: () => {},
  exportPlan: async () => [],
}));
vi.mock('../../bruecke/zugang.ts', () => ({ velmo }));

const wahl = ersteWahl({ width: 1920, height: 1080, fps: 25, sampleRate: 48_000 });

const { signal } = new AbortController();
const projekt = neuesProjekt();

beforeEach(() => {
  velmo.wach = Number.POSITIVE_INFINITY;
  velmo.dateien = new Set(['/filme/Urlaub.mp4', '/filme/Urlaub (2).mp4']);
  editorStore.getState().addAsset(medium('a', 'video', { path: '/filme/Urlaub.mp4' }));
});

test('a film beside the recording that it would replace gets the next free name, without a question', async () => {
  const gefragt = vi.fn();
  const ende = fragenAbonnieren((frage) => frage && gefragt(frage.text));
  // Urlaub.mp4 is the recording and Urlaub (2).mp4 lies on the disk, so counting from 2 ends at 3.
  expect(await zielWaehlen('/filme', 'Urlaub', wahl, projekt, signal)).toBe('/filme/Urlaub (3).mp4');
  expect(gefragt).not.toHaveBeenCalled();
  ende();
});

test("the system's dialog never proposes a recording, and asks again when one is chosen", async () => {
  velmo.chooseExportTarget.mockResolvedValueOnce('/filme/Urlaub.mp4').mockResolvedValueOnce('/filme/neu.mp4');
  expect(await zielWaehlen('', 'Urlaub', wahl, projekt, signal)).toBe('/filme/neu.mp4');
  // The proposal avoids names from the project, not those on the disk: (2) is fine here although
  // that file exists.
  expect(velmo.chooseExportTarget.mock.calls).toEqual([['Urlaub (2).mp4'], ['Urlaub (2).mp4']]);
});

test('a film still to come is only replaced when the user says so', async () => {
  const pfad = '/filme/bald.mp4';
  kommendeStore.setState([{ pfad } as ReturnType<typeof kommendeStore.getState>[number]], true);
  // Answers a microtask later, when the listener that saw the question has returned.
  const ende = fragenAbonnieren((frage) => frage && queueMicrotask(() => frageBeantworten(null)));
  velmo.chooseExportTarget.mockResolvedValueOnce(pfad);
  expect(await zielWaehlen('', 'bald', wahl, projekt, signal)).toBeNull();
  ende();
  kommendeStore.setState([], true);
});

// With 0 the first check fails. With 2 the first check and the one for (2) pass, (2) then seems
// taken, and the check for (3) throws; without it the search would never end.
test.each([0, 2])('a drive that falls silent after %d answers ends the search for a name', async (wach) => {
  velmo.wach = wach;
  await expect(zielWaehlen('/filme', 'Urlaub', wahl, projekt, signal)).rejects.toThrow(
    'Der Ordner „filme" ist nicht erreichbar.',
  );
});
