/*
 * Turns raw measurements into report points: each exported function takes plain values and gives a
 * name, a German text, a verdict and in some cases a note. Nothing here measures or keeps state,
 * so the functions can be called in any order. A value that could not be measured comes in as null
 * or as an unchecked state, and becomes a hint or plain information rather than a success.
 */
import { prozentText } from '../../lib/anzeige/werte.ts';
import type { Beschleunigerstand } from '../../lib/export/beschleuniger.ts';
import type { Systembefund } from '../../lib/medien/typen.ts';
import type { Messpunkt } from './bericht.ts';

/** What a measured value means. Plain rules, so that each can be checked without the machine that has it. */

/** Milliseconds of one frame at 30 frames a second. */
const BILD_MS = 33;
/** Above this, dragging a clip feels slow. */
const SCHRITT_MS = 3;
/**
 * Milliseconds until the window is ready; a start of exactly 4000 is already a hint.
 */
const START_MS = 4000;
/**
 * Compared with the window's width: 1099 is narrow, 1100 is not. The note in `fensterPunkt` spells
 * the number out again, so both have to change together.
 */
const BREITE = 1100;
/** Largest difference, of 255, that nobody sees. */
const GLEICH = 2;

/**
 * Writes a German decimal comma: 1.25 with two places becomes "1,25".
 */
const komma = (zahl: number, stellen: number) => zahl.toFixed(stellen).replace('.', ',');
const msText = (ms: number) => `${komma(ms, 1)} ms`;

/**
 * Without a `befund` the operating system is the one point, named by `ersatz` or else "unbekannt".
 * The media engine counts as running when both FFmpeg and FFprobe start; one failing is enough for
 * 'schlecht' and the note.
 */
export function systemPunkte(befund: Systembefund | null, ersatz: string): Messpunkt[] {
  const wert = [befund?.plattform || ersatz || 'unbekannt', befund?.arch].filter(Boolean).join(' · ');
  const punkte: Messpunkt[] = [{ name: 'Betriebssystem', wert, art: 'info' }];
  if (!befund) return punkte;
  const { ffmpeg, ffprobe } = befund;
  const laeuft = ffmpeg.startet && ffprobe.startet;
  punkte.push({
    name: 'Medien-Engine',
    wert: `FFmpeg ${ffmpeg.startet ? 'läuft' : 'startet NICHT'} · FFprobe ${ffprobe.startet ? 'läuft' : 'startet NICHT'}`,
    art: laeuft ? 'gut' : 'schlecht',
    ...(!laeuft && { notiz: 'Ohne die Medien-Engine geht kein Import und kein Export.' }),
  });
  return punkte;
}

/**
 * The limits are tried from the top down, so their order matters: 2 is high resolution, 1.25 is
 * enlarged, and 1 is unscaled. The small margin above 1 lets a ratio like 1.005 still count as
 * unscaled.
 */
export function skalierungPunkt(verhaeltnis: number): Messpunkt {
  return {
    name: 'Skalierung',
    wert: `${prozentText(verhaeltnis)} (Verhältnis ${komma(verhaeltnis, 2)})`,
    art: 'info',
    notiz:
      verhaeltnis >= 1.9
        ? 'Hochauflösender Bildschirm (Retina oder 200 %).'
        : verhaeltnis > 1.01
          ? 'Vergrößerte Darstellung - genau der Fall, der unter Windows oft Ärger macht.'
          : 'Unskaliert.',
  };
}

export function fensterPunkt(fenster: [number, number], schirm: [number, number]): Messpunkt {
  const eng = fenster[0] < BREITE;
  return {
    name: 'Fenster',
    wert: `${fenster.join('×')} Punkte · Bildschirm ${schirm.join('×')}`,
    art: eng ? 'hinweis' : 'gut',
    ...(eng && {
      notiz: 'Unter 1100 Punkten Breite wird die Oberfläche eng - die Spalten lassen sich zuklappen.',
    }),
  };
}

/**
 * `anAus` is asked first, so `da` matters only while the preview is off. It then tells WebGL that
 * works but is slower from having no usable WebGL. Both cases are hints, not faults, as the
 * processor takes over.
 */
export function vorschauPunkt({ da, anAus }: { da: boolean; anAus: 'an' | 'aus' }): Messpunkt {
  const name = 'Vorschau auf der Grafikkarte';
  if (anAus === 'an')
    return {
      name,
      wert: 'an',
      art: 'gut',
      notiz:
        'Velmo hat beim ersten Bild nachgerechnet, dass dabei dasselbe herauskommt wie auf dem Prozessor, und gemessen, dass es schneller ist.',
    };
  if (da)
    return {
      name,
      wert: 'aus - hier langsamer als der Prozessor',
      art: 'hinweis',
      notiz:
        'WebGL läuft, aber in Software (keine echte Grafikkarte, Fernsitzung oder virtuelle Maschine). Der Umweg kostet dort mehr, als er bringt - deshalb rechnet der Prozessor. Das Bild ist dasselbe.',
    };
  return {
    name,
    wert: 'aus - kein brauchbares WebGL',
    art: 'hinweis',
    notiz: 'Kein Fehler, nur langsamer: ohne WebGL rechnet der Prozessor, und das Ergebnis ist dasselbe.',
  };
}

/**
 * A frame at 30 a second lasts 1000 / 30, about 33.3 ms. A time of 32.9 passes, while 33 becomes a
 * hint with the note.
 */
export function prozessorPunkt(ms: number, mass: string): Messpunkt {
  const schnell = ms < BILD_MS;
  return {
    name: 'Farbkorrektur (Prozessor)',
    wert: `${msText(ms)} je Bild bei ${mass}`,
    art: schnell ? 'gut' : 'hinweis',
    ...(!schnell && { notiz: 'Für 30 Bilder je Sekunde stehen 33 ms zur Verfügung.' }),
  };
}

/** The card's mean time for a picture, and how far its colours are off; null where it failed. */
export function kartenPunkte(karte: { ms: number; abweichung: number } | null, cpuMs: number): Messpunkt[] {
  const name = 'Farbkorrektur (Grafikkarte)';
  const pruefung = 'Grafikkarte rechnet richtig';
  if (!karte)
    return [
      { name, wert: 'nicht gemessen', art: 'hinweis' },
      { name: pruefung, wert: 'nicht prüfbar', art: 'hinweis' },
    ];
  const { ms, abweichung } = karte;
  // Only a card that beats the processor gets a factor: 4 ms against 20 gives "5,0× schneller".
  // Asking for `ms > 0` keeps the division from giving infinity. With a `cpuMs` of 0 the factor is
  // left out and the speed point becomes a hint.
  const mal = ms > 0 && ms < cpuMs ? ` · ${komma(cpuMs / ms, 1)}× schneller` : '';
  // The limit itself still passes: 2 is right, 3 is 'schlecht'. Speed and correctness are judged
  // apart, so a fast card can still fail here.
  const richtig = abweichung <= GLEICH;
  return [
    { name, wert: `${msText(ms)} je Bild${mal}`, art: ms < cpuMs ? 'gut' : 'hinweis' },
    {
      name: pruefung,
      wert: `größte Abweichung ${abweichung} von 255`,
      art: richtig ? 'gut' : 'schlecht',
      ...(!richtig && {
        notiz:
          'Die Grafikkarte weicht zu stark ab. Bitte melden - Velmo sollte dann auf dem Prozessor rechnen.',
      }),
    },
  ];
}

export function schrittPunkt(messung: { ms: number; clips: number } | null): Messpunkt {
  const name = 'Bearbeitungsschritt';
  if (!messung)
    return {
      name,
      wert: 'kein Clip im Projekt - bitte mit geöffnetem Projekt wiederholen',
      art: 'hinweis',
    };
  // Exactly 3 ms is already too slow. Unlike the other timings here, which drop to a hint, a slow
  // editing step is 'schlecht'.
  const schnell = messung.ms < SCHRITT_MS;
  return {
    name,
    wert: `${msText(messung.ms)} bei ${messung.clips} Clips`,
    art: schnell ? 'gut' : 'schlecht',
    ...(!schnell && { notiz: 'Über 3 ms je Schritt wird das Ziehen zäh.' }),
  };
}

/**
 * An unchecked state ends at once, with its error as the note. Otherwise a summary of the usable
 * encoders comes first, then one point with its reason for each encoder that is in the build but
 * not usable. Those not in the build get no line of their own.
 */
export function encoderPunkte(stand: Beschleunigerstand): Messpunkt[] {
  const name = 'Hardware-Encoder';
  if (!stand.geprueft) return [{ name, wert: 'nicht geprüft', art: 'hinweis', notiz: stand.fehler }];
  const { nutzbar, liste } = stand;
  return [
    nutzbar.length
      ? {
          name,
          wert: nutzbar.map(({ titel }) => titel).join(', '),
          art: 'gut',
          notiz:
            'Im Exportfenster unter „Rechnet auf" wählbar. Der Prozessor bleibt die Vorgabe, weil er bei gleicher Dateigröße die bessere Qualität liefert.',
        }
      : {
          name,
          wert: 'keiner nutzbar',
          art: 'hinweis',
          notiz: 'Der Export rechnet auf dem Prozessor. Das ist langsamer, aber kein Fehler.',
        },
    ...liste
      .filter((einer) => einer.imBuild && !einer.nutzbar)
      .map(
        ({ titel, grund }): Messpunkt => ({
          name: `· ${titel}`,
          wert: 'nicht nutzbar',
          art: 'info',
          notiz: grund,
        }),
      ),
  ];
}

/**
 * Judges milliseconds but writes seconds: 2300 is 'gut' and reads "2,3 s".
 */
export const startPunkt = (ms: number): Messpunkt => ({
  name: 'Oberfläche bereit nach',
  wert: `${komma(ms / 1000, 1)} s`,
  art: ms < START_MS ? 'gut' : 'hinweis',
});
