/*
 * Measures scrolling and playing in a long film twice within one session, first undisturbed and
 * then while speech recognition runs beside it. The recognition is started in the page and left
 * running, and its progress text goes through a field on the window that the benchmark polls. The
 * second round begins only when that text names the second section, so the recognition is well
 * under way by then. The text read after that round shows how far it got.
 */
import { modellAblegen } from '../tests/modelle/ablegen.ts';
import { hoermodell, sprechen } from '../tests/modelle/hoermodell.ts';
import { medienordner } from '../tests/testmedien.ts';
import { velmoStarten } from '../tests/treiber/velmo.ts';
import { aufnahmen, bilder, film, oeffnen } from './langfilm.ts';

const WORTE = ['Hallo', 'Welt.'];
/** Long enough for every measurement. */
const SEKUNDEN = 1800;

interface Haken {
  __velmoSprache(): Promise<typeof import('../src/modelle/sprache.ts').sprachModul>;
  hoert?: string;
}

/** How smooth the timeline of a long film stays while speech is recognised beside it. */
export async function messen(): Promise<{ name: string; wert: string }[]> {
  const medien = medienordner();
  const velmo = await velmoStarten();
  const { seite } = velmo;
  const { keyboard, mouse } = seite;
  try {
    const { ordner } = await seite.evaluate(() => window.velmo!.modelleInfo());
    modellAblegen(ordner, 'onnx-community/whisper-base', hoermodell(WORTE, 20));
    const ton = medien.machen('rede.wav', ...sprechen(WORTE, [['Hallo', 1, 2]], SEKUNDEN));
    await oeffnen(velmo, film(aufnahmen(medien), 10_000));
    const bahn = (await seite.locator('[data-bahn=s0]').boundingBox())!;
    // Wheel events go to whatever lies under the pointer, so it has to rest on the track before
    // any scrolling.
    await mouse.move(bahn.x + 700, bahn.y + 20);
    const scrollen = async () => {
      await keyboard.down('Shift');
      // A hundred steps go one way and the next hundred go back, so the view returns to its start
      // after 200 steps instead of running into the end of the film.
      const ergebnis = await bilder(seite, async (i) => {
        await mouse.wheel(0, i % 200 < 100 ? 60 : -60);
        await seite.waitForTimeout(15);
      });
      await keyboard.up('Shift');
      return ergebnis;
    };
    const abspielen = async () => {
      await keyboard.press('Space');
      const ergebnis = await bilder(seite, () => seite.waitForTimeout(100));
      await keyboard.press('Space');
      return ergebnis;
    };
    const beides = async () => ({ scrollen: await scrollen(), abspielen: await abspielen() });

    const ohne = await beides();
    await seite.evaluate(
      async ([datei, bis]) => {
        const haken = window as unknown as Haken;
        const { erkenneSprache } = await haken.__velmoSprache();
        const melden = ({ text }: { text: string }) => {
          haken.hoert = text;
        };
        // Not awaited, because `evaluate` would otherwise return only after the whole recording
        // had been recognised. A failure is written to the same field as the progress.
        void erkenneSprache(datei, 0, bis, {}, { melden }).catch((grund) => {
          haken.hoert = String(grund);
        });
      },
      [ton, SEKUNDEN] as const,
    );
    // Gives an empty text before the first report, so that `includes` can be called on it.
    const stand = () => seite.evaluate(() => (window as unknown as Haken).hoert ?? '');
    while (!(await stand()).includes('Abschnitt 2')) await seite.waitForTimeout(200);
    const mit = await beides();
    const bis = await stand();
    await seite.evaluate(() => window.velmo!.rechnerAbschiessen());
    return [
      { name: 'Scrollen', wert: ohne.scrollen },
      { name: 'Scrollen, während Sprache erkannt wird', wert: mit.scrollen },
      { name: 'Abspielen', wert: ohne.abspielen },
      { name: 'Abspielen, während Sprache erkannt wird', wert: mit.abspielen },
      { name: 'So weit kam die Erkennung', wert: bis },
    ];
  } finally {
    await velmo.beenden();
    medien.aufraeumen();
  }
}
