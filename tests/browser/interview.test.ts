import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { medienClip, textClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt, vorgabeEinstellungen } from '../../src/lib/projekt/neu.ts';
import type { Clip, Medium, Projekt, Spur } from '../../src/lib/projekt/typen.ts';
import { clipEnde } from '../../src/lib/tempo/dauer.ts';
import { spurNeu } from '../../src/lib/zeitachse/platzierung.ts';
import {
  BILDER,
  filmSchreiben,
  mikrofon,
  nummernLesen,
  stimme,
  TAKT,
  tonLesen,
  verzug,
  wavSchreiben,
} from '../interview.ts';
import { medium } from '../schnittplatz.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';
import { BIS_FERTIG, GANZE_FILME } from '../treiber/velmo.ts';

const medien = medienFuerDatei();
vi.setConfig(GANZE_FILME);
const velmo = await velmoFuerDatei();
const { seite } = velmo;
await seite.setViewportSize({ width: 1180, height: 720 });

const DAUER = 48;
const RUNDE = 12;
/** The second camera began so much earlier. */
const FRUEHER = 1.2;
const runden = (...reden: [number, number][]): [number, number][] =>
  Array.from({ length: DAUER / RUNDE }, (_, i) =>
    reden.map(([von, bis]): [number, number] => [i * RUNDE + von, i * RUNDE + bis]),
  ).flat();

/** An interview: they take turns, and twice in each round nobody speaks. */
const frage = stimme(1, DAUER, runden([0, 3], [7.4, 9.5]));
const antwort = stimme(2, DAUER, runden([3.3, 6], [8, 8.4], [10.6, 12]));

/** Two cameras, a recorder, a microphone for each of them, an insert, music, a name and subtitles. */
function interview() {
  const leer = neuesProjekt();
  const tracks: Spur[] = [...leer.tracks];
  for (const art of ['video', 'video', 'audio', 'audio'] as const) tracks.push(spurNeu(tracks, art));
  const [v3, v4, a3, a4] = tracks.slice(leer.tracks.length).map(({ id }) => id) as [
    string,
    string,
    string,
    string,
  ];

  const wav = (name: string, ton: Float32Array) => wavSchreiben(medien.pfad(`${name}.wav`), ton);
  const spaeter = (ton: Float32Array) => {
    const neu = new Float32Array(ton.length);
    neu.set(ton.subarray(0, ton.length - FRUEHER * TAKT), FRUEHER * TAKT);
    return neu;
  };
  const toene = {
    rekorder: wav(
      'rekorder',
      mikrofon(3, [
        [frage, 0.8],
        [antwort, 0.8],
      ]),
    ),
    frage: wav(
      'frage',
      mikrofon(4, [
        [frage, 1],
        [antwort, 0.05],
      ]),
    ),
    antwort: wav(
      'antwort',
      mikrofon(5, [
        [antwort, 1],
        [frage, 0.05],
      ]),
    ),
    raum: wav(
      'raum',
      mikrofon(6, [
        [spaeter(frage), 0.3],
        [spaeter(antwort), 0.3],
      ]),
    ),
    lied: wav(
      'lied',
      stimme(7, DAUER, [[0, DAUER]]).map((wert) => 0.1 * wert),
    ),
  };
  const film = (name: string, sekunden: number, ton?: string): Medium =>
    medium(name, 'video', {
      path: filmSchreiben(medien.pfad(`${name}.mp4`), sekunden, ton),
      ...{ duration: sekunden, fps: BILDER, width: 320, height: 180, hasAudio: ton !== undefined },
    });
  const ton = (name: 'rekorder' | 'frage' | 'antwort' | 'lied') =>
    medium(name, 'audio', { path: toene[name], duration: DAUER });
  const assets = {
    // Its sound is the microphone of who asks: while the other one speaks, it is silent.
    nah: film('nah', DAUER, toene.frage),
    weit: film('weit', DAUER + 2, toene.raum),
    stadt: film('stadt', 4),
    ...{ rekorder: ton('rekorder'), frage: ton('frage'), antwort: ton('antwort'), lied: ton('lied') },
  };
  const clip = (name: keyof typeof assets, trackId: string, felder: Partial<Clip> = {}): Clip => ({
    ...medienClip(assets, assets[name], { trackId, start: 0 }),
    ...{ id: name, ...felder },
  });
  const schrift = (id: string, start: number, felder: Partial<Clip> = {}): Clip => ({
    ...textClip({ trackId: v4, start }, { content: id, fontSize: 16 }),
    ...{ id, out: 2, posX: -0.3, posY: 0, ...felder },
  });
  const clips = [
    clip('nah', 'v1', { muted: true }),
    clip('weit', 'v2', { muted: true, in: FRUEHER, scale: 0.4, posX: 0.3, posY: 0.3 }),
    clip('stadt', v3, { start: 16, scale: 0.4, posX: -0.3, posY: 0.3 }),
    schrift('Name', 20),
    ...[3.3, 19.4, 46.6].map((start, i) => schrift(`Satz ${i}`, start, { istUntertitel: true, out: 1 })),
    clip('rekorder', 'a1'),
    clip('frage', a3),
    clip('antwort', a4),
    clip('lied', 'a2', { out: 25 }),
  ];
  const settings = { ...vorgabeEinstellungen(), width: 320, height: 180, fps: BILDER };
  return { tracks, assets, clips, settings };
}

/** The second of the talk that a clip plays at a time of the film. */
const sekunde = (clip: Clip, zeit: number) =>
  clip.in + zeit - clip.start - (clip.assetId === 'weit' ? FRUEHER : 0);

/** When each text begins, in seconds of the talk. */
function textstellen({ clips }: Projekt): [string, number][] {
  return clips
    .filter(({ type }) => type === 'text')
    .map(({ text, start }) => {
      const film = clips.find(
        (clip) => clip.assetId === 'nah' && clip.start <= start + 0.001 && clipEnde(clip) > start + 0.001,
      );
      return [text!.content, film ? sekunde(film, start) : -1];
    });
}

async function exportieren(name: string): Promise<string> {
  await seite.keyboard.press('Control+e');
  const ausgeben = seite.getByRole('dialog', { name: 'Ausgeben' });
  await ausgeben.getByRole('button', { name: 'Exportieren' }).click();
  await ausgeben.getByText('Fertig — gespeichert unter').waitFor(BIS_FERTIG);
  await ausgeben.getByRole('button', { name: 'Schließen' }).last().click();
  return join(velmo.ordner, 'Videos', `${name}.mp4`);
}

/** Looks and listens all through a film whether every picture and every microphone is at the same second of the talk. */
function pruefen(film: string) {
  const nah = nummernLesen(film, { x: 0, b: 1, hoehe: 0.1 });
  const weit = nummernLesen(film, { x: 0.6, b: 0.4, hoehe: 0.8 });
  const ton = tonLesen(film);
  const fehler: string[] = [];
  let geprueft = 0;
  for (let bild = 0; bild < nah.length - BILDER; bild += 10) {
    const [zeit, nummer, andere] = [bild / BILDER, nah[bild], weit[bild]];
    // Across a cut there is no single second.
    if (nummer == null || nah[bild + 11] !== nummer + 11) continue;
    if (andere == null || Math.abs(andere / BILDER - FRUEHER - nummer / BILDER) > 0.05)
      fehler.push(`${zeit}: Kamera 2 zeigt ${andere}, Kamera 1 ${nummer}`);
    const gehoert = [frage, antwort].map((aufnahme) => verzug(ton, zeit, aufnahme, nummer / BILDER));
    const { sekunden, anteil, echo } = gehoert.sort((a, b) => b.anteil - a.anteil)[0]!;
    if (anteil < 0.6) continue;
    geprueft++;
    if (Math.abs(sekunden) > 0.03 || echo > 0.4 * anteil)
      fehler.push(`${zeit}: Ton ${sekunden} s daneben, Echo ${(echo / anteil).toFixed(2)}`);
  }
  return { fehler, geprueft };
}

/** Goes to a second of the film. */
async function gehen(zeit: number) {
  await seite.keyboard.press('Home');
  for (let i = 0; i < zeit; i++) await seite.keyboard.press('Shift+ArrowRight');
}

/** Where a time of the close camera's track is on the screen. Short clips are no elements of their own. */
const ortBei = (zeit: number) =>
  seite.locator('[data-bahn=v1]').evaluate((bahn, t) => {
    const { left, top, height } = bahn.getBoundingClientRect();
    const zoom = Number(bahn.closest<HTMLElement>('[style*="--zoom"]')!.style.getPropertyValue('--zoom'));
    return { x: left + t * zoom, y: top + height / 2, zoom };
  }, zeit);

/** The clips of the close camera. */
const nahe = ({ clips }: Projekt) => clips.filter(({ trackId }) => trackId === 'v1');

/** Cuts the film at two times and takes out its close camera from one to the other. */
async function herausnehmen(gespeichert: () => Promise<Projekt>, von: number, bis: number) {
  for (const zeit of [von, bis]) {
    await gehen(zeit);
    await seite.keyboard.press('Control+Shift+b');
  }
  await seite.keyboard.press('Escape');
  let clips: Clip[] = [];
  const schnitte = async () => {
    clips = nahe(await gespeichert());
    return clips.map(({ start }) => start);
  };
  const beide = [von, bis].map((zeit) => expect.closeTo(zeit, 2));
  await expect.poll(schnitte).toEqual(expect.arrayContaining(beide));
  await seite.keyboard.down('Shift');
  for (const clip of clips) {
    if (clip.start < von - 0.01 || clipEnde(clip) > bis + 0.01) continue;
    const { x, y } = await ortBei((clip.start + clipEnde(clip)) / 2);
    await seite.mouse.click(x, y);
  }
  await seite.keyboard.up('Shift');
  await seite.keyboard.press('Shift+Delete');
}

/** Pulls an edge that lies at a time to another one, from the clip's own side. */
async function kanteZiehen(zeit: number, bis: number, seitwaerts: number) {
  const { x, y, zoom } = await ortBei(zeit);
  await seite.mouse.move(x + seitwaerts, y);
  await seite.mouse.down();
  await seite.mouse.move(x + seitwaerts + ((bis - zeit) * zoom) / 2, y);
  await seite.mouse.move(x + seitwaerts + (bis - zeit) * zoom, y);
  await seite.mouse.up();
}

test('an interview stays together on every track, whatever is taken out of it', async () => {
  const gespeichert = await projektOeffnen(velmo, 'gespraech', interview());
  const laenge = async () => Math.max(...nahe(await gespeichert()).map(clipEnde));
  const texte = textstellen(await gespeichert());
  await seite.locator('[data-clip=nah]').click({ force: true });
  await seite.keyboard.press('Control+Shift+a');
  const auto = seite.getByRole('dialog', { name: 'Auto-Schnitt' });
  await auto.getByRole('button', { name: 'Analysieren' }).click();
  await auto.getByText('Wird mitgeschnitten').waitFor(BIS_FERTIG);
  await auto.getByRole('button', { name: 'Schnitt übernehmen' }).click();
  await auto.waitFor({ state: 'detached' });
  // Of each round both pauses went, but for the air around what is said, and no answer.
  await expect.poll(laenge).toBeCloseTo(DAUER - 4 * (1.4 + 1.1 - 4 * 0.12), 0);
  const stellen = textstellen(await gespeichert());
  expect(stellen).toEqual(texte.map(([text, zeit]) => [text, expect.closeTo(zeit, 1)]));

  await seite.keyboard.press('Shift+Z');
  const vorher = await laenge();
  await herausnehmen(gespeichert, 12, 22);
  await expect.poll(laenge).toBeCloseTo(vorher - 10, 3);

  // The next sentence is heard before its speaker is seen.
  await gehen(12);
  for (let i = 0; i < 6; i++) await seite.keyboard.press('Control++');
  await kanteZiehen(12, 12.4, 3);
  await kanteZiehen(12, 12.4, -3);
  const schnitte = async () => nahe(await gespeichert()).map(({ start }) => start);
  await expect.poll(schnitte).toContainEqual(expect.closeTo(12.4, 2));

  // Whoever speaks before that gets some more time, and the whole film makes room.
  await seite.getByRole('button', { name: 'Nachrücken' }).click();
  await kanteZiehen(12.4, 13.4, -3);
  await seite.getByRole('button', { name: 'Nachrücken' }).click();
  await expect.poll(laenge).toBeCloseTo(vorher - 9, 3);
  await seite.keyboard.press('Shift+Z');
  await herausnehmen(gespeichert, 1, 11);
  await expect.poll(laenge).toBeCloseTo(vorher - 19, 3);
  const { fehler, geprueft } = pruefen(await exportieren('gespraech'));
  expect(fehler).toEqual([]);
  expect(geprueft).toBeGreaterThan(25);
});
