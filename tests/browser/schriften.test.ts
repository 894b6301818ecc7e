import { copyFile, mkdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { Schriftenstand } from '../../src/lib/schriften/typen.ts';
import { velmoStarten } from '../treiber/velmo.ts';
import { zeichenseite } from '../treiber/zeichenseite.ts';

const SCHRIFT = join(
  import.meta.dirname,
  '../../node_modules/@fontsource-variable/inter/files/inter-latin-wght-normal.woff2',
);

test('the fonts of a chosen folder can be drawn from the next start on', async () => {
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

    await seite.evaluate(() => void setTimeout(() => location.reload()));
    const gezeichnet = () =>
      seite.evaluate(async () => (await document.fonts.load('italic 700 20px "A&B 04"')).length);
    await expect.poll(gezeichnet).toBe(1);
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
