/*
 * Plays lists of exports to the listener that `plan.ts` registers, and reads the status line after
 * each. The lists build on one another: what is said depends on what an earlier list has shown, so
 * their order matters.
 */
import { expect, test, vi } from 'vitest';
import type { Exportplaneintrag } from '../../lib/export/plan.ts';
import { editorStore } from '../store/store.ts';
import { offenerFehler } from '../store/zustand.ts';

/**
 * Hoisted, so that the object exists when the mocked bridge is loaded.
 */
const velmo = vi.hoisted(() => ({
  liste: (_: readonly Exportplaneintrag[]) => {},
  onExportPlan: (hoerer: typeof velmo.liste) => {
    velmo.liste = hoerer;
  },
  // Never settles, so the listener hears only the lists that the test plays.
  exportPlan: () => new Promise(() => {}),
}));
vi.mock('../../bruecke/zugang.ts', () => ({ velmo }));
await import('./plan.ts');

test('the status line says once how an export of the list has ended', () => {
  const { setStatus } = editorStore.getState();
  const eintrag = (id: string, felder: Partial<Exportplaneintrag>): Exportplaneintrag => ({
    ...{ id, name: `${id}.mp4`, pfad: `/filme/${id}.mp4`, stand: 'wartet', prozent: 0 },
    ...{ fehler: '', hinweis: '', zeit: Date.now(), direkt: false, ...felder },
  });
  /** What is said to a new list. */
  const gesagt = (...liste: Exportplaneintrag[]) => {
    // Emptied first, so an empty result means that this list has said nothing.
    setStatus('');
    velmo.liste(liste);
    return editorStore.getState().statusMessage;
  };
  const a = eintrag('a', { stand: 'fertig' });
  const b = eintrag('b', { stand: 'fehler', fehler: 'Es fehlt:\n/a.mp4\n\n--- FFmpeg ---' });
  const direkt = eintrag('c', { stand: 'fertig', direkt: true });
  expect(gesagt(eintrag('a', { stand: 'laeuft' }), eintrag('b', {}), eintrag('c', { direkt: true }))).toBe(
    '',
  );
  // Export a went from running to done and is told. The direct export c is done as well but isn't
  // mentioned.
  expect(gesagt(a, eintrag('b', { stand: 'laeuft' }), direkt)).toBe('Export fertig: /filme/a.mp4');
  // Of the error, only the part before the FFmpeg output is told, with its line breaks turned into
  // spaces.
  expect(gesagt(a, b, direkt)).toBe('„b.mp4" wurde nicht exportiert. Es fehlt: /a.mp4');
  expect(offenerFehler(editorStore.getState())).not.toBe('');
  // The same list again brings no news.
  expect(gesagt(a, b, direkt)).toBe('');
});
