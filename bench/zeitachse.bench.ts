import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { build, preview } from 'vite';
import { browserFinden } from '../host/schale/browser/finden.ts';

const DAUER = 4000;
/** Seconds that each clip of the page takes. */
const CLIPLAENGE = 3;

function beschreiben(zeiten: number[]): string {
  const sortiert = zeiten.toSorted((a, b) => a - b);
  const ms = (wert = 0) => `${wert.toFixed(1)} ms`;
  return `Mitte ${ms(sortiert[sortiert.length >> 1])}, längstes ${ms(sortiert.at(-1))}`;
}

async function imBrowser(seite: Page) {
  const abspielen = await seite.evaluate(async (dauer) => {
    const { messung } = window;
    const { setPlayhead } = messung.editorStore.getState();
    messung.renders = 0;
    let kopf = 0;
    const uhr = setInterval(() => {
      kopf += 0.033;
      setPlayhead(kopf);
    }, 33);
    const zeiten = await messung.bilder(() => {}, dauer);
    clearInterval(uhr);
    return { zeiten, renders: messung.renders };
  }, DAUER);

  const scrollen = await seite.evaluate(async (dauer) => {
    const rollen = document.querySelector('[data-lineal]')!.closest('section')!.lastElementChild!;
    return window.messung.bilder(() => {
      rollen.scrollLeft += 60;
    }, dauer);
  }, DAUER);

  // In and out between the closest view and the one that shows nearly every clip.
  const zoomen = await seite.evaluate(async (dauer) => {
    const { editorStore, bilder } = window.messung;
    let richtung = -1;
    return bilder(() => {
      const { zoom } = editorStore.getState();
      if (zoom <= 6) richtung = 1;
      if (zoom >= 400) richtung = -1;
      window.__velmoZoomen?.(zoom * 1.15 ** richtung);
    }, dauer);
  }, DAUER);
  return { abspielen, scrollen, zoomen, ziehen: await ziehen(seite) };
}

/** Draws the edge of a clip to and fro with the real pointer. */
async function ziehen(seite: Page): Promise<number[]> {
  await seite.evaluate(() => {
    const { setZoom, setPlayhead } = window.messung.editorStore.getState();
    setZoom(60);
    setPlayhead(100);
    setPlayhead(0);
  });
  await seite.waitForTimeout(1000);
  const bahn = (await seite.locator('[data-bahn]').nth(2).boundingBox())!;
  const [kante, hoehe] = [bahn.x + 3 * CLIPLAENGE * 60 - 3, bahn.y + bahn.height / 3];
  await seite.mouse.move(kante, hoehe);
  await seite.mouse.down();
  const zeiten = seite.evaluate((dauer) => window.messung.bilder(() => {}, dauer), DAUER);
  const ende = Date.now() + DAUER;
  for (let i = 0; Date.now() < ende; i++) await seite.mouse.move(kante + 80 * Math.sin(i / 20), hoehe);
  await seite.mouse.up();
  const bewegt = await seite.evaluate(() => window.messung.editorStore.getState().past.length > 0);
  if (!bewegt) throw new Error('Die Kante liegt nicht unter dem Zeiger.');
  return zeiten;
}

/** How smoothly a timeline of 2,000 clips on 8 tracks plays, scrolls and zooms in a real browser. */
export async function messen(): Promise<{ name: string; wert: string }[]> {
  const ziel = await mkdtemp(join(tmpdir(), 'velmo-bench-'));
  const root = join(import.meta.dirname, 'zeitachse');
  await build({
    root,
    configFile: false,
    logLevel: 'error',
    // The build of React that also counts its drawings.
    resolve: { alias: { 'react-dom/client': 'react-dom/profiling' } },
    build: { outDir: ziel, emptyOutDir: true },
  });
  const server = await preview({
    root,
    configFile: false,
    build: { outDir: ziel },
    preview: { port: 0, host: '127.0.0.1' },
  });
  const browser = await chromium.launch({ executablePath: browserFinden(), args: ['--no-sandbox'] });
  try {
    const seite = await browser.newPage({ viewport: { width: 1680, height: 980 } });
    await seite.goto(server.resolvedUrls!.local[0]!);
    await seite.waitForFunction(
      () => window.messung && document.querySelectorAll('[data-clip]').length > 100,
    );
    await seite.waitForTimeout(1000);
    const { abspielen, scrollen, zoomen, ziehen } = await imBrowser(seite);
    return [
      { name: 'Bild beim Abspielen, 2.000 Clips', wert: beschreiben(abspielen.zeiten) },
      { name: 'Zeichnungen von React dabei', wert: String(abspielen.renders) },
      { name: 'Bild beim Scrollen', wert: beschreiben(scrollen) },
      { name: 'Bild beim Zoomen', wert: beschreiben(zoomen) },
      { name: 'Bild beim Trimmen', wert: beschreiben(ziehen) },
    ];
  } finally {
    await browser.close();
    await server.close();
    await rm(ziel, { recursive: true, force: true });
  }
}
