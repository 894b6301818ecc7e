/*
 * Tests how external programs are run: their output, failures, progress, streaming, priority and
 * cancelling. Small scripts for Node and generated ffmpeg pictures stand in for real work, so no
 * media files are needed. Several cases use endless sources or impossible paths, so that a run
 * which isn't stopped, or is started by mistake, shows itself.
 */
import { once } from 'node:events';
import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { constants, tmpdir } from 'node:os';
import { join } from 'node:path';
import { PassThrough } from 'node:stream';
import { expect, it } from 'vitest';
import { run, runMitFortschritt, stroemen } from './lauf.ts';
import { FFMPEG } from './programme.ts';

const node = (skript: string, optionen = {}) => run(process.execPath, ['-e', skript], optionen);
/**
 * Two seconds at ten frames a second, so 20 frames, a number that later tests count on.
 */
const ERZEUGT = ['-v', 'error', '-f', 'lavfi', '-i', 'color=s=64x36:r=10:d=2'];

it('keeps a character whole that arrives in two pieces', async () => {
  const stuecke: string[] = [];
  // The cut after three bytes falls inside the "ü", which takes two in UTF-8. The delay of 100 ms
  // makes the halves arrive apart.
  const skript = `const b = Buffer.from('grün'); for (const [i, teil] of [b.subarray(0, 3), b.subarray(3)].entries())
    setTimeout(() => { process.stderr.write(teil); process.stdout.write(teil); }, i * 100);`;
  const { stdout } = await node(skript, { onStderr: (text: string) => stuecke.push(text) });
  expect([stdout, stuecke.join('')]).toEqual(['grün', 'grün']);
});

it('says why a run failed, with the end of a long complaint', async () => {
  const skript = `process.stderr.write('x'.repeat(300000) + 'Platte voll', () => process.exit(3))`;
  // 3989 times "x" and the 11 characters of "Platte voll" make 4000, the part of the complaint
  // that is kept. The script exits only once its text is written.
  await expect(node(skript)).rejects.toThrow(/^\S+ beendet mit Code 3\nx{3989}Platte voll$/);
  await expect(run('/gibt/es/nicht', [])).rejects.toThrow('ENOENT');
});

// Ffmpeg itself ends with 0 when only the end of a file didn't fit.
it.runIf(existsSync('/dev/full'))('takes no file for finished whose end a full disk refused', async () => {
  const schreiben = run(FFMPEG, [...ERZEUGT, '-y', '-f', 'mpegts', '/dev/full']);
  await expect(schreiben).rejects.toThrow(/^Auf dem Laufwerk ist kein Platz mehr\./);
});

it.runIf(process.platform === 'linux')('says so when a drive takes no file as large as that', async () => {
  const ordner = mkdtempSync(join(tmpdir(), 'velmo-test-lauf-'));
  // The shell sets a limit in place of the drive's own.
  const schreiben = `trap '' XFSZ; ulimit -f 8; exec ffmpeg -v error -f lavfi -i testsrc=d=1 -f rawvideo film`;
  const lauf = run('sh', ['-c', schreiben], { cwd: ordner });
  await expect(lauf).rejects.toThrow('keine Dateien über 4 GB');
  rmSync(ordner, { recursive: true });
});

it('reports progress while it runs, and hands raw data over as it comes', async () => {
  const zeiten: number[] = [];
  // `-re` slows reading to playing speed, which leaves time for several reports.
  await runMitFortschritt(['-re', ...ERZEUGT, '-f', 'null', '-'], (sekunden) => zeiten.push(sekunden));
  expect(zeiten.length).toBeGreaterThan(2);
  expect(zeiten.at(-1)).toBeCloseTo(2, 1);

  let bytes = 0;
  await stroemen([...ERZEUGT, '-f', 'rawvideo', '-pix_fmt', 'gray', '-'], (daten) => (bytes += daten.length));
  expect(bytes).toBe(64 * 36 * 20);
});

it('passes raw pictures from one program to the next, no faster than each can take them', async () => {
  const durch = new PassThrough();
  const graupixel = ['-f', 'rawvideo', '-pix_fmt', 'gray'];
  const lesen = stroemen([...ERZEUGT, ...graupixel, '-'], async (daten) => {
    // A full buffer makes `write` return false, and the promise then holds until the reader has
    // caught up.
    if (!durch.write(daten)) await once(durch, 'drain');
  });
  // The second program must run before the first is awaited, or nobody would empty the buffer.
  const zaehlen = run(FFMPEG, [...graupixel, '-s', '64x36', '-i', '-', '-f', 'framecrc', '-'], {
    eingabe: durch,
  });
  await lesen;
  // Ending the stream tells the second program that no more pictures come; before `lesen` has
  // settled, late data would hit a closed stream.
  durch.end();
  // `framecrc` writes one line per frame, beginning with the stream number 0.
  expect((await zaehlen).stdout.match(/^0,/gm)).toHaveLength(20);
});

it('ends the program, not the host, when its reader fails', async () => {
  const endlos = ['-v', 'error', '-f', 'lavfi', '-i', 'color', '-f', 'rawvideo', '-'];
  const lauf = stroemen(endlos, () => {
    throw new Error('Leser kaputt');
  });
  await expect(lauf).rejects.toThrow('Leser kaputt');
});

it('lets long work give way to the editor', async () => {
  const skript = 'setTimeout(() => console.log(os.getPriority()), 300)';
  // Higher numbers mean lower priority. The script waits 300 ms before asking, so the change has
  // time to take effect.
  expect(Number((await node(skript, { nachrangig: true })).stdout)).toBeGreaterThanOrEqual(
    constants.priority.PRIORITY_BELOW_NORMAL,
  );
});

it('ends the program at once when its job is cancelled, and starts none for a cancelled one', async () => {
  const abbruch = new AbortController();
  const { signal } = abbruch;
  const endlos = ['-v', 'error', '-f', 'lavfi', '-i', 'color', '-f', 'rawvideo', '-'];
  const lauf = stroemen(endlos, () => abbruch.abort(new Error('genug')), { signal });
  await expect(lauf).rejects.toThrow(/^genug$/);
  // Had the missing program been started, the error would be ENOENT and not the reason for
  // cancelling.
  await expect(run('/gibt/es/nicht', [], { signal })).rejects.toThrow(/^genug$/);
});
