import { copyFile, mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { textClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Schriftenstand } from '../../src/lib/schriften/typen.ts';
import { velmoStarten } from '../treiber/velmo.ts';
import { zeichenseite } from '../treiber/zeichenseite.ts';

const SCHRIFT = join(
  import.meta.dirname,
  '../../node_modules/@fontsource-variable/inter/files/inter-latin-wght-normal.woff2',
);

test('the fonts of a chosen folder are there at the next start, and the resting monitor draws them', async () => {
  const velmo = await velmoStarten();
  try {
    const { seite, ordner, dialog } = velmo;
    const schriften = join(ordner, 'Documents', 'Schriften #1');
    await mkdir(schriften);
    await copyFile(SCHRIFT, join(schriften, 'A&B 04-BoldItalic.woff2'));
    dialog.antworten('ordner', schriften);
    expect(await seite.evaluate(() => window.velmo!.schriftOrdnerWaehlen())).toMatchObject({
      ordner: [{ pfad: schriften, da: true, anzahl: 1 }],
      familien: [{ familie: 'A&B 04', gewichte: [700], kursivDa: true }],
    });

    // The file comes only after the monitor has shown the title and rests.
    let liefern = () => {};
    const ruhe = new Promise<void>((fertig) => {
      liefern = fertig;
    });
    await seite.route('**/*.woff2', async (anfrage) => {
      if (anfrage.request().url().includes('BoldItalic')) await ruhe;
      await anfrage.continue();
    });
    await seite.evaluate(() => void setTimeout(() => location.reload()));
    const stil = { content: 'mmmmiiii', font: 'A&B 04', italic: true, size: 200, box: false };
    const datei = join(ordner, 'Documents', 'Titel.velmoproj');
    const clips = [textClip({ trackId: 'v1', start: 0 }, stil)];
    await writeFile(datei, JSON.stringify({ ...neuesProjekt('Titel'), clips }));
    dialog.antworten('oeffnen', [datei]);
    await seite.getByRole('button', { name: /^Weitermachen/ }).click();

    /** Width of the title in the monitor, in pixels of a picture that is 960 wide. */
    const breite = () =>
      seite.evaluate(() => {
        const bild = window.__velmoBild?.(960);
        if (!bild) return 0;
        const hell = Array.from({ length: 960 }, (_, x) => x).filter((x) =>
          Array.from({ length: bild.height }, (_, y) => bild.data[4 * (y * 960 + x)]!).some(
            (rot) => rot > 128,
          ),
        );
        return (hell.at(-1) ?? 0) - (hell[0] ?? 0);
      });
    const bilder = () => seite.evaluate(() => window.__velmoBilder?.n);
    await expect.poll(breite).toBeGreaterThan(100);
    let zuletzt: number | undefined;
    await expect
      .poll(
        async () => {
          const vorher = zuletzt;
          zuletzt = await bilder();
          return vorher === zuletzt;
        },
        { interval: 500 },
      )
      .toBe(true);

    liefern();
    const soll = await seite.evaluate(async () => {
      await document.fonts.load('italic 700 100px "A&B 04"');
      const stift = new OffscreenCanvas(1, 1).getContext('2d')!;
      stift.font = 'italic 700 100px "A&B 04"';
      const { actualBoundingBoxLeft, actualBoundingBoxRight } = stift.measureText('mmmmiiii');
      return actualBoundingBoxLeft + actualBoundingBoxRight;
    });
    await expect.poll(async () => Math.abs((await breite()) - soll)).toBeLessThan(4);
  } finally {
    await velmo.beenden();
  }
});

test('only the newest list of fonts counts, and a file that is no font leaves it', async () => {
  const { seite, modul, beenden } = await zeichenseite();
  try {
    await seite.route('**/datei/**', async (anfrage) =>
      anfrage.fulfill({ body: anfrage.request().url().includes('Kaputt') ? 'x' : await readFile(SCHRIFT) }),
    );
    const stand = (...familien: string[]): Schriftenstand => ({
      ordner: [],
      anzahl: familien.length,
      familien: familien.map((familie) => ({
        familie,
        gewichte: [400],
        kursivDa: false,
        schnitte: [{ datei: `/${familie}.ttf`, name: familie, gewicht: 400, kursiv: false, groesse: 2000 }],
      })),
    });
    await seite.evaluate(
      ([alt, neu]) => {
        let melden = () => {};
        const spaeter = new Promise<void>((fertig) => {
          melden = fertig;
        });
        const schriftOrdnerWeg = async () => {
          setTimeout(melden, 100);
          return neu;
        };
        Object.assign(window, { velmo: { schriftListe: () => spaeter.then(() => alt), schriftOrdnerWeg } });
      },
      [stand('Weg', 'Kaputt', 'Bleibt'), stand('Kaputt', 'Bleibt')],
    );
    const schriften = await modul<typeof import('../../src/editor/schriften/schriften.ts')>(
      'editor/schriften/schriften.ts',
    );
    const ergebnis = await schriften.evaluate(async (modul) => {
      const namen = ({ familien }: Schriftenstand) => familien.map(({ familie }) => familie);
      const alt = modul.schriftenBereit();
      const neu = await modul.ordnerEntfernen('/ordner');
      const titel = ['Bleibt', 'Kaputt', 'Gibt es nicht', 'Gibt es nicht', ' ', undefined, 'serif'];
      const zuletzt = new Promise<string[]>((fertig) => {
        modul.aufAenderung((stand) => stand.familien.length === 1 && fertig(namen(stand)));
      });
      const fehlende = await modul.titelSchriften(titel.map((font) => ({ content: 'Text', font })));
      return { alt: namen(await alt), neu: namen(neu), zuletzt: await zuletzt, fehlende };
    });
    expect(ergebnis).toEqual({
      alt: ['Kaputt', 'Bleibt'],
      neu: ['Kaputt', 'Bleibt'],
      zuletzt: ['Bleibt'],
      fehlende: ['Kaputt', 'Gibt es nicht'],
    });
  } finally {
    await beenden();
  }
});
