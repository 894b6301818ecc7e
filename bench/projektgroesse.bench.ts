import { copyFileSync, existsSync, readdirSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { CACHE_FASSUNG } from '../src/lib/medien/neu.ts';
import type { Projekt } from '../src/lib/projekt/typen.ts';
import { projektLaden } from '../src/lib/projektdatei/laden.ts';
import { zumSpeichern } from '../src/lib/projektdatei/speichern.ts';
import { medium } from '../tests/schnittplatz.ts';
import { medienordner, testbild } from '../tests/testmedien.ts';
import { type Velmo, velmoStarten } from '../tests/treiber/velmo.ts';
import { aufnahmen, film, oeffnen } from './langfilm.ts';

/** Milliseconds that the program may work on previews before anything is measured. */
const RUHE = 10_000;
/** Milliseconds that each thing is done for; long enough for several automatic saves. */
const DAUER = 10_000;

/** The same film in a small project, among a hundred times the files, and with ten times the clips. */
const GROESSEN = [
  { dateien: 30, clips: 300 },
  { dateien: 3000, clips: 300 },
  { dateien: 30, clips: 3000 },
] as const;

const WERTE = {
  oeffnen: 'ms, bis das Projekt offen ist',
  oeffnenBild: 'ms, längstes Bild beim Öffnen',
  abspielen: 'Bilder je Sekunde beim Abspielen',
  abspielenBild: 'ms, längstes Bild beim Abspielen',
  schneiden: 'ms für einen Schnitt, bis er zu sehen ist',
  speichern: 'ms für ein Speichern',
  geschrieben: 'KB in einer Minute, in der geschnitten wird',
} as const;
type Messung = Record<keyof typeof WERTE, number>;

const mittlerer = (werte: number[]): number => werte.sort((a, b) => a - b)[werte.length >> 1]!;

/** Notes how long frames take, until it is asked. */
async function bilderzaehlen({ seite }: Velmo) {
  const zaehler = await seite.evaluateHandle(() => {
    const stand = { anzahl: 0, laengstes: 0, zuletzt: performance.now(), ende: false };
    const weiter = () => {
      const jetzt = performance.now();
      stand.anzahl += 1;
      stand.laengstes = Math.max(stand.laengstes, jetzt - stand.zuletzt);
      stand.zuletzt = jetzt;
      if (!stand.ende) requestAnimationFrame(weiter);
    };
    requestAnimationFrame(weiter);
    return stand;
  });
  return () => zaehler.evaluate((stand) => Object.assign(stand, { ende: true }));
}

/**
 * Gives the milliseconds from the next key until the project of a file shows. The page notes them: the test library looks
 * at growing intervals, which would make 0.8 seconds of 0.3.
 */
async function oeffnungszeit({ seite }: Velmo, datei: string): Promise<() => Promise<number>> {
  const uhr = await seite.evaluateHandle((pfad) => {
    const taste = new Promise<number>((weiter) =>
      addEventListener('keydown', () => weiter(performance.now()), { capture: true, once: true }),
    );
    const offen = new Promise<number>((weiter) => {
      const nachsehen = () => {
        const name = document.querySelector('[aria-label=Projektname]');
        if (name?.getAttribute('data-tipp') === pfad) weiter(performance.now());
        else requestAnimationFrame(nachsehen);
      };
      nachsehen();
    });
    return { dauer: Promise.all([taste, offen]).then(([von, bis]) => bis - von) };
  }, datei);
  return () => uhr.evaluate(({ dauer }) => dauer);
}

/**
 * Adds up what is written for a project, save after save: its file as a whole, and what is added beside it. Files count
 * by their number on the disk, since a second name for one costs nothing.
 */
function mitschreiben(datei: string, nachtraege: string): () => number {
  let bytes = 0;
  let groessen = new Map<number, number>();
  const nachsehen = () => {
    const anhaenge = existsSync(nachtraege) ? readdirSync(nachtraege) : [];
    const staende = [datei, ...anhaenge.map((name) => join(nachtraege, name))].flatMap(
      (ort) => statSync(ort, { throwIfNoEntry: false }) ?? [],
    );
    for (const { ino, size } of staende) bytes += Math.max(0, size - (groessen.get(ino) ?? 0));
    groessen = new Map(staende.map(({ ino, size }) => [ino, size]));
  };
  nachsehen();
  bytes = 0;
  const takt = setInterval(nachsehen, 20);
  return () => {
    clearInterval(takt);
    return bytes;
  };
}

/** The text of a project file as the program leaves it; one of another form is first written anew. */
function vonVelmoGespeichert(projekt: Projekt): string {
  const geladen = projektLaden(JSON.parse(JSON.stringify(projekt)), null);
  if (!geladen.ok) throw new Error(geladen.fehler);
  return JSON.stringify(zumSpeichern(geladen.projekt), null, 2);
}

async function durchgehen(velmo: Velmo, projekt: Projekt): Promise<Messung> {
  const { seite, ordner, dialog } = velmo;
  const { keyboard } = seite;
  const datei = join(ordner, `${Object.keys(projekt.assets).length}-${projekt.clips.length}.velmoproj`);
  writeFileSync(datei, vonVelmoGespeichert(projekt));
  const dauer = async (tun: () => Promise<unknown>) => {
    const start = performance.now();
    await tun();
    return performance.now() - start;
  };

  const beimOeffnen = await bilderzaehlen(velmo);
  const offenNach = await oeffnungszeit(velmo, datei);
  dialog.antworten('oeffnen', [datei]);
  await keyboard.press('Control+o');
  const geoeffnet = await offenNach();
  await seite.waitForTimeout(RUHE);
  const offen = await beimOeffnen();

  const beimAbspielen = await bilderzaehlen(velmo);
  await keyboard.press('Space');
  await seite.waitForTimeout(DAUER);
  await keyboard.press('Space');
  const gespielt = await beimAbspielen();

  // With the first change a copy of the file is kept, once until the next save by hand.
  const nachtraege = join(ordner, '.config', 'Velmo', 'nachtraege');
  const bisher = existsSync(nachtraege) ? readdirSync(nachtraege).length : 0;
  await keyboard.press('m');
  while ((existsSync(nachtraege) ? readdirSync(nachtraege).length : 0) < bisher + 2)
    await seite.waitForTimeout(50);
  const geschrieben = mitschreiben(datei, nachtraege);
  const clipzahl = (await seite.getByText(/ Clips · /).elementHandle())!;
  const schnitte: number[] = [];
  for (const ende = Date.now() + DAUER; Date.now() < ende; ) {
    for (let i = 0; i < 15; i++) await keyboard.press('ArrowRight');
    // The cut before has left a piece selected, and only that would be cut.
    await keyboard.press('Escape');
    const bisher = await clipzahl.textContent();
    const schnitt = dauer(async () => {
      await keyboard.press('Control+k');
      // Looking for a text in the whole window would take longer with each clip.
      await seite.waitForFunction(([zahl, alt]) => zahl.textContent !== alt, [clipzahl, bisher] as const, {
        timeout: 3000,
      });
    });
    // There is nothing to cut where a clip ends.
    await schnitt.then((ms) => schnitte.push(ms)).catch(() => {});
    await seite.waitForTimeout(500);
  }
  const bytes = geschrieben();

  const speicherungen: number[] = [];
  for (let i = 0; i < 5; i++) {
    // A file that holds everything isn't written.
    await keyboard.press('ArrowRight');
    await keyboard.press('m');
    const vorher = statSync(datei).mtimeMs;
    const gespeichert = async () => {
      await keyboard.press('Control+s');
      while (statSync(datei, { throwIfNoEntry: false })?.mtimeMs === vorher) await seite.waitForTimeout(5);
    };
    speicherungen.push(await dauer(gespeichert));
    await seite.waitForTimeout(500);
  }
  return {
    oeffnen: geoeffnet,
    oeffnenBild: offen.laengstes,
    abspielen: (1000 * gespielt.anzahl) / DAUER,
    abspielenBild: gespielt.laengstes,
    schneiden: mittlerer(schnitte),
    speichern: mittlerer(speicherungen),
    geschrieben: ((bytes / 1024) * 60_000) / DAUER,
  };
}

/** What grows with the number of files and clips, though the user does the same. */
export async function messen(): Promise<{ name: string; wert: string }[]> {
  const medien = medienordner();
  const velmo = await velmoStarten();
  try {
    const filme = aufnahmen(medien);
    const muster = medien.machen('foto.jpg', ...testbild('640x360'));
    const fotos = Array.from({ length: GROESSEN[1].dateien - Object.keys(filme).length }, (_, i) => {
      const path = medien.pfad(`foto${i}.jpg`);
      copyFileSync(muster, path);
      // The cache knows their picture by what is in them.
      return medium(`foto${i}`, 'image', { path, cacheV: CACHE_FASSUNG, inhaltAbdruck: '0123456789abcdef' });
    });
    // The first project that opens waits for the editor itself.
    await oeffnen(velmo, film(filme, 100));
    const messungen: Messung[] = [];
    for (const { dateien, clips } of GROESSEN) {
      const weitere = fotos.slice(0, dateien - Object.keys(filme).length);
      const assets = { ...filme, ...Object.fromEntries(weitere.map((foto) => [foto.id, foto])) };
      messungen.push(await durchgehen(velmo, { ...film(filme, clips), assets }));
    }
    const gemessen = (feld: keyof Messung) =>
      messungen.map((messung, i) => {
        const wert = messung[feld];
        return i ? `${wert.toFixed(0)} (${(wert / messungen[0]![feld]).toFixed(1)} ×)` : wert.toFixed(0);
      });
    return [
      {
        name: 'Dateien und Clips',
        wert: GROESSEN.map(({ dateien, clips }) => `${dateien} und ${clips}`).join(', '),
      },
      ...Object.entries(WERTE).map(([feld, name]) => ({
        name,
        wert: gemessen(feld as keyof Messung).join(', '),
      })),
    ];
  } finally {
    await velmo.beenden();
    medien.aufraeumen();
  }
}
