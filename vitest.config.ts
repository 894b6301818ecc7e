import { mergeConfig } from 'vitest/config';
import { BaseSequencer, type TestSpecification } from 'vitest/node';
import seiten from './vite.config.ts';

/** Folders by how long their tests take. */
const LANGE = ['/tests/export/', '/tests/', '/host/'];

/** What takes long begins first, also on a machine that has never run it, or one test would keep all others waiting. */
class Reihenfolge extends BaseSequencer {
  override async sort(dateien: TestSpecification[]): Promise<TestSpecification[]> {
    const rang = ({ moduleId }: TestSpecification) => {
      const stelle = LANGE.findIndex((ordner) => moduleId.includes(ordner));
      return stelle < 0 ? LANGE.length : stelle;
    };
    return (await super.sort(dateien)).sort((a, b) => rang(a) - rang(b));
  }
}

/**
 * They measure time or sound while the program plays, which a busy machine disturbs, so they may try again. Elsewhere a
 * test that fails now and then has found something; only where nobody can look at once does it get a second try, too.
 * `npm test` names what had to.
 */
const MESSUNGEN = [
  'tests/browser/gleichlauf.test.ts',
  'tests/browser/monitor.test.ts',
  'tests/browser/spracherkennung.test.ts',
];

export default mergeConfig(seiten, {
  test: {
    // Only to end what hangs: on a busy machine a start of the browser or of ffmpeg takes many seconds.
    testTimeout: 300_000,
    hookTimeout: 900_000,
    expect: { poll: { timeout: 120_000 } },
    // Browsers and ffmpeg use several processors each.
    maxWorkers: '60%',
    sequence: { sequencer: Reihenfolge },
    projects: [
      {
        extends: true,
        // Each file has a thread of its own, which starts sooner than a process.
        test: {
          name: 'Regeln',
          root: '.',
          include: ['src/**/*.test.{ts,tsx}', 'tests/{aufbau,zufall}/*.test.ts'],
          pool: 'threads',
        },
      },
      {
        extends: true,
        test: {
          name: 'Programm',
          root: '.',
          include: ['{host,tests}/**/*.test.{ts,tsx}'],
          exclude: ['tests/{aufbau,zufall}/**', ...MESSUNGEN],
          retry: process.env.CI ? 1 : 0,
        },
      },
      {
        extends: true,
        test: { name: 'Messungen', root: '.', include: MESSUNGEN, retry: 2 },
      },
    ],
  },
});
