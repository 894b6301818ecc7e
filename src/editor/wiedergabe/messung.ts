/**
 * Counts what monitor and media really do between a start and an end, for tools outside the program. Without a running
 * measurement every call does nothing.
 */

const ZAEHLER = { leinwand: 0, uhrSchreiben: 0, graphVoll: 0, graphKopf: 0, spruenge: 0 };
const EREIGNISSE = ['pause', 'waiting', 'stalled', 'seeking', 'error', 'ended'];

/** What a measurement has found. */
export type Messbericht = typeof ZAEHLER & {
  dauerMs: number;
  /** Frames that the video elements showed, and that they left out. */
  videoBilder: number;
  ausgelassen: number;
  videoFps: number;
  leinwandFps: number;
  /** How often each event of the media came. */
  ereignisse: Record<string, number>;
  langeAufgaben: number;
  langsteAufgabeMs: number;
  /** Longest time between two frames of the videos. */
  groessteLueckeMs: number;
  /** Most seconds by which a playing element was off. */
  groessterVersatz: number;
};

const neueMessung = () => ({
  start: performance.now(),
  zaehler: { ...ZAEHLER },
  videoBilder: 0,
  ausgelassen: 0,
  ereignisse: {} as Record<string, number>,
  langeAufgaben: 0,
  langsteAufgabeMs: 0,
  letztesBildMs: 0,
  groessteLueckeMs: 0,
  groessterVersatz: 0,
  elemente: new WeakSet<HTMLVideoElement>(),
  ende: new AbortController(),
});

let messung: ReturnType<typeof neueMessung> | null = null;

/** Starts a measurement; one that still runs is dropped. */
export function messStart(): void {
  messEnde();
  const neue = neueMessung();
  messung = neue;
  const waechter = new PerformanceObserver((liste) => {
    for (const { duration } of liste.getEntries()) {
      neue.langeAufgaben++;
      neue.langsteAufgabeMs = Math.max(neue.langsteAufgabeMs, duration);
    }
  });
  waechter.observe({ type: 'longtask' });
  neue.ende.signal.addEventListener('abort', () => waechter.disconnect());
}

/** Ends the measurement and tells what it has found. */
export function messEnde(): Messbericht {
  const stand = messung ?? neueMessung();
  const dauer = messung ? performance.now() - stand.start : 0;
  messung = null;
  stand.ende.abort();
  const jeSekunde = (anzahl: number) => (dauer ? Math.round((10_000 * anzahl) / dauer) / 10 : 0);
  return {
    ...stand.zaehler,
    dauerMs: Math.round(dauer),
    videoBilder: stand.videoBilder,
    ausgelassen: stand.ausgelassen,
    videoFps: jeSekunde(stand.videoBilder),
    leinwandFps: jeSekunde(stand.zaehler.leinwand),
    ereignisse: stand.ereignisse,
    langeAufgaben: stand.langeAufgaben,
    langsteAufgabeMs: Math.round(stand.langsteAufgabeMs),
    groessteLueckeMs: Math.round(stand.groessteLueckeMs),
    groessterVersatz: Math.round(1000 * stand.groessterVersatz) / 1000,
  };
}

export const messungLaeuft = (): boolean => messung !== null;

/** Watches a video element until the measurement ends. */
export function messVideo(video: HTMLVideoElement): void {
  const stand = messung;
  if (!stand || stand.elemente.has(video)) return;
  stand.elemente.add(video);
  for (const name of EREIGNISSE)
    video.addEventListener(
      name,
      () => {
        stand.ereignisse[name] = (stand.ereignisse[name] ?? 0) + 1;
      },
      { signal: stand.ende.signal },
    );

  // Each element counts its own frames, also those that it never showed.
  let zuletzt: number | null = null;
  const gezeigt: VideoFrameRequestCallback = (jetzt, { presentedFrames }) => {
    if (messung !== stand) return;
    stand.videoBilder++;
    stand.ausgelassen += zuletzt === null ? 0 : Math.max(0, presentedFrames - zuletzt - 1);
    zuletzt = presentedFrames;
    if (stand.letztesBildMs)
      stand.groessteLueckeMs = Math.max(stand.groessteLueckeMs, jetzt - stand.letztesBildMs);
    stand.letztesBildMs = jetzt;
    video.requestVideoFrameCallback(gezeigt);
  };
  video.requestVideoFrameCallback(gezeigt);
}

/** Notes where a playing element is and where it should be, in seconds of its file. */
export function messVersatz(zeit: number, ziel: number): void {
  if (messung) messung.groessterVersatz = Math.max(messung.groessterVersatz, Math.abs(zeit - ziel));
}

const zaehlen = (was: keyof typeof ZAEHLER) => () => {
  if (messung) messung.zaehler[was]++;
};
/** A frame of the monitor was drawn. */
export const zaehlLeinwand = zaehlen('leinwand');
/** The clock has written the playhead. */
export const zaehlUhr = zaehlen('uhrSchreiben');
/** The curves were drawn anew, or only the playhead over them. */
export const zaehlGraphVoll = zaehlen('graphVoll');
export const zaehlGraphKopf = zaehlen('graphKopf');
/** A playing element had to jump back into step. */
export const zaehlSprung = zaehlen('spruenge');
