/*
 * Runs the text that skriptBauen generates in a separate vm context with a small imitation of
 * After Effects, so the script is judged by what it does and not by its wording. ausfuehren
 * gathers messages, composition arguments, the saved path and the open undo groups in one record
 * per run, and the tests compare that record.
 */
import { runInNewContext } from 'node:vm';
import { expect, test } from 'vitest';
import { jsText, jsZahl, skriptBauen } from './skript.ts';

/**
 * Quotes, a backslash, a line feed, U+2028, an emoji and a comment end in one name: characters
 * that could end a string literal early or leave ASCII.
 */
const BOESE = `"'); alert('x') \\ Übung\n\u2028 🎬 */`;
/**
 * The height is NaN on purpose, so that the fallback of 1080 shows; a third of a second shows the
 * rounding to 0.333.
 */
const KOMPOSITION = {
  ...{ quelle: `/Filme/${BOESE}.mov`, projektDatei: '/Filme/K.aep', kompName: BOESE, hinweis: BOESE },
  ...{ breite: 1080, hoehe: Number.NaN, fps: 29.97, dauer: 1 / 3, startFrame: 60 },
};

/** Runs a script in a stand-in for After Effects, with files that are there, and tells what it did. */
function ausfuehren(skript: string, da: string[], offen: string | null = null, kaputt = false) {
  const meldungen: string[] = [];
  const komp = { layers: { add: () => ({}) }, openInViewer() {} } as Record<string, unknown>;
  const getan = { meldungen, komp, angelegt: [] as unknown[], gespeichert: '', gruppen: 0 };
  class File {
    exists: boolean;
    constructor(public fsName: string) {
      this.exists = da.includes(fsName);
    }
  }
  runInNewContext(skript, {
    File,
    ImportOptions: class {
      canImportAs = () => true;
    },
    ImportAsType: { FOOTAGE: 1 },
    alert: (text: string) => meldungen.push(text),
    confirm: () => true,
    app: {
      // The counter goes up at the start of a group and down at its end, so 0 after a run means
      // that no group was left open.
      beginUndoGroup: () => getan.gruppen++,
      endUndoGroup: () => getan.gruppen--,
      project: {
        file: offen && new File(offen),
        numItems: 0,
        importFile() {
          // Fails in the middle of the script's work, when the undo group is already open.
          if (kaputt) throw new Error('unlesbar');
        },
        items: {
          addComp: (...werte: unknown[]) => {
            getan.angelegt = werte;
            return komp;
          },
        },
        save: (datei: File) => {
          getan.gespeichert = datei.fsName;
        },
      },
    },
  });
  return getan;
}

test('any name arrives as it is, and the composition matches the timeline', () => {
  const skript = skriptBauen(KOMPOSITION);
  // Only line feeds and printable ASCII may occur in the script.
  expect(skript).toMatch(/^[\n -~]*$/);
  const getan = ausfuehren(skript, [KOMPOSITION.quelle]);
  expect(getan.meldungen).toEqual([BOESE]);
  expect(getan.angelegt).toEqual([BOESE, 1080, 1080, 1, 0.333, 29.97]);
  // Start frame 60 at 29.97 frames per second is 60 / 29.97 = 2.002 seconds.
  expect(getan.komp.displayStartTime).toBeCloseTo(2.002);
  expect(getan).toMatchObject({ gespeichert: '/Filme/K.aep', gruppen: 0 });
  expect([25, 0, 100, Number.NaN].map((zahl) => jsZahl(zahl, 7))).toEqual(['25', '0', '100', '7']);
  expect(jsText(null)).toBe('""');
});

test('a project of an earlier hand-over is only replaced while it is open', () => {
  const skript = skriptBauen(KOMPOSITION);
  // K.aep and K_2.aep are taken, so the search goes on to K_3.aep. If K.aep itself is the open
  // project, the search stops at once and saves there.
  const da = [KOMPOSITION.quelle, '/Filme/K.aep', '/Filme/K_2.aep'];
  expect(ausfuehren(skript, da).gespeichert).toBe('/Filme/K_3.aep');
  expect(ausfuehren(skript, da, '/Filme/K.aep').gespeichert).toBe('/Filme/K.aep');
});

test('a failure is the last word', () => {
  const skript = skriptBauen(KOMPOSITION);
  // Without the source file the script returns before it opens an undo group, and the closing hint
  // doesn't appear.
  expect(ausfuehren(skript, []).meldungen).toEqual([
    `Velmo: Die uebergebene Datei liegt nicht da:\n${KOMPOSITION.quelle}`,
  ]);
  const { meldungen, gruppen } = ausfuehren(skript, [KOMPOSITION.quelle], null, true);
  expect(meldungen).toEqual(['Velmo: Die Uebergabe ist schiefgegangen.\n\nError: unlesbar']);
  expect(gruppen).toBe(0);
});
