import { describe, expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import type { Clip, Medium } from '../../src/lib/projekt/typen.ts';
import { clipEnde } from '../../src/lib/tempo/dauer.ts';
import { quellZeitBei } from '../../src/lib/tempo/zeiten.ts';
import { farbeBei, monitorbild } from '../monitorbild.ts';
import { medium } from '../schnittplatz.ts';
import { bildnummern, NUMMERNBITS, testbild } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';

/** Seconds of the grey film, and grey steps by which each is brighter than the one before it. */
const SEKUNDEN = 20;
const STUFE = 10;

const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();

/** A film whose grey level tells its second. */
function graufilm(name: string, ...kodierung: string[]): Medium {
  const grau = `color=s=320x180:r=30:d=${SEKUNDEN},format=yuv420p,geq=lum='16+${STUFE}*floor(T)':cb=128:cr=128`;
  const path = medien.machen(name, '-f', 'lavfi', '-i', grau, ...kodierung);
  const angaben = { path, name, duration: SEKUNDEN, fps: 30, width: 320, height: 180, hasAudio: false };
  return medium(name, 'video', angaben);
}
const H264 = ['-c:v', 'libx264', '-crf', '10'];

const sekunde = (grau: number) => (grau * 219) / 255 / STUFE;

/** Second of the file that a timeline shows at a time. */
function soll(clips: readonly Clip[], zeit: number): number {
  const clip = clips.findLast(({ start }) => start <= zeit)!;
  return quellZeitBei(clip, zeit - clip.start);
}

/** Opens a timeline on which pieces of one file follow each other. */
async function oeffnen(name: string, medium: Medium, felder: Partial<Clip>[]): Promise<Clip[]> {
  const assets = { [medium.id]: medium };
  const clips: Clip[] = [];
  for (const [i, angaben] of felder.entries()) {
    const start = clips.length ? clipEnde(clips.at(-1)!) : 0;
    clips.push({ ...medienClip(assets, medium, { trackId: 'v1', start }), id: `${name}${i}`, ...angaben });
  }
  await projektOeffnen(velmo, name, { assets, clips });
  return clips;
}

/** What stands on the monitor: the playhead's time and the second that the grey level tells. */
const ansehen = async () => {
  const { kopf, grau } = await velmo.seite.evaluate(() => ({
    kopf: document.querySelector('output[aria-label=Abspielkopf]')!.textContent,
    grau: window.__velmoBild!(8)!.data[80]!,
  }));
  const [, min, sek, bild] = kopf.split(':').map(Number) as [number, number, number, number];
  return { zeit: 60 * min + sek + bild / 30, gezeigt: sekunde(grau) };
};

/** Holds the scrub bar and moves to each share of the film; `vorEnde` still sees it held. */
async function spulen<T>(anteile: readonly number[], vorEnde: () => Promise<T>): Promise<T> {
  const { mouse } = velmo.seite;
  const leiste = (await velmo.seite.locator('[data-tipp="Ziehen zum Spulen"] > *').boundingBox())!;
  const y = leiste.y + leiste.height / 2;
  await mouse.move(leiste.x, y);
  await mouse.down();
  for (const anteil of anteile) await mouse.move(leiste.x + anteil * leiste.width, y);
  const gesehen = await vorEnde();
  await mouse.up();
  return gesehen;
}

describe('the monitor shows the second that the clip has there', () => {
  const SCHNITT: Partial<Clip>[] = [
    { in: 5, out: 8 },
    { in: 2, out: 8, speed: 3 },
    {
      in: 4,
      out: 16,
      tempoKurve: [
        [0, 1],
        [1, 6],
      ],
    },
  ];

  test('standing, before and after the working copy has come', async () => {
    const clips = await oeffnen('Grau', graufilm('grau.mp4', ...H264), SCHNITT);
    for (const zeit of [0.5, 1.5, 2.9, 3.1, 4.5, 5.5, 7, 8]) {
      const [grau] = farbeBei(await monitorbild(velmo.seite, zeit), 0.5, 0.5);
      expect([zeit, Math.round(sekunde(grau))]).toEqual([zeit, Math.floor(soll(clips, zeit))]);
    }
    const kopie = velmo.seite.locator('video[src*=px]').first();
    await kopie.waitFor({ state: 'attached' });
    await expect.poll(async () => Math.round((await ansehen()).gezeigt)).toBe(Math.floor(soll(clips, 8)));
  });

  test('playing, over cuts', async () => {
    const { seite } = velmo;
    const clips = await oeffnen('Lauf', graufilm('lauf.mp4', ...H264), SCHNITT);
    await monitorbild(seite, 0);
    await seite.keyboard.press('Space');
    const proben: Awaited<ReturnType<typeof ansehen>>[] = [];
    do proben.push(await ansehen());
    while (proben.at(-1)!.zeit < clipEnde(clips.at(-1)!) - 0.1);
    // On a busy machine the picture may be a few frames old.
    const stimmt = ({ zeit, gezeigt }: (typeof proben)[number]) =>
      [-0.25, -0.2, -0.15, -0.1, -0.05, 0, 0.05]
        .map((abstand) => Math.floor(soll(clips, Math.max(0, zeit + abstand))))
        .includes(Math.round(gezeigt));
    expect(proben.filter((probe) => !stimmt(probe))).toEqual([]);
    expect(proben.length).toBeGreaterThan(20);
  });
});

test('each time of the timeline shows the very frame that belongs there', async () => {
  const path = medien.machen('nummern.mp4', ...testbild('320x180', 10, 30), '-vf', bildnummern, ...H264);
  const film = medium('nummern', 'video', { path, fps: 30, width: 320, height: 180, hasAudio: false });
  await oeffnen('Nummern', film, [{ in: 1, out: 10 }]);
  const gezeigt = async (bild: number) => {
    const monitor = await monitorbild(velmo.seite, bild / 30);
    return Array.from({ length: NUMMERNBITS }, (_, bit) =>
      farbeBei(monitor, (bit + 0.5) / 16, 1 / 18)[0] > 128 ? 2 ** bit : 0,
    ).reduce((summe, wert) => summe + wert);
  };
  // In binary fractions, some of these times lie just before their frame.
  for (const bild of [0, 1, 7, 29, 58, 101, 269]) expect(await gezeigt(bild)).toBe(30 + bild);
});

test('when the film has ended, the monitor rests', async () => {
  const { seite } = velmo;
  await oeffnen('Ende', graufilm('ende.mp4', ...H264), [{ in: 0, out: 1 }]);
  await seite.keyboard.press('Space');
  await expect.poll(ansehen).toMatchObject({ zeit: 1 });
  const bilder = () => seite.evaluate(() => window.__velmoBilder!.n);
  // The working copy and the file itself may still have come.
  await expect
    .poll(async () => (await bilder()) === (await seite.waitForTimeout(600).then(bilder)))
    .toBe(true);
  expect(await seite.getByRole('button', { name: 'Abspielen' }).count()).toBe(1);
});

test('a measurement counts what playing did, and nothing before or after it', async () => {
  const { seite } = velmo;
  const bericht = () => seite.evaluate(async () => (await window.__velmoMessung!()).messEnde());
  await oeffnen('Messung', graufilm('messung.mp4', ...H264), [{ in: 0, out: 1 }]);
  await monitorbild(seite, 0);
  await seite.evaluate(async () => (await window.__velmoMessung!()).messStart());
  await seite.keyboard.press('Space');
  await expect.poll(ansehen).toMatchObject({ zeit: 1 });
  const gespielt = await bericht();
  for (const was of ['leinwand', 'videoBilder', 'uhrSchreiben', 'dauerMs'] as const)
    expect([was, gespielt[was]]).toEqual([was, expect.toSatisfy((wert: number) => wert > 3)]);
  expect(await bericht()).toMatchObject({
    leinwand: 0,
    videoBilder: 0,
    uhrSchreiben: 0,
    dauerMs: 0,
    ereignisse: {},
  });
}, 30_000);

test('scrubbing seeks once at a time, and ends where the hand let go', async () => {
  const { seite } = velmo;
  await oeffnen('Spulen', graufilm('spulen.mp4', ...H264), [{ in: 0, out: SEKUNDEN }]);
  await monitorbild(seite, 0);
  await seite.evaluate(() => {
    const laufend = new WeakMap<EventTarget, number>();
    const spruenge = { gesamt: 0, zugleich: 0 };
    window.spruenge = spruenge;
    const zaehlen = ({ type, target }: Event) => {
      // A new address ends what was under way.
      const jetzt = type === 'seeking' ? (laufend.get(target!) ?? 0) + 1 : 0;
      laufend.set(target!, jetzt);
      if (jetzt) spruenge.gesamt++;
      spruenge.zugleich = Math.max(spruenge.zugleich, jetzt);
    };
    for (const ereignis of ['seeking', 'seeked', 'emptied'])
      document.addEventListener(ereignis, zaehlen, true);
  });
  const { gesamt, zugleich } = await spulen(
    Array.from({ length: 100 }, (_, i) => ((i * 37) % 100) / 100),
    () => seite.evaluate(() => window.spruenge),
  );
  // The last target is 63 % of the film.
  await expect.poll(async () => Math.round((await ansehen()).gezeigt)).toBe(12);
  expect(zugleich).toBe(1);
  expect(gesamt).toBeGreaterThan(3);
});

test('a file that is gone holds nothing up, and the monitor names it', async () => {
  const film = graufilm('da.mp4', ...H264);
  const weg = { ...film, id: 'weg', name: 'weg.mp4', path: medien.pfad('weg.mp4') };
  const assets = { [film.id]: film, weg };
  const clips = [film, weg].map((medium, i) => ({
    ...medienClip(assets, medium, { trackId: `v${i + 1}`, start: 0 }),
    id: `clip${i}`,
  }));
  await projektOeffnen(velmo, 'Fehlt', { assets, clips });
  const [grau] = farbeBei(await monitorbild(velmo.seite, 7.5), 0.5, 0.5);
  expect(Math.round(sekunde(grau))).toBe(7);
  await velmo.seite.getByText('„weg.mp4" fehlt.').waitFor();
});

declare global {
  interface Window {
    spruenge: { gesamt: number; zugleich: number };
    __velmoMessung?: () => Promise<typeof import('../../src/editor/wiedergabe/messung.ts')>;
  }
}

test('a dialog is seen from the full screen too', async () => {
  const { seite } = velmo;
  const voll = () => seite.evaluate(() => document.fullscreenElement !== null);
  await seite.getByRole('button', { name: 'Vollbild (F11)' }).click();
  await expect.poll(voll).toBe(true);
  await seite.keyboard.press('Control+e');
  await seite.getByRole('dialog', { name: 'Ausgeben' }).waitFor();
  await expect.poll(voll).toBe(false);
  await seite.keyboard.press('Escape');
}, 30_000);
