// npm start: sets up what is missing, builds what changed and opens Velmo.
import { spawn } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { einrichten, ohneAnzeige } from './einrichten.mjs';
import { abgebrochenesZuruecklegen } from './zuruecklegen.mjs';

await abgebrochenesZuruecklegen(join(import.meta.dirname, '..'));
await einrichten();
const { bauen, behalten } = await import('./bauen.mjs');
const bau = await bauen();
behalten(bau);

// Files on a sleeping drive hold a thread each, and the usual four would soon be gone.
const env = { UV_THREADPOOL_SIZE: '16', ...process.env };
const begleiter = [];
if (ohneAnzeige()) {
  console.log(
    'Hier gibt es keine Anzeige: Velmo läuft in einer virtuellen. Ein Bild davon macht: npm run look',
  );
  Object.assign(env, await virtuelleAnzeige());
  env.VELMO_ANZEIGE = env.DISPLAY;
}

const velmo = spawn(process.execPath, ['--enable-source-maps', join(bau, 'host', 'main.js')], {
  stdio: 'inherit',
  env,
  // A start without a terminal would open one.
  windowsHide: true,
});
// On Windows the terminal has told the program itself, and a signal would only end it in the middle of its saving.
for (const zeichen of ['SIGINT', 'SIGTERM', 'SIGHUP'])
  process.on(zeichen, () => process.platform === 'win32' || velmo.kill(zeichen));
velmo.on('exit', (code, zeichen) => {
  for (const prozess of begleiter) prozess.kill();
  // It also ends itself by this signal, where a drive doesn't answer.
  process.exit(code ?? (zeichen === 'SIGTERM' ? 0 : 1));
});

/**
 * Starts a display of its own with a window manager and gives the variables that lead to it. Both outlast Ctrl+C until
 * Velmo has ended.
 */
async function virtuelleAnzeige() {
  const XAUTHORITY = anzeigeschluessel();
  const xvfb = spawn(
    'Xvfb',
    ['-displayfd', '1', '-screen', '0', '1920x1080x24', '-nolisten', 'tcp', '-auth', XAUTHORITY],
    { stdio: ['ignore', 'pipe', 'ignore'], detached: true },
  );
  begleiter.push(xvfb);
  const nummer = await new Promise((fertig, fehler) => {
    xvfb.stdout.once('data', (daten) => fertig(String(daten).trim()));
    xvfb.once('exit', () => fehler(new Error('Die virtuelle Anzeige startet nicht.')));
  });
  const anzeige = { DISPLAY: `:${nummer}`, XAUTHORITY };
  begleiter.push(spawn('openbox', { stdio: 'ignore', detached: true, env: { ...process.env, ...anzeige } }));
  return anzeige;
}

/** Writes the key of a display. Without one every user of the machine could see it and type there. */
function anzeigeschluessel() {
  const ordner = mkdtempSync(join(tmpdir(), 'velmo-anzeige-'));
  process.on('exit', () => rmSync(ordner, { recursive: true, force: true }));
  const datei = join(ordner, 'schluessel');
  const art = 'MIT-MAGIC-COOKIE-1';
  // For any host and display: the key's kind and the key itself, each with its length before it.
  const kopf = Buffer.from([0xff, 0xff, 0, 0, 0, 0, 0, art.length, ...Buffer.from(art), 0, 16]);
  writeFileSync(datei, Buffer.concat([kopf, randomBytes(16)]), { mode: 0o600 });
  return datei;
}
