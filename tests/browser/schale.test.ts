/*
 * Drives the shell's page in a real browser and checks what that page may read of the user's
 * files, how its bridge carries values to the host and back, and how windows open, reload and
 * close. The tests share one probe, started once, and use its page, its folder and its dialog.
 * They run in order on the same page, so a later one finds what an earlier one left there, and the
 * one that closes the page has to stay last. Where headers or paths must be chosen freely,
 * requests and sockets come from Node, with the page's cookie or, for a refusal, without it.
 */
import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { mkdir, writeFile } from 'node:fs/promises';
import { request } from 'node:http';
import { basename, join } from 'node:path';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { WebSocket } from 'ws';
import { fileUrl } from '../../src/lib/medien/adresse.ts';
import { schaleProben } from '../treiber/schalenprobe.ts';

/** The desktop shell with a real browser: one empty page, its bridge and a host behind it. */
let probe: Awaited<ReturnType<typeof schaleProben>>;
/**
 * The page's cookies as one header value, so that a request sent from Node can count as one of the
 * page's own.
 */
let cookie: string;
/**
 * Two seconds of film, red and then blue. Its name holds spaces, a hash, a percent sign and an
 * umlaut, which an address has to escape.
 */
let film: string;

beforeAll(async () => {
  probe = await schaleProben();
  const cookies = await probe.seite.context().cookies();
  cookie = cookies.map(({ name, value }) => `${name}=${value}`).join('; ');
  film = join(probe.ordner, 'Videos', 'C# 100% Übung.mp4');
  // Each colour lasts one second, so the joined film is red before 1 s and blue after it. The
  // seeks to 0.5 and 1.5 s land in the middle of either part.
  const farbe = (name: string) => ['-f', 'lavfi', '-i', `color=${name}:size=64x64:rate=25:duration=1`];
  const schnitt = ['-filter_complex', '[0][1]concat=n=2', '-pix_fmt', 'yuv420p'];
  execFileSync('ffmpeg', ['-loglevel', 'error', ...farbe('red'), ...farbe('blue'), ...schnitt, film]);
});

// If the start failed there is no probe to end; the question mark keeps this hook from adding an
// error of its own.
afterAll(() => probe?.beenden());

it('a page hears what the host said before it listened', async () => {
  const feld = probe.seite.getByLabel('Feld');
  await expect.poll(() => feld.inputValue()).toBe('true');
});

it('a page plays and seeks a local film with a difficult name and reads its pixels back', async () => {
  const farben = await probe.seite.evaluate(async (adresse) => {
    const video = document.createElement('video');
    video.muted = true;
    video.src = adresse;
    await video.play();
    video.pause();
    const farbe = () => {
      // Squeezes the whole picture into one pixel, whose red and blue tell the colour. The browser
      // throws here if the video counts as foreign to the page, so this also proves that pixels
      // may be read back.
      const bild = new OffscreenCanvas(1, 1).getContext('2d')!;
      bild.drawImage(video, 0, 0, 1, 1);
      const [rot = 0, , blau = 0] = bild.getImageData(0, 0, 1, 1).data;
      return rot > blau ? 'rot' : 'blau';
    };
    /** The picture may come a moment after the seek has ended. */
    const pixel = async (zeit: number, erwartet: string) => {
      // The event comes as a later task, not during the assignment, so listening one line further
      // down doesn't miss it.
      video.currentTime = zeit;
      await new Promise((weiter) => video.addEventListener('seeked', weiter, { once: true }));
      // Looks up to 100 times, 50 ms apart, so for about five seconds. After that the last colour
      // is returned as it is, and the test fails with a wrong colour instead of running out of
      // time.
      for (let mal = 0; mal < 100 && farbe() !== erwartet; mal++)
        await new Promise((weiter) => setTimeout(weiter, 50));
      return farbe();
    };
    // Blue comes first, so that the second seek has to go backwards in the file.
    return [await pixel(1.5, 'blau'), await pixel(0.5, 'rot')];
  }, fileUrl(film));
  expect(farben).toEqual(['blau', 'rot']);
});

it('a playlist that calls itself a film shows no other film of the user', async () => {
  const liste = join(probe.ordner, 'Videos', 'liste.mp4');
  // The list's one piece is the film, by its name relative to the same folder. A player that goes
  // by content and not by the ending would fetch it from there.
  const stuecke = `#EXTINF:2,\n${encodeURIComponent(basename(film))}\n`;
  await writeFile(liste, `#EXTM3U\n#EXT-X-TARGETDURATION:2\n${stuecke}#EXT-X-ENDLIST\n`);
  const gefragt: string[] = [];
  probe.seite.on('request', (anfrage) => void gefragt.push(anfrage.url()));
  await probe.seite.evaluate(async (adresse) => {
    const video = document.createElement('video');
    video.src = adresse;
    // Waiting for the error gives the player time to ask for the piece before the requests are
    // looked at. A list that simply played would leave this promise open and fail the test.
    await new Promise((weiter) => video.addEventListener('error', weiter, { once: true }));
  }, fileUrl(liste));
  // The address of the list itself may be asked for; whatever else was requested since the
  // listener was set makes this fail.
  expect(gefragt.filter((adresse) => !adresse.endsWith('liste.mp4'))).toEqual([]);
});

it('recordings that stand open hold up neither each other nor a request', async () => {
  const ton = join(probe.ordner, 'Videos', 'lang.wav');
  // Ten minutes of uncompressed sound are about 100 MB, so a player can be ready long before it
  // has read to the end, with its connection still open.
  execFileSync('ffmpeg', ['-loglevel', 'error', '-f', 'lavfi', '-i', 'anullsrc', '-t', '600', ton]);
  const ausgang = await probe.seite.evaluate(async (adresse) => {
    const oeffnen = async (nr: number) => {
      // An address of its own for each, or the browser would read the file only once.
      const audio = Object.assign(new Audio(`${adresse}?${nr}`), { preload: 'auto' });
      await new Promise((weiter) => audio.addEventListener('canplaythrough', weiter, { once: true }));
      return audio;
    };
    // Browsers open about six connections to one host over HTTP/1.1. Eight recordings that each
    // held on to one would block the last two, and then the question to the host would never be
    // put.
    const fertig = Promise.all([1, 2, 3, 4, 5, 6, 7, 8].map(oeffnen)).then(async (offene) => {
      await window.velmo!.pcm('', 0, 1);
      return offene.length;
    });
    // The browser itself lets an idle connection go after a quarter of a minute.
    return Promise.race([fertig, new Promise((weiter) => setTimeout(weiter, 12_000, 'haengt'))]);
  }, fileUrl(ton));
  // The race gives 8, or 'haengt' after twelve seconds, which is before the browser's own clearing
  // up could hide a jam.
  expect(ausgang).toBe(8);
});

/** Members of the bridge that the probe's host answers to any arguments. */
type Alles = Record<'maskenBild' | 'renderTextImage', (...argumente: unknown[]) => Promise<unknown>>;

describe('the server', () => {
  // Sends one request with Node, which lets a test set Host, Origin and Cookie freely and sends
  // the path as written. The page's cookie goes along unless kopf replaces it; { cookie: undefined
  // } sends none. Any status resolves the promise, and only a failed connection rejects it.
  const fragen = (pfad: string, kopf: Record<string, string | undefined> = {}, method = 'GET') =>
    new Promise<{ status?: number; bereich?: string; text: string }>((fertig, fehler) => {
      const { hostname, port } = new URL(probe.seite.url());
      // Node throws on a header whose value is undefined, so those are taken out here; an empty
      // value goes the same way.
      const headers = Object.fromEntries(
        Object.entries({ cookie, ...kopf }).filter((eintrag): eintrag is [string, string] =>
          Boolean(eintrag[1]),
        ),
      );
      request({ hostname, port, path: pfad, method, headers }, (antwort) => {
        let text = '';
        // Decoding in the stream keeps a letter whole when its bytes arrive in two parts.
        antwort.setEncoding('utf8').on('data', (teil) => {
          text += teil;
        });
        antwort.on('end', () =>
          fertig({ status: antwort.statusCode, bereich: antwort.headers['content-range'], text }),
        );
      })
        .on('error', fehler)
        .end();
    });

  it('answers nobody but its own pages', async () => {
    const datei = fileUrl(film);
    const fremd = 'http://127.0.0.1:1';
    // The control: this request passes, so the refusals of the same film below are owed to the one
    // header that differs.
    expect((await fragen(datei)).status).toBe(200);
    expect((await fragen(datei, { cookie: undefined })).status).toBe(403);
    expect((await fragen(datei, { cookie: 'velmo=falsch' })).status).toBe(403);
    expect((await fragen(datei, { host: 'boese.example' })).status).toBe(403);
    expect((await fragen(datei, { origin: fremd })).status).toBe(403);
    expect((await fragen('/editor.html', { cookie: undefined })).status).toBe(403);
  });

  it.each(['leitung', 'fracht'])('opens the socket "%s" for nobody but its own pages', async (route) => {
    const { host, origin } = new URL(probe.seite.url());
    const oeffnen = (kopf: { cookie?: string; origin?: string }) =>
      new Promise((fertig) => {
        const headers = kopf.cookie ? { cookie: kopf.cookie } : {};
        const socket = new WebSocket(`ws://${host}/${route}/x`, { headers, origin: kopf.origin });
        // A refused handshake arrives as an error whose message names the status. Both outcomes
        // resolve, so they can be compared as text.
        socket.on('open', () => fertig('offen')).on('error', ({ message }) => fertig(message));
      });
    expect(await oeffnen({ cookie, origin })).toBe('offen');
    // A socket needs both cookie and origin. The plain requests above differ in this: they pass
    // without any origin, and only a foreign one is refused.
    for (const fremd of [{ cookie }, { origin }, { cookie, origin: 'http://127.0.0.1:1' }])
      expect(await oeffnen(fremd)).toContain('403');
  });

  it('reads regular files and nothing else', async () => {
    const aussen = join(probe.ordner, 'aussen.txt');
    await writeFile(aussen, 'x');
    await mkdir(join(probe.ordner, 'leer'), { recursive: true });
    expect((await fragen(fileUrl(film), {}, 'POST')).status).toBe(405);
    expect((await fragen(fileUrl(join(probe.ordner, 'leer')))).status).toBe(404);
    expect((await fragen(fileUrl(join(probe.ordner, 'fehlt.mp4')))).status).toBe(404);
    // The escaped dots and slashes reach the server as they stand and would climb out of a folder
    // once decoded. The file aussen.txt does exist, so its 404 comes from the way it is asked for,
    // not from its absence.
    expect((await fragen(`/%2e%2e%2f${encodeURIComponent(aussen)}`)).status).toBe(404);
    expect((await fragen('/..%2fprobehost.mjs')).status).toBe(404);
  });

  // The file holds the digits 0 to 9, so each byte names its own place. Both ends of a range
  // count: 2-4 is three bytes. A leading minus asks for the last bytes, -3 giving 7 to 9, and an
  // end past the file is cut, 8-99 giving 8 to 9. A start at 10 lies behind the last byte and gets
  // 416 with the size alone. Two ranges at once are answered with the whole file.
  it.each([
    [undefined, 200, undefined, '0123456789'],
    ['bytes=2-4', 206, 'bytes 2-4/10', '234'],
    ['bytes=7-', 206, 'bytes 7-9/10', '789'],
    ['bytes=-3', 206, 'bytes 7-9/10', '789'],
    ['bytes=8-99', 206, 'bytes 8-9/10', '89'],
    ['bytes=10-', 416, 'bytes */10', ''],
    ['bytes=1-2,4-5', 200, undefined, '0123456789'],
  ])('gives the range %s', async (range, status, bereich, text) => {
    const datei = join(probe.ordner, 'zehn.txt');
    await writeFile(datei, '0123456789');
    expect(await fragen(fileUrl(datei), { range })).toEqual({ status, bereich, text });
  });
});

describe('the line to the host', () => {
  it('carries words, long lists and bytes unchanged, and a failure as its bare sentence', async () => {
    const ergebnis = await probe.seite.evaluate(async () => {
      const velmo = window.velmo!;
      // The probe's host answers the 3 with 3 MiB. Every fourth byte counts up and the three
      // between are zero: byte 8 is 2, and byte 1024 is 0 again. A shift by one byte would show at
      // once.
      const bytes = new Uint8Array((await velmo.pcm('', 0, 3))!);
      // The host of the probe sends 200,000 texts here instead of what the bridge's type promises,
      // hence the cast.
      const liste = (await velmo.akteZaehler()) as unknown as string[];
      return {
        wort: await velmo.autoPath('Übung „eins“ 🎬'),
        laenge: bytes.length,
        gleich: bytes.every((byte, i) => byte === (i % 4 ? 0 : (i / 4) % 256)),
        liste: [liste.length, liste.at(-1)],
        fehler: await velmo.projektLoeschen('').catch((fehler) => String(fehler.message)),
      };
    });
    expect(ergebnis).toEqual({
      wort: 'Übung „eins“ 🎬',
      laenge: 3 * 1024 * 1024,
      gleich: true,
      liste: [200_000, 'Übung 199999'],
      fehler: 'Das Projekt liegt nicht mehr dort.',
    });
  });

  it('carries bytes to the host from any place in the arguments, as they were when they were sent', async () => {
    const { angekommen, klein } = await probe.seite.evaluate(async () => {
      const velmo = window.velmo as unknown as Alles;
      const bild = new Uint8Array(4_000_000).fill(7);
      // A view of the last two numbers in a buffer of three. Only these eight bytes may travel,
      // not the twelve behind them.
      const laut = new Float32Array([0.5, 0.25, 0.125]).subarray(1);
      const maske = { nr: 3, ebenen: [new Blob(['Übung']), new ArrayBuffer(0)] };
      // Not awaited yet on purpose: the array is wiped right after the call, and the host must
      // still get the sevens. The bridge therefore has to take hold of the bytes before the call
      // returns.
      const unterwegs = velmo.maskenBild('o', bild, laut, undefined, maske);
      bild.fill(0);
      return { angekommen: await unterwegs, klein: await velmo.maskenBild(new Uint8Array([1])) };
    });
    // The host sends its arguments back with a SHA-256 in place of each piece of binary data,
    // wherever it lies, so 4 MB need not return. An undefined argument comes back as null.
    const abdruck = (bytes: Uint8Array | string) => createHash('sha256').update(bytes).digest('hex');
    expect(angekommen).toEqual([
      'o',
      abdruck(new Uint8Array(4_000_000).fill(7)),
      abdruck(new Uint8Array(new Float32Array([0.25, 0.125]).buffer)),
      null,
      { nr: 3, ebenen: [abdruck('Übung'), abdruck('')] },
    ]);
    expect(klein).toEqual([abdruck(new Uint8Array([1]))]);
  });

  it('takes as many blobs as an export has pictures', async () => {
    const angekommen = await probe.seite.evaluate(async () => {
      // Forty times 20 MB is 800 MB, more than the 512 MB allowed for one sending, so a limit that
      // added up over several calls would show here.
      const bild = new Uint8Array(20_000_000);
      let bilder = 0;
      for (; bilder < 40; bilder++)
        await (window.velmo as unknown as Alles).renderTextImage(new Blob([bild]));
      return bilder;
    });
    expect(angekommen).toBe(40);
  });

  it('refuses a picture that is too big for it, and the next one passes', async () => {
    const senden = (anzahl: number) => (window.velmo as unknown as Alles).maskenBild(new Uint8Array(anzahl));
    // 2 ** 29 bytes are exactly 512 MiB, and one more is too many. The array is made inside the
    // page, so only its length travels from the test.
    const riese = probe.seite.evaluate(senden, 2 ** 29 + 1);
    await expect(riese).rejects.toThrow('höchstens 512 MB');
    // One argument gives a list of one, even when it holds no bytes; the refusal has left the line
    // usable.
    expect(await probe.seite.evaluate(senden, 0)).toHaveLength(1);
  });

  it('takes a project of 50 MB, and a small question does not wait for it', async () => {
    const [reihe, laenge] = await probe.seite.evaluate(async () => {
      const velmo = window.velmo!;
      const reihe: string[] = [];
      // The large answer is asked for first and the small one must still overtake it; reihe keeps
      // the order of arrival.
      const gross = velmo.pcm('', 0, 100).then(() => reihe.push('groß'));
      const klein = velmo.autoPath('klein').then(() => reihe.push('klein'));
      await Promise.all([gross, klein]);
      return [reihe, await velmo.saveProject({ daten: 'x'.repeat(50_000_000) } as never, '')] as const;
    });
    expect(reihe).toEqual(['klein', 'groß']);
    // The 50,000,000 letters and the twelve characters that JSON puts around them: braces, quotes,
    // colon and the key.
    expect(laenge).toBe(50_000_012);
  });
});

it('a file of the user never runs as a script of the program', async () => {
  const skript = join(probe.ordner, 'Videos', 'boese.js');
  await writeFile(skript, 'document.title = "gelaufen"');
  const ausgang = await probe.seite.evaluate(
    (src) =>
      new Promise((fertig) => {
        const element = Object.assign(document.createElement('script'), { src });
        // Both events settle the promise, so a script that did load fails the comparison and
        // doesn't hang the test.
        element.onload = () => fertig('geladen');
        element.onerror = () => fertig('verweigert');
        document.head.append(element);
      }),
    fileUrl(skript),
  );
  expect(ausgang).toBe('verweigert');
});

it('no script and no click on a link opens a window of the whole browser', async () => {
  const { seite } = probe;
  expect(await seite.evaluate(() => window.open('about:blank'))).toBeNull();
  await seite.evaluate(() => {
    const link = Object.assign(document.createElement('a'), {
      href: 'https://velmo.invalid',
      textContent: 'Link',
    });
    document.querySelector('main')?.append(link);
  });
  const link = seite.getByRole('link', { name: 'Link' });
  // Control and the middle button are the gestures that open a link in a new tab; a plain click
  // would lead this page away.
  await link.click({ modifiers: ['Control'], noWaitAfter: true });
  await link.click({ button: 'middle', noWaitAfter: true });
  // The link must go again, because a later test expects the text of main to be exactly 'Seite'.
  await link.evaluate((element) => element.remove());
  const fenster = seite
    .context()
    .pages()
    .map((eine) => new URL(eine.url()).pathname);
  expect(fenster).toEqual(['/editor.html']);
});

it('a dropped file tells its path, and one dropped beside a target leaves the page alone', async () => {
  const { seite, ablegen } = probe;
  await seite.evaluate(() => {
    const feld = document.querySelector('input');
    // Without this the browser doesn't accept the field as a target, and no drop event follows.
    feld?.addEventListener('dragover', (ereignis) => ereignis.preventDefault());
    feld?.addEventListener('drop', async (ereignis) => {
      ereignis.preventDefault();
      // The file is taken from the event before the first wait, as the event's data is open only
      // while it is being handled. The title carries the path out to the test.
      document.title = (await window.velmo?.pfadVonDatei(ereignis.dataTransfer?.files[0])) ?? '';
    });
  });
  await ablegen(seite.getByLabel('Feld'), [film]);
  await expect.poll(() => seite.title()).toBe(film);
  await ablegen(seite.locator('main'), [film]);
  // By default a browser opens a dropped file in place of the page, so the old text shows that the
  // page is still there.
  expect(await seite.locator('main').textContent()).toBe('Seite');
  expect(await seite.evaluate(() => window.velmo?.pfadVonDatei('kein File'))).toBe('');
});

it('a second start shows the open window and ends', async () => {
  const { seite } = probe;
  // The handler has to stand before the second start, since what it adds to the page is the only
  // sign of that start the test can see there.
  await seite.evaluate(() => window.velmo?.onMenu(() => document.body.append('zweiter Start')));
  const code = await probe.nochmalStarten();
  expect(code).toBe(0);
  await expect.poll(() => seite.locator('body').textContent()).toContain('zweiter Start');
});

it('a page that loads itself anew is not taken for one that closes, and nothing lies before it', async () => {
  const { seite, dialog } = probe;
  const geladen = seite.waitForEvent('load');
  // The timer lets this call return first; a reload inside it would take away the page it is still
  // waiting on.
  await seite.evaluate(() => void setTimeout(() => location.reload()));
  await geladen;
  await expect.poll(() => seite.evaluate(() => history.length)).toBe(1);
  // The list spans the whole probe, and the next test waits for its length to become 1, so a
  // dialog shown earlier would upset both.
  expect(dialog.gezeigt).toEqual([]);
});

it('closing from outside is asked first, also when nobody has touched the page', async () => {
  const { seite, dialog } = probe;
  const sitzung = await seite.context().newCDPSession(seite);
  // Closes through the DevTools protocol, which still lets the page object before it goes.
  const vonAussen = () => sitzung.send('Page.close');
  // A fresh page. The test library's own way to look into it would count as a touch.
  const geladen = seite.waitForEvent('load');
  await seite.keyboard.press('Control+Shift+R');
  await geladen;
  const expression = 'navigator.userActivation.hasBeenActive';
  // Chromium holds back a page's objection to closing as long as the page counts as untouched, so
  // this has to be true before the closing is tried.
  await expect
    .poll(async () => (await sitzung.send('Runtime.evaluate', { expression })).result.value)
    .toBe(true);
  // Answer 0 keeps the window, answer 1 lets it close. It has to be laid ready before the closing
  // that brings up the question.
  dialog.antworten('melden', 0);
  await vonAussen();
  await expect.poll(() => dialog.gezeigt.length).toBe(1);
  expect(await seite.evaluate(() => window.velmo?.autoPath('noch da'))).toBe('noch da');

  const zu = seite.waitForEvent('close');
  dialog.antworten('melden', 1);
  await vonAussen();
  await zu;
});
