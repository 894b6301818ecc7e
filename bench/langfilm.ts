import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { medienClip } from '../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../src/lib/projekt/neu.ts';
import type { Projekt, Spur } from '../src/lib/projekt/typen.ts';
import { medium } from '../tests/schnittplatz.ts';
import { type medienordner, testbild, testton } from '../tests/testmedien.ts';
import type { Velmo } from '../tests/treiber/velmo.ts';

const FILMDAUER = 3 * 3600;
/** Tracks of each kind. */
const SPUREN = 4;
const AUFNAHMEDAUER = 600;

/** Milliseconds that each thing is done for; long enough for two automatic saves. */
const DAUER = 9000;

type Medien = ReturnType<typeof medienordner>;

/** A recording of ten minutes, copied together from ten encoded seconds. */
function aufnahme(medien: Medien, name: string, ...form: string[]): string {
  const stueck = medien.machen(`stueck-${name}`, ...form);
  const oft = String(AUFNAHMEDAUER / 10 - 1);
  return medien.machen(name, '-stream_loop', oft, '-i', stueck, '-c', 'copy');
}

/** Four films and a piece of music. */
export function aufnahmen(medien: Medien): Projekt['assets'] {
  const filme = [0, 1, 2, 3].map((i) => {
    const farbe = ['-vf', `hue=h=${i * 80}`, '-pix_fmt', 'yuv420p'];
    const path = aufnahme(medien, `film${i}.mp4`, ...testbild('640x360', 10), ...testton(10), ...farbe);
    return medium(`film${i}`, 'video', { path, duration: AUFNAHMEDAUER });
  });
  const path = aufnahme(medien, 'musik.m4a', ...testton(10));
  const alle = [...filme, medium('musik', 'audio', { path, duration: AUFNAHMEDAUER })];
  return Object.fromEntries(alle.map((eines) => [eines.id, eines]));
}

/** A film of three hours. Its clips take turns on four tracks of each kind, so that one picture and one sound play. */
export function film(assets: Projekt['assets'], clipzahl: number): Projekt {
  const tracks = Array.from({ length: 2 * SPUREN }, (_, i): Spur => {
    const art = i < SPUREN ? 'video' : 'audio';
    const offen = { muted: false, hidden: false, locked: false };
    return { id: `s${i}`, kind: art, name: `Spur ${i}`, index: i % SPUREN, height: 64, ...offen };
  });
  const laenge = (2 * FILMDAUER) / clipzahl;
  const clips = Array.from({ length: clipzahl }, (_, i) => {
    const [stelle, ton] = [i >> 1, i % 2];
    const trackId = `s${(stelle % SPUREN) + ton * SPUREN}`;
    const was = assets[ton ? 'musik' : `film${stelle % 4}`]!;
    const ab = (i * 13) % (AUFNAHMEDAUER - laenge);
    const clip = medienClip(assets, was, { trackId, start: stelle * laenge });
    return { ...clip, id: `c${i}`, in: ab, out: ab + laenge };
  });
  return { ...neuesProjekt('Film'), assets, tracks, clips };
}

export async function oeffnen({ seite, ordner, dialog }: Velmo, projekt: Projekt) {
  const datei = join(ordner, `${projekt.clips.length}.velmoproj`);
  writeFileSync(datei, JSON.stringify(projekt));
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  await seite.getByText(`${projekt.clips.length} Clips`).waitFor();
  // Filmstrips and waveforms come in; how fast is not the question here.
  await seite.waitForTimeout(15_000);
}

/** Does something again and again, and tells how long the frames took meanwhile. */
export async function bilder(seite: Page, tun: (nummer: number) => Promise<void>): Promise<string> {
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
