import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { medienClip } from '../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../src/lib/projekt/neu.ts';
import type { Projekt, Spur } from '../src/lib/projekt/typen.ts';
import { medium } from '../tests/schnittplatz.ts';
import { medienordner, testbild, testton } from '../tests/testmedien.ts';
import { type Velmo, velmoStarten } from '../tests/treiber/velmo.ts';

const FILMDAUER = 3 * 3600;
const SPUREN = 8;
const AUFNAHMEN = 4;
const AUFNAHMEDAUER = 600;

/** Milliseconds that each thing is done for; long enough for two automatic saves. */
const DAUER = 9000;

type Medien = ReturnType<typeof medienordner>;

/** A recording of ten minutes, copied together from ten encoded seconds. */
function aufnahme(medien: Medien, nummer: number): string {
  const farbe = ['-vf', `hue=h=${nummer * 80}`, '-pix_fmt', 'yuv420p'];
  const stueck = medien.machen(`stueck${nummer}.mp4`, ...testbild('640x360', 10), ...testton(10), ...farbe);
  const oft = String(AUFNAHMEDAUER / 10 - 1);
  return medien.machen(`film${nummer}.mp4`, '-stream_loop', oft, '-i', stueck, '-c', 'copy');
}

/** A film of three hours on eight full tracks. */
function film(pfade: readonly string[], clipzahl: number): Projekt {
  const assets = Object.fromEntries(
    pfade.map((path, i) => [`m${i}`, medium(`m${i}`, 'video', { path, duration: AUFNAHMEDAUER })]),
  );
  const tracks = Array.from({ length: SPUREN }, (_, i): Spur => {
    const art = i < SPUREN / 2 ? 'video' : 'audio';
    const offen = { muted: false, hidden: false, locked: false };
    return { id: `s${i}`, kind: art, name: `Spur ${i}`, index: i % (SPUREN / 2), height: 64, ...offen };
  });
  const laenge = (FILMDAUER * SPUREN) / clipzahl;
  const clips = Array.from({ length: clipzahl }, (_, i) => {
    const platz = { trackId: `s${i % SPUREN}`, start: Math.floor(i / SPUREN) * laenge };
    const ab = (i * 13) % (AUFNAHMEDAUER - laenge);
    return {
      ...medienClip(assets, assets[`m${i % AUFNAHMEN}`]!, platz),
      id: `c${i}`,
      in: ab,
      out: ab + laenge,
    };
  });
  return { ...neuesProjekt('Film'), assets, tracks, clips };
}

async function oeffnen({ seite, ordner, dialog }: Velmo, projekt: Projekt) {
  const datei = join(ordner, `${projekt.clips.length}.velmoproj`);
  writeFileSync(datei, JSON.stringify(projekt));
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  await seite.getByText(`${projekt.clips.length} Clips`).waitFor();
  // Filmstrips and waveforms come in; how fast is not the question here.
  await seite.waitForTimeout(15_000);
}

/** Does something again and again, and tells how long the frames took meanwhile. */
async function bilder(seite: Page, tun: (nummer: number) => Promise<void>): Promise<string> {
  const zeiten = seite.evaluate(async (dauer) => {
    const naechstes = () => new Promise<number>((weiter) => requestAnimationFrame(weiter));
    const dauern: number[] = [];
    const anfang = await naechstes();
    for (let zuletzt = anfang; zuletzt - anfang < dauer; ) {
      const jetzt = await naechstes();
      dauern.push(jetzt - zuletzt);
      zuletzt = jetzt;
    }
    return dauern.sort((a, b) => a - b);
  }, DAUER);
  const ende = Date.now() + DAUER;
  for (let i = 0; Date.now() < ende; i++) await tun(i);
  const dauern = await zeiten;
  const ueber = dauern.filter((dauer) => dauer > 50).length;
  const jeSekunde = Math.round((1000 * dauern.length) / DAUER);
  return `${jeSekunde} Bilder/s, längstes ${dauern.at(-1)?.toFixed(0)} ms, ${ueber} über 50 ms`;
}

/** Takes a clip at its right edge or in its middle and draws it to and fro. */
async function ziehen(seite: Page, clip: string, kante: boolean): Promise<string> {
  const kachel = (await seite.locator(`[data-clip=${clip}]`).boundingBox())!;
  const x = kante ? kachel.x + kachel.width - 3 : kachel.x + 200;
  const y = kachel.y + kachel.height / 3;
  const weg = kante ? -60 : 60;
  await seite.mouse.move(x, y);
  await seite.mouse.down();
  const ergebnis = await bilder(seite, (i) => seite.mouse.move(x + weg + 50 * Math.sin(i / 10), y));
  await seite.mouse.up();
  if (await seite.getByRole('button', { name: 'Zurück', exact: true }).isDisabled())
    throw new Error('Unter dem Zeiger lag nichts zum Ziehen.');
  return ergebnis;
}

/** How smoothly the real program plays, scrolls, zooms and cuts in a film of three hours. */
export async function messen(): Promise<{ name: string; wert: string }[]> {
  const medien = medienordner();
  const velmo = await velmoStarten();
  const { seite } = velmo;
  const { keyboard, mouse } = seite;
  const rad = async (taste: 'Shift' | 'Control', weg: (nummer: number) => number) => {
    await keyboard.down(taste);
    const ergebnis = await bilder(seite, async (i) => {
      await mouse.wheel(0, weg(i));
      await seite.waitForTimeout(15);
    });
    await keyboard.up(taste);
    return ergebnis;
  };
  try {
    const pfade = Array.from({ length: AUFNAHMEN }, (_, i) => aufnahme(medien, i));
    await oeffnen(velmo, film(pfade, 10_000));
    const bahn = (await seite.locator('[data-bahn=s0]').boundingBox())!;
    await mouse.move(bahn.x + 700, bahn.y + 20);
    await keyboard.press('Space');
    const abspielen = await bilder(seite, () => seite.waitForTimeout(100));
    await keyboard.press('Space');
    const scrollen = await rad('Shift', () => 60);
    const zoomen = await rad('Control', (i) => (i % 60 < 30 ? 100 : -100));
    await keyboard.press('Home');
    await seite.evaluate(() => window.__velmoZoomen?.(60));
    await seite.waitForTimeout(2000);
    const trimmen = await ziehen(seite, 'c8', true);

    await oeffnen(velmo, film(pfade, 2000));
    await keyboard.press('Control+a');
    const gruppe = await ziehen(seite, 'c0', false);
    return [
      { name: 'Abspielen, 10.000 Clips in drei Stunden', wert: abspielen },
      { name: 'Scrollen', wert: scrollen },
      { name: 'Zoomen', wert: zoomen },
      { name: 'Trimmen, während gespeichert wird', wert: trimmen },
      { name: 'Alle Clips eines Films von drei Stunden ziehen, 2.000', wert: gruppe },
    ];
  } finally {
    await velmo.beenden();
    medien.aufraeumen();
  }
}
