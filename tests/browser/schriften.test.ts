import { copyFile, mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { Schriftenstand } from '../../src/lib/schriften/typen.ts';
import { velmoStarten } from '../treiber/velmo.ts';
import { zeichenseite } from '../treiber/zeichenseite.ts';

const SCHRIFT = join(
  import.meta.dirname,
  '../../node_modules/@fontsource-variable/inter/files/inter-latin-wght-normal.woff2',
);

test('the fonts of a chosen folder can be drawn from the next start on; a damaged file is left out', async () => {
  const velmo = await velmoStarten();
  try {
    const { seite, ordner, dialog } = velmo;
    const schriften = join(ordner, 'Documents', 'Schriften #1');
    await mkdir(schriften);
    await copyFile(SCHRIFT, join(schriften, 'A&B 04-BoldItalic.woff2'));
    await writeFile(join(schriften, 'Kaputt.ttf'), 'x'.repeat(2000));
    dialog.antworten('ordner', schriften);
    expect(await seite.evaluate(() => window.velmo!.schriftOrdnerWaehlen())).toMatchObject({
      ordner: [{ pfad: schriften, da: true, anzahl: 2 }],
      familien: [{ familie: 'A&B 04', gewichte: [700], kursivDa: true }, { familie: 'Kaputt' }],
    });

    await seite.evaluate(() => void setTimeout(() => location.reload()));
    const geladen = () =>
      seite.evaluate(() =>
        Array.from(document.fonts, ({ family, weight, style }) => `${family} ${weight} ${style}`).filter(
          (schnitt) => /A&B|Kaputt/.test(schnitt),
        ),
      );
    await expect.poll(geladen).toEqual(['"A&B 04" 700 italic']);
  } finally {
    await velmo.beenden();
  }
});

test('only the newest load of the fonts counts, and who waits for an older one gets it too', async () => {
  const { seite, modul, beenden } = await zeichenseite();
  try {
    await seite.route('**/datei/**', async (anfrage) => anfrage.fulfill({ body: await readFile(SCHRIFT) }));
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
        Object.assign(window, {
          velmo: {
            schriftListe: () => spaeter.then(() => alt),
            schriftOrdnerWeg: async () => {
              setTimeout(melden, 100);
              return neu;
            },
          },
        });
      },
      [stand('Weg', 'Bleibt'), stand('Bleibt')],
    );
    const schriften = await modul<typeof import('../../src/editor/schriften/schriften.ts')>(
      'editor/schriften/schriften.ts',
    );
    const ergebnis = await schriften.evaluate(async (modul) => {
      const gemeldet: string[][] = [];
      const namen = ({ familien }: Schriftenstand) => familien.map(({ familie }) => familie);
      modul.aufAenderung((stand) => gemeldet.push(namen(stand)));
      const alt = modul.schriftenBereit();
      const neu = await modul.ordnerEntfernen('/ordner');
      return {
        gemeldet,
        staende: [namen(await alt), namen(neu), namen(modul.schriftStand())],
        fehlende: modul.fehlende(['Bleibt', 'Gibt es nicht', '', ' ', undefined, 'Gibt es nicht', 'serif']),
      };
    });
    expect(ergebnis).toEqual({
      gemeldet: [['Bleibt']],
      staende: [['Bleibt'], ['Bleibt'], ['Bleibt']],
      fehlende: ['Gibt es nicht'],
    });
  } finally {
    await beenden();
  }
});
