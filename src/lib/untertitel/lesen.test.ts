/*
 * Checks how SRT and WebVTT text becomes cues: their times, their words, what is dropped and how
 * long reading takes. Two sample files serve for both times and words; the times are compared with
 * ffprobe, also after ffmpeg has turned each sample into the other format. That block needs both
 * programs installed and a temporary folder, while the other cases work on strings alone.
 */
import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { untertitelLesen, zeitstempelLesen } from './lesen.ts';

/**
 * The line endings are put in afterwards, since a template literal turns its own into "\n". The
 * second cue says just "3", right before the number of the third, and must keep it.
 */
const SRT = `\uFEFF1
00:00:01,000 --> 00:00:03,250
Guten Morgen,
<i>Berlin</i>!

2
00:00:03,250 --> 00:00:04,040
3

3
00:01:59,999 --> 00:02:04,500
Zwischen den Zeiten

4
01:00:00,120 --> 01:00:02,000
<font color="#ffff00">Eine Stunde später</font>
`.replaceAll('\n', '\r\n');

/**
 * The note and the name "einleitung" stand above the first time line and so belong to no cue.
 * Settings behind an end time are skipped as text around the stamp.
 */
const VTT = `WEBVTT - Interview

NOTE
Aus dem Rohschnitt
vom Montag

einleitung
00:01.500 --> 00:03.000 line:0 align:start
Hallo und <c.gelb>willkommen</c>

2
00:03.000 --> 00:04.400 position:10%,line-left
<v Anna>Schön, hier zu sein.

01:02:03.004 --> 01:02:05.100
Noch eine Frage:
Wann geht es los?
`;

describe('against ffprobe', () => {
  let ordner: string;
  beforeAll(() => {
    ordner = mkdtempSync(join(tmpdir(), 'velmo-untertitel-'));
  });
  afterAll(() => rmSync(ordner, { recursive: true }));

  function gemessen(datei: string): [number, number][] {
    const ausgabe = execFileSync('ffprobe', ['-v', 'error', '-show_packets', '-of', 'json', datei]);
    const { packets } = JSON.parse(String(ausgabe)) as {
      packets: { pts_time: string; duration_time: string }[];
    };
    // Start plus duration can carry a floating point remainder, so the sum is rounded to whole
    // milliseconds, which is as fine as the time stamps get.
    return packets.map((paket) => [
      Number(paket.pts_time),
      Math.round((Number(paket.pts_time) + Number(paket.duration_time)) * 1000) / 1000,
    ]);
  }

  it.each([
    ['srt', SRT],
    ['vtt', VTT],
  ])(
    'reads the same times from a .%s file, and from the other format that ffmpeg makes of it',
    (art, text) => {
      const datei = join(ordner, `a.${art}`);
      const andere = join(ordner, `b.${art === 'srt' ? 'vtt' : 'srt'}`);
      writeFileSync(datei, text);
      const umgewandelt = execFileSync('ffmpeg', [
        '-v',
        'error',
        '-i',
        datei,
        '-f',
        art === 'srt' ? 'webvtt' : 'srt',
        '-',
      ]);
      writeFileSync(andere, umgewandelt);

      const zeiten = (inhalt: string) => untertitelLesen(inhalt).map(({ start, ende }) => [start, ende]);
      expect(zeiten(text)).toEqual(gemessen(datei));
      expect(zeiten(String(umgewandelt))).toEqual(gemessen(andere));
      // Two empty lists would be equal as well.
      expect(zeiten(text).length).toBeGreaterThan(2);
    },
  );
});

it('only what stands under a time line is text, without its markup', () => {
  expect(untertitelLesen(SRT).map(({ text }) => text)).toEqual([
    'Guten Morgen,\nBerlin!',
    '3',
    'Zwischen den Zeiten',
    'Eine Stunde später',
  ]);
  expect(untertitelLesen(VTT).map(({ text }) => text)).toEqual([
    'Hallo und willkommen',
    'Schön, hier zu sein.',
    'Noch eine Frage:\nWann geht es los?',
  ]);
});

it('characters that WebVTT has to write out are read as themselves; in an SRT file they are what they are', () => {
  const cue = '00:01.000 --> 00:02.000\n<b>Tom &amp; Jerry</b> &lt;3 &#8211; &#x2665; &egal;';
  // Marks are taken out before these short forms are resolved, so the "<" of "&lt;3" comes too
  // late to open one.
  expect(untertitelLesen(`WEBVTT\n\n${cue}`)[0]?.text).toBe('Tom & Jerry <3 – ♥ &egal;');
  expect(untertitelLesen(cue)[0]?.text).toContain('&amp;');
});

it('reads cues without a blank line between them, in any order, and leaves damaged ones out', () => {
  const text = `7
00:00:05,0 --> 00:00:06,0
Zweite
8
00:00:01,0 --> 00:00:02,0
Erste

9
00:00:08,0 --> 00:00:08,0
ohne Dauer

10
00:00:09,0 --> 00:00:10,0
<b></b>

11
00:00:11,0 -> 00:00:12,0
Pfeil ohne Schaft`;
  // The cue at 8 has no duration, the one at 9 no words. The time beside the broken arrow still
  // ends the cue at 9, so "Pfeil ohne Schaft" doesn't become its text.
  expect(untertitelLesen(text)).toEqual([
    { start: 1, ende: 2, text: 'Erste' },
    { start: 5, ende: 6, text: 'Zweite' },
  ]);
  expect(untertitelLesen('')).toEqual([]);
});

it('a number can be said, and in an SRT file words go on behind a blank line', () => {
  const cues = `1
00:00:01,000 --> 00:00:02,000
Noch
10

und los!

2
00:00:03,000 --> 00:00:04,000
2024

3
00:00:05,000 --> 00:00:06,000
Ende
5
`;
  // "2" and "3" right above a time line are numbers of cues. The last "5" has no time line after
  // it and stays.
  expect(untertitelLesen(cues).map(({ text }) => text)).toEqual(['Noch\n10\nund los!', '2024', 'Ende\n5']);
  expect(untertitelLesen(`WEBVTT\n\n${cues}`)[0]?.text).toBe('Noch\n10');
});

it('leaves what is said alone, and takes marks of other formats out', () => {
  const text = '00:01.000 --> 00:02.000\n{\\an8}{\\i1}Rechne: 5 < 6 und 7 > 3{\\i0} {sic}';
  expect(untertitelLesen(text)[0]?.text).toBe('Rechne: 5 < 6 und 7 > 3 {sic}');
});

it.each([
  ['digits before an arrow', `${'1'.repeat(400_000)} --> 00:02,0`],
  ['opened tags', `00:01,0 --> 00:02,0\n${'<'.repeat(400_000)}`],
  ['half tags', `00:01,0 --> 00:02,0\n${'<a'.repeat(200_000)}`],
  ['opened marks', `00:01,0 --> 00:02,0\n${'{\\'.repeat(200_000)}`],
  ['half characters', `WEBVTT\n\n00:01,0 --> 00:02,0\n${'&a'.repeat(200_000)}`],
  ['blanks', `00:01,0 --> 00:02,0\n${' '.repeat(400_000)}a`],
  ['endless words', `00:01,0 --> 00:02,0\n${'Wort '.repeat(80_000)}`],
])('no line of a stranger holds the window up: %s', (_was, text) => {
  const beginn = performance.now();
  // What is left has to be drawn as well.
  for (const zeile of untertitelLesen(text)) expect(zeile.text.length).toBeLessThan(5000);
  // Patterns that go back over a line take minutes.
  expect(performance.now() - beginn).toBeLessThan(1000);
});

// The fraction is filled up to three digits, so ",5" is 500 ms. "1:2:3" has no fraction and
// doesn't count as a stamp.
it.each([
  ['00:01:02,5', 62.5],
  ['01:02.050', 62.05],
  ['00:00:01.000 line:0', 1],
  ['1:2:3', 0],
  ['', 0],
])('the time stamp "%s" is %s s', (text, sekunden) => {
  expect(zeitstempelLesen(text)).toBe(sekunden);
});

it('an arrow in what is said makes no time line', () => {
  // Only digits, blanks, colons, commas and dots may stand before the arrow of a time line, so the
  // letters of "Datei" rule this one out.
  const zeilen = untertitelLesen('1\n00:00:01,000 --> 00:00:02,000\nDatei --> Export\n');
  expect(zeilen.map(({ text }) => text)).toEqual(['Datei --> Export']);
});
