/*
 * Answers a window's questions about the running program, such as version, platform and transition
 * types, and restarts it.
 */
import { platform } from 'node:os';
import { UEBERGAENGE } from '../../src/lib/uebergaenge/tabelle.ts';
import type { Antworten } from '../bruecke.ts';
import { anzeige, status, version } from '../fassung.ts';
import { FFMPEG } from '../medien/programme.ts';
import type { Programm } from '../programm.ts';

/** Facts about the program, and its restart. */
export function programmAnfragen({ neuStarten }: Programm): Partial<Antworten> {
  return {
    // All of this is the same for every window except rahmenlos, which is read from the one that
    // asks.
    info: (von) => ({
      version: version(),
      status: status(),
      anzeige: anzeige(),
      ffmpeg: FFMPEG,
      platform: platform(),
      rahmenlos: von.rahmenlos,
    }),

    winIsMaximized: (von) => von.istMaximiert(),

    transitions: () => UEBERGAENGE.map(({ type }) => type),

    appNeustart: () => neuStarten(),
  };
}
