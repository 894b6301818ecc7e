/*
 * Compares what the monitor draws with what the timeline demands: standing, playing, stepping and
 * scrubbing, over transitions, and with files that are late, short, replaced or gone. The test
 * films carry their place in the picture, as a grey level for each second or as a frame number in
 * 16 fields along the top, so a picture that is read back tells its moment in the file. To follow
 * playback, a test opens a project, waits for the first picture, installs `window.zeichnung` and
 * presses Space. One program serves all tests, and the full-screen test works on the project that
 * the one before it left open.
 */
import { execFileSync } from 'node:child_process';
import { describe, expect, test } from 'vitest';
import { BILDSPIELRAUM } from '../../src/lib/bild/spielraum.ts';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import type { Clip, Medium } from '../../src/lib/projekt/typen.ts';
import { clipEnde } from '../../src/lib/tempo/dauer.ts';
import { quellZeitBei } from '../../src/lib/tempo/zeiten.ts';
import { EIGENER_UEBERGANG } from '../../src/lib/uebergaenge/tabelle.ts';
import { exportiert } from '../exportprobe.ts';
import { farbeBei, monitorbild } from '../monitorbild.ts';
import { medium } from '../schnittplatz.ts';
import { bildnummer, bildnummern } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';

/** What stands is sought this much later, in seconds, so that no rounding shows the frame before. */
const HAAR = 0.0005;

/** Seconds of the grey film, and grey steps by which each is brighter than the one before it. */
const SEKUNDEN = 20;
/**
 * The last second gets 16 + 10 * 19 = 206 and stays below 235, where video levels end. A longer
 * film or a bigger step has to keep to that.
 */
const STUFE = 10;

const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();

/** A film whose grey level tells its second. */
function graufilm(name: string, ...kodierung: string[]): Medium {
  // Second 7 gets the level 16 + 70 = 86. Both colour channels at 128 keep the picture grey.
  const grau = `color=s=320x180:r=30:d=${SEKUNDEN},format=yuv420p,geq=lum='16+${STUFE}*floor(T)':cb=128:cr=128`;
  const path = medien.machen(name, '-f', 'lavfi', '-i', grau, ...kodierung);
  const angaben = { path, name, duration: SEKUNDEN, fps: 30, width: 320, height: 180, hasAudio: false };
  return medium(name, 'video', angaben);
}
const H264 = ['-c:v', 'libx264', '-crf', '10'];

/** A grey film whose frames carry their numbers. */
function nummernfilm(name: string, duration: number): Medium {
  const grau = ['-f', 'lavfi', '-i', `color=gray:s=320x180:r=30:d=${duration}`, '-vf', bildnummern];
  const path = medien.machen(name, ...grau, '-pix_fmt', 'yuv420p', ...H264);
  return medium(name, 'video', { path, duration, fps: 30, width: 320, height: 180, hasAudio: false });
}

/**
 * Judges by the last field alone, so a film that is checked with this must keep that field light.
 */
const schwarz = (felder: readonly number[]) => felder.at(-1)! < 60;

/** Lets the page read the fields of what the monitor has drawn last, together with its place in the film. */
const zeichnungLesbar = () =>
  velmo.seite.evaluate(() => {
    const leinwand = document.querySelector<HTMLCanvasElement>('[data-monitorbuehne] canvas')!;
    const stift = new OffscreenCanvas(16, 1).getContext('2d', { willReadFrequently: true })!;
    // Counter, time and picture are read in one go without awaiting, so no new drawing can come
    // between them.
    window.zeichnung = () => {
      const { n, film: zeit } = window.__velmoBilder!;
      // Squeezes the top ninth of the canvas into 16 pixels, one for each field. As the film is
      // grey, the red channel is enough.
      stift.drawImage(leinwand, 0, 0, leinwand.width, leinwand.height / 9, 0, 0, 16, 1);
      const { data } = stift.getImageData(0, 0, 16, 1);
      return { n, zeit, felder: Array.from({ length: 16 }, (_, i) => data[4 * i]!) };
    };
  });

/** Everything that the playing monitor draws until a time of the film. */
const bisZeit = (ende: number) =>
  velmo.seite.evaluate(async (bis) => {
    const bilder = [window.zeichnung()];
    // Looks once per animation frame and takes a picture only when the counter has moved. The time
    // must lie before the film's end, or the loop might wait for a time that never comes.
    while (bilder.at(-1)!.zeit < bis) {
      await new Promise(requestAnimationFrame);
      if (window.__velmoBilder!.n !== bilder.at(-1)!.n) bilder.push(window.zeichnung());
    }
    return bilder;
  }, ende);

/** Everything that the monitor draws while clips play. At the film's very end nothing lies under the playhead. */
async function bisEnde(clips: readonly Clip[]) {
  // Stops asking a tenth of a second early, so that the loop surely ends. A last drawing may still
  // fall on the very end and is filtered out.
  const ende = clipEnde(clips.at(-1)!);
  return (await bisZeit(ende - 0.1)).filter(({ zeit }) => zeit < ende - 0.001);
}

/**
 * Turns a grey of the screen back into a second. Video levels 16 to 235 are shown as 0 to 255:
 * second 7 has level 86, shown as about 82, and 82 * 219 / 255 / 10 is 7.04. Callers therefore
 * round.
 */
const sekunde = (grau: number) => (grau * 219) / 255 / STUFE;

/** Second of the file that a timeline shows at a time. */
function soll(clips: readonly Clip[], zeit: number): number {
  // At a cut both clips touch the time, and the later one wins. The clips must be sorted by their
  // start.
  const clip = clips.findLast(({ start }) => start <= zeit)!;
  return quellZeitBei(clip, zeit - clip.start);
}

/** Opens a timeline on which pieces of one file follow each other. */
async function oeffnen(name: string, medium: Medium, felder: Partial<Clip>[]): Promise<Clip[]> {
  const assets = { [medium.id]: medium };
  const clips: Clip[] = [];
  for (const [i, angaben] of felder.entries()) {
    // Each piece starts where the one before it ends, with its speed counted in, so the film has
    // no gaps.
    const start = clips.length ? clipEnde(clips.at(-1)!) : 0;
    // `angaben` come last and so win over what medienClip has set.
    clips.push({ ...medienClip(assets, medium, { trackId: 'v1', start }), id: `${name}${i}`, ...angaben });
  }
  await projektOeffnen(velmo, name, { assets, clips });
  return clips;
}

/** What stands on the monitor: the playhead's time and the second that the grey level tells. */
const ansehen = async () => {
  // Time and grey are read in one call, so that they belong to the same moment even while the film
  // plays.
  const { kopf, grau } = await velmo.seite.evaluate(() => ({
    kopf: document.querySelector('output[aria-label=Abspielkopf]')!.textContent,
    grau: window.__velmoBild!(8)!.data[80]!,
  }));
  // The last part counts frames of a thirtieth: 00:00:04:15 is 4 + 15 / 30 = 4.5 seconds. The
  // first part is left out.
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
  // Runs while the button is still down, so what it reads can't contain anything that letting go
  // sets off.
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
    // At 4.5 the second clip has run for 1.5 seconds at threefold speed, so the file is at 2 + 4.5
    // = 6.5 and the grey of second 6 must show. 2.9 and 3.1 lie on either side of the first cut.
    for (const zeit of [0.5, 1.5, 2.9, 3.1, 4.5, 5.5, 7, 8]) {
      const [grau] = farbeBei(await monitorbild(velmo.seite, zeit), 0.5, 0.5);
      // The time stands on both sides only so that a failure tells where it happened.
      expect([zeit, Math.round(sekunde(grau))]).toEqual([zeit, Math.floor(soll(clips, zeit))]);
    }
    const kopie = velmo.seite.locator('video[src*=px]').first();
    await kopie.waitFor({ state: 'attached' });
    // The playhead still stands at 8. The picture may change over to the copy a little later,
    // hence the polling.
    await expect.poll(async () => Math.round((await ansehen()).gezeigt)).toBe(Math.floor(soll(clips, 8)));
  });

  test('playing, over cuts', async () => {
    const { seite } = velmo;
    // Scenes from all over the file, so that no frame is right by chance; some are fast.
    const schnitt = Array.from({ length: 24 }, (_, i) => {
      // 7 and 24 have no common divisor, so the 24 starts are all different: 0, 4.67, 9.33, 14,
      // 2.67 and so on. Every fifth piece runs at double speed and takes 0.8 seconds of the file
      // for 0.4 of the film.
      const [von, speed] = [((7 * i) % 24) / 1.5, i % 5 === 4 ? 2 : 1];
      return { in: von, out: von + (i ? 0.4 * speed : 1), speed };
    });
    const clips = await oeffnen('Lauf', nummernfilm('lauf.mp4', SEKUNDEN), schnitt);
    await monitorbild(seite, 0);
    await zeichnungLesbar();
    await seite.keyboard.press('Space');
    const gezeichnet = await bisEnde(clips);
    const falsch = gezeichnet.filter(({ zeit, felder }) => {
      const { in: von, out: bis } = clips.findLast(({ start }) => start <= zeit + 0.0001)!;
      // Takes the middle of the frame, which lies half a frame away from its edges, so rounding at
      // a cut can't decide.
      const mitte = (bildnummer(felder) + 0.5) / 30;
      return schwarz(felder) || mitte < von || mitte > bis;
    });
    expect(falsch).toEqual([]);
    // Without this, a monitor that hardly drew anything would pass.
    expect(gezeichnet.length).toBeGreaterThan(50);
  });
});

test('each time of the timeline shows the very frame that belongs there', async () => {
  // The clip begins one second into the file, so frame 58 of the timeline is frame 88 of the file.
  // Frame 269 is the last of its nine seconds.
  await oeffnen('Nummern', nummernfilm('nummern.mp4', 10), [{ in: 1, out: 10 }]);
  const gezeigt = async (bild: number) => {
    const monitor = await monitorbild(velmo.seite, bild / 30);
    // Reads each of the 16 fields at its middle. 1/18 is the middle of the top ninth, where the
    // numbers stand.
    return bildnummer(Array.from({ length: 16 }, (_, i) => farbeBei(monitor, (i + 0.5) / 16, 1 / 18)[0]));
  };
  // In binary fractions, some of these times lie just before their frame.
  for (const bild of [0, 1, 7, 29, 58, 101, 269]) expect(await gezeigt(bild)).toBe(30 + bild);
});

test('a film that is stopped shows the frame where it stands, whatever was still to be drawn', async () => {
  const { seite } = velmo;
  await oeffnen('Halt', nummernfilm('halt.mp4', 20), [{ in: 0, out: 20 }]);
  await monitorbild(seite, 0);
  await zeichnungLesbar();
  // Each round plays on from where the last one stopped.
  for (const ende of [0.5, 1.1, 1.7, 2.3]) {
    await seite.keyboard.press('Space');
    await bisZeit(ende);
    await seite.keyboard.press('Space');
    // Gives drawings that were still under way the time to arrive and do their harm.
    await seite.waitForTimeout(1000);
    // The distance between the frame drawn and the frame due at this time, which must be 0. HAAR
    // adds 0.015 frames against rounding.
    const gezeigt = async () => {
      const { zeit, felder } = await seite.evaluate(() => window.zeichnung());
      // Between two frames the next one shows a little early.
      return bildnummer(felder) - Math.floor((zeit + HAAR) * 30 + BILDSPIELRAUM);
    };
    await expect.poll(gezeigt).toBe(0);
  }
});

test('stepping over the cuts, both ways, shows the frames of the exported film', async () => {
  const { seite } = velmo;
  const film = nummernfilm('schritte.mp4', SEKUNDEN);
  // Tenths of a second lie a hair beside the frames in binary fractions.
  const schnitt = [3, 11, 7.1, 0, 15.3, 1.7].map((von, i) => ({ in: von, out: von + (i ? 0.3 : 1) }));
  const clips = await oeffnen('Schritte', film, schnitt);
  // The exported film is the measure: its frame numbers, in their order, are what stepping must
  // show.
  const datei = await exportiert({
    assets: { [film.id]: film },
    clips,
    output: { path: medien.pfad('schritte-film.mp4') },
  });
  // Cuts out the top ninth and shrinks it to 16 grey bytes per frame, so the length divided by 16
  // is the number of frames.
  const roh = ['-vf', 'crop=iw:ih/9:0:0,scale=16:1:flags=area', '-pix_fmt', 'gray', '-f', 'rawvideo', '-'];
  const gefilmt = execFileSync('ffmpeg', ['-v', 'error', '-i', datei, ...roh]);
  const soll = Array.from({ length: gefilmt.length / 16 }, (_, i) =>
    bildnummer([...gefilmt.subarray(16 * i, 16 * i + 16)]),
  );

  await monitorbild(seite, 0);
  await zeichnungLesbar();
  const gehen = async (taste: string) => {
    // The time is noted before the key is pressed, or a quick step could be missed. A key that
    // moves nothing would leave the wait below open, so no step may go beyond the film.
    const zeit = await seite.evaluate(() => window.__velmoBilder!.film);
    await seite.keyboard.press(taste);
    await seite.waitForFunction((vorher) => window.__velmoBilder!.film !== vorher, zeit);
    return bildnummer((await seite.evaluate(() => window.zeichnung())).felder);
  };
  const vor = [soll[0]];
  while (vor.length < soll.length) vor.push(await gehen('ArrowRight'));
  expect(vor).toEqual(soll);
  // Backwards each frame is put in front, so this list can be compared with the same order as the
  // first.
  const zurueck = [soll.at(-1)];
  while (zurueck.length < soll.length) zurueck.unshift(await gehen('ArrowLeft'));
  expect(zurueck).toEqual(soll);
});

test('when the film has ended, the monitor rests', async () => {
  const { seite } = velmo;
  await oeffnen('Ende', graufilm('ende.mp4', ...H264), [{ in: 0, out: 1 }]);
  await seite.keyboard.press('Space');
  await expect.poll(ansehen).toMatchObject({ zeit: 1 });
  // Resting means that the counter is the same again after 600 milliseconds.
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
  // The first picture must be drawn before the measurement starts, or its drawing would be counted
  // as playing.
  await monitorbild(seite, 0);
  await seite.evaluate(async () => (await window.__velmoMessung!()).messStart());
  await seite.keyboard.press('Space');
  await expect.poll(ansehen).toMatchObject({ zeit: 1 });
  const gespielt = await bericht();
  for (const was of ['leinwand', 'videoBilder', 'uhrSchreiben', 'dauerMs'] as const)
    expect([was, gespielt[was]]).toEqual([was, expect.toSatisfy((wert: number) => wert > 3)]);
  // A second end without a new start finds nothing, though the page has gone on living in between.
  expect(await bericht()).toMatchObject({
    leinwand: 0,
    videoBilder: 0,
    uhrSchreiben: 0,
    dauerMs: 0,
    ereignisse: {},
  });
});

test('scrubbing seeks once at a time, and ends where the hand let go', async () => {
  const { seite } = velmo;
  await oeffnen('Spulen', graufilm('spulen.mp4', ...H264), [{ in: 0, out: SEKUNDEN }]);
  await monitorbild(seite, 0);
  await seite.evaluate(() => {
    // Counts for each video element by itself how many seeks began without one being finished.
    // `seeked` and `emptied` set it back to 0.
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
    // Media events don't bubble, so the document hears them only in the capture phase.
    for (const ereignis of ['seeking', 'seeked', 'emptied'])
      document.addEventListener(ereignis, zaehlen, true);
  });
  // 37 and 100 have no common divisor, so the hand visits every hundredth of the bar once, in long
  // jumps, far faster than seeks can follow.
  const { gesamt, zugleich } = await spulen(
    Array.from({ length: 100 }, (_, i) => ((i * 37) % 100) / 100),
    () => seite.evaluate(() => window.spruenge),
  );
  // The last target is 63 % of the film.
  await expect.poll(async () => Math.round((await ansehen()).gezeigt)).toBe(12);
  expect(zugleich).toBe(1);
  expect(gesamt).toBeGreaterThan(3);
});

test('a file that is over before its clip keeps its last picture', async () => {
  const clips = await oeffnen('Kurz', nummernfilm('kurz.mp4', 2), [{ in: 0, out: 3 }]);
  await monitorbild(velmo.seite, 1);
  await zeichnungLesbar();
  await velmo.seite.keyboard.press('Space');
  const gesehen = await bisEnde(clips);
  // The file has frames 0 to 59 and the clip lasts a second longer. After second 2 one of its last
  // frames must still stand.
  expect(gesehen.filter(({ zeit, felder }) => zeit > 2 && bildnummer(felder) < 55)).toEqual([]);
});

test("the user's own transition plays over its cut", async () => {
  const { seite } = velmo;
  const weiss = ['-f', 'lavfi', '-i', 'color=white:s=320x180:r=30:d=2', '-pix_fmt', 'yuv420p'];
  const angaben = { duration: 2, fps: 30, width: 320, height: 180, hasAudio: false };
  const blende = medium('blende', 'video', {
    path: medien.machen('blende.mp4', ...weiss, ...H264),
    ...angaben,
  });
  const film = nummernfilm('darunter.mp4', 10);
  const assets = { [film.id]: film, blende };
  const clips = [0, 1].map((i) => ({
    ...medienClip(assets, film, { trackId: 'v1', start: 1.5 * i }),
    id: `darunter${i}`,
    in: 4 * i,
    out: 4 * i + 1.5,
  }));
  // One second over the cut at 1.5 reaches from 1 to 2. The check below leaves out a tenth at
  // either end.
  const uebergang = { id: 'eigen', type: EIGENER_UEBERGANG, trackId: 'v1', duration: 1, assetId: blende.id };
  const transitions = [{ ...uebergang, aClipId: clips[0]!.id, bClipId: clips[1]!.id }];
  await projektOeffnen(velmo, 'Eigener', { assets, clips, transitions });
  expect(farbeBei(await monitorbild(seite, 1.3), 0.5, 0.5)[0]).toBeGreaterThan(250);
  await monitorbild(seite, 0);
  await zeichnungLesbar();
  await seite.keyboard.press('Space');
  const gesehen = await bisZeit(2.9);
  const ueberblendet = gesehen.filter(({ zeit }) => zeit > 1.1 && zeit < 1.9);
  expect(ueberblendet.length).toBeGreaterThan(5);
  // The white film must cover the grey one all the time, so even the last field stays white.
  expect(ueberblendet.filter(({ felder }) => felder.at(-1)! < 250)).toEqual([]);
});

test('a playing film waits for a file that comes late, and keeps its picture meanwhile', async () => {
  const { seite } = velmo;
  const [da, spaet] = [nummernfilm('da.mp4', 10), nummernfilm('spaet.mp4', 10)];
  const assets = { [da.id]: da, [spaet.id]: spaet };
  const clips = [da, spaet].map((film, i) => ({
    ...medienClip(assets, film, { trackId: 'v1', start: 1.5 * i }),
    id: `spaet${i}`,
    in: 2 * i,
    out: 2 * i + 1.5,
  }));
  await projektOeffnen(velmo, 'Spät', { assets, clips });
  await monitorbild(seite, 0);
  await zeichnungLesbar();
  let liefern = () => {};
  const geliefert = new Promise<void>((fertig) => {
    // The promise runs this at once, so `liefern` is the real release long before the first
    // request waits for it.
    liefern = fertig;
  });
  // Set up after the first picture, so what the monitor needed for that has already been answered.
  await seite.route('**/datei/**', async (anfrage) => {
    await geliefert;
    await anfrage.continue();
  });
  try {
    await seite.keyboard.press('Space');
    await bisZeit(1.3);
    // The page hangs over the cut, as it does on a busy machine.
    await seite.evaluate(() => {
      // Blocks the page for half a second without giving way. The film was stopped from being
      // watched at 1.3, so the cut at 1.5 falls into this time.
      for (const ende = performance.now() + 500; performance.now() < ende; );
    });
    await seite.getByText('Warten auf „spaet.mp4"').waitFor();
    expect(schwarz((await seite.evaluate(() => window.zeichnung())).felder)).toBe(false);
    // Nothing of what comes late is skipped.
    expect((await ansehen()).zeit).toBeCloseTo(1.5, 1);
    liefern();
    await expect.poll(async () => (await seite.evaluate(() => window.zeichnung())).zeit).toBeGreaterThan(2.9);
  } finally {
    // Or whatever comes after it would wait, too.
    liefern();
    await seite.unrouteAll({ behavior: 'wait' });
  }
});

test('a file that was replaced under its name shows anew in the next project', async () => {
  const gezeigt = async (projekt: string, film: Medium) => {
    await oeffnen(projekt, film, [{ in: 0, out: 10 }]);
    // The numbered film has a grey of 128, and 128 * 219 / 255 / 10 is about 11. If the old file
    // still showed, this would be 7 again.
    return Math.round(sekunde(farbeBei(await monitorbild(velmo.seite, 7.5), 0.5, 0.5)[0]));
  };
  expect(await gezeigt('Erst', graufilm('ersetzt.mp4', ...H264))).toBe(7);
  // Its grey is that of the eleventh second.
  expect(await gezeigt('Dann', nummernfilm('ersetzt.mp4', 10))).toBe(11);
});

test('a file that is gone holds nothing up, and the monitor names it', async () => {
  const film = graufilm('heil.mp4', ...H264);
  // A copy of the whole film's entry with another id and a path at which no film was made. It lies
  // on a second track at the same time.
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
    zeichnung: () => { n: number; zeit: number; felder: number[] };
    spruenge: { gesamt: number; zugleich: number };
    __velmoMessung?: () => Promise<typeof import('../../src/editor/wiedergabe/messung.ts')>;
  }
}

test('the full screen is filled at every zoom, and a dialog is seen from there too', async () => {
  const { seite } = velmo;
  const voll = () => seite.evaluate(() => document.fullscreenElement !== null);
  // Starts from a small zoom, where the canvas would not fill the screen by itself.
  await seite.getByText('50 %', { exact: true }).click();
  await seite.getByRole('button', { name: 'Film im Vollbild' }).click();
  await expect.poll(voll).toBe(true);
  const breite = () =>
    seite.evaluate(() => document.querySelector('[data-monitorbuehne] canvas')!.clientWidth / innerWidth);
  await expect.poll(breite).toBeGreaterThan(0.9);
  // Opening the dialog has to end the full screen, or the dialog would lie hidden behind it.
  await seite.keyboard.press('Control+e');
  await seite.getByRole('dialog', { name: 'Ausgeben' }).waitFor();
  await expect.poll(voll).toBe(false);
  await seite.keyboard.press('Escape');
  // Puts the zoom back to fitting, since the program goes on with it.
  await seite.getByText('Einpassen', { exact: true }).click();
});
