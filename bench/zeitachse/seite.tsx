/*
 * Shows the timeline alone in a page, filled with 2,000 clips on eight tracks made from generated
 * media. The project goes into the store before the first render, so the timeline is full from the
 * start. What drives the page reaches it through `window.messung`, which offers the store, a
 * counter of renders and a way to time frames while something is done in each.
 */
import { Profiler } from 'react';
import { createRoot } from 'react-dom/client';
import { editorStore } from '../../src/editor/store/store.ts';
import { Zeitachse } from '../../src/editor/zeitachse/Zeitachse.tsx';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Medium, Spur } from '../../src/lib/projekt/typen.ts';
import '../../src/ui/tokens.css';

const CLIPS = 2000;
const SPUREN = 8;
const CLIPLAENGE = 3;

/** What the benchmark measures and does in the page. */
const messung = {
  /** Drawings by React anywhere in the timeline. */
  renders: 0,
  /** Milliseconds of each frame while `tun` runs once per frame, for `dauer` milliseconds. */
  async bilder(tun: (nummer: number) => void, dauer: number): Promise<number[]> {
    const zeiten: number[] = [];
    const anfang = performance.now();
    // One frame is awaited before the loop, so that the first duration also runs from frame to
    // frame.
    let zuletzt = await naechstesBild();
    for (let nummer = 0; performance.now() - anfang < dauer; nummer++) {
      // As input does: between two frames, not in the middle of one.
      setTimeout(tun, 0, nummer);
      const jetzt = await naechstesBild();
      zeiten.push(jetzt - zuletzt);
      zuletzt = jetzt;
    }
    return zeiten;
  },
  editorStore,
};

declare global {
  interface Window {
    messung: typeof messung;
  }
}

/**
 * Resolves with the timestamp that the browser gives the frame, not with the time at which the
 * callback got its turn.
 */
const naechstesBild = () => new Promise<number>((weiter) => requestAnimationFrame(weiter));

/**
 * One canvas serves for all pictures. `toDataURL` turns the pixels into a text of its own, so the
 * next picture may paint over them.
 */
const leinwand = Object.assign(document.createElement('canvas'), { width: 196, height: 110 });
const stift = leinwand.getContext('2d')!;

function testbild(nummer: number): string {
  // Steps of 23 degrees give neighbouring pictures clearly different colours.
  stift.fillStyle = `hsl(${nummer * 23} 45% 45%)`;
  stift.fillRect(0, 0, 196, 110);
  stift.fillStyle = '#fff';
  stift.font = '40px sans-serif';
  stift.fillText(String(nummer), 20, 60);
  return leinwand.toDataURL('image/jpeg', 0.7);
}

const medium = (nummer: number): Medium => ({
  id: `m${nummer}`,
  path: `/medien/${nummer}.mp4`,
  name: `Aufnahme ${nummer}.mp4`,
  kind: 'video',
  duration: 120,
  width: 1920,
  height: 1080,
  fps: 30,
  hasAudio: true,
  hasVideo: true,
  hasAlpha: false,
  sampleRate: 48000,
  sizeBytes: 1,
  inhaltAbdruck: '',
  thumb: null,
  proxy: null,
  cacheV: 0,
  hdr: null,
  folderId: null,
  strip: Array.from({ length: 14 }, (_, i) => testbild(nummer + i)),
  peaks: Array.from({ length: 3600 }, (_, i) => Math.abs(Math.sin(i / 7) * Math.cos(i / 31))),
});

/**
 * The first half of the tracks is video and the second audio, each counted from 0: track 5 is
 * audio with index 1.
 */
const spur = (nummer: number): Spur => ({
  id: `s${nummer}`,
  kind: nummer < SPUREN / 2 ? 'video' : 'audio',
  name: `Spur ${nummer}`,
  index: nummer % (SPUREN / 2),
  height: 64,
  muted: false,
  hidden: false,
  locked: false,
});

const medien = Array.from({ length: 20 }, (_, i) => medium(i));
const assets = Object.fromEntries(medien.map((eines) => [eines.id, eines]));
/**
 * Clips are dealt out to the tracks in turn and lie there without gaps. Clip 17 goes to track `s1`
 * at second 6 and shows seconds 17 to 20 of its medium. The latest end is 102, within the 120
 * seconds each medium has. `in` and `out` come after the spread so that they replace the values
 * from `medienClip`.
 */
const clips = Array.from({ length: CLIPS }, (_, i) => ({
  ...medienClip(assets, medien[i % medien.length]!, {
    trackId: `s${i % SPUREN}`,
    start: Math.floor(i / SPUREN) * CLIPLAENGE,
  }),
  in: i % 100,
  out: (i % 100) + CLIPLAENGE,
}));
editorStore
  .getState()
  .loadProject(
    { ...neuesProjekt(), assets, clips, tracks: Array.from({ length: SPUREN }, (_, i) => spur(i)) },
    null,
  );

createRoot(document.getElementById('root')!).render(
  <Profiler
    id="zeitachse"
    onRender={() => {
      // The first render counts too, so a measurement needs the difference between two readings or
      // a reset before it.
      messung.renders++;
    }}
  >
    <Zeitachse />
  </Profiler>,
);
window.messung = messung;
