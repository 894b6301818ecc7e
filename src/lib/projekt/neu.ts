import { PROJEKT_FARBE_STANDARD } from './standard.ts';
import type { Projekt, Projekteinstellungen, Spur } from './typen.ts';

/** Formats offered for a new project, by the name the user sees. */
export const PROJEKT_VORGABEN = {
  'YouTube 1080p 30': { width: 1920, height: 1080, fps: 30, sampleRate: 48000 },
  'YouTube 1080p 60': { width: 1920, height: 1080, fps: 60, sampleRate: 48000 },
  'YouTube 4K 30': { width: 3840, height: 2160, fps: 30, sampleRate: 48000 },
  'Reels / TikTok 1080x1920': { width: 1080, height: 1920, fps: 30, sampleRate: 48000 },
  'Quadrat 1080x1080': { width: 1080, height: 1080, fps: 30, sampleRate: 48000 },
  'Instagram 4:5 1080x1350': { width: 1080, height: 1350, fps: 30, sampleRate: 48000 },
  'HD 1280x720 30': { width: 1280, height: 720, fps: 30, sampleRate: 48000 },
} as const satisfies Record<string, Projekteinstellungen>;

export type Vorgabename = keyof typeof PROJEKT_VORGABEN;

/** The format that a new project has when nobody chose one. */
export const STANDARD_VORGABE: Vorgabename = 'YouTube 1080p 30';

/** Settings of a preset with the standard colours; the standard preset for an unknown name. */
export function vorgabeEinstellungen(name: string = STANDARD_VORGABE): Projekteinstellungen {
  const bekannt = Object.hasOwn(PROJEKT_VORGABEN, name) ? (name as Vorgabename) : STANDARD_VORGABE;
  return { ...PROJEKT_VORGABEN[bekannt], farbe: { ...PROJEKT_FARBE_STANDARD } };
}

/** The four tracks of a new project. */
export function standardSpuren(): Spur[] {
  const offen = { muted: false, hidden: false, locked: false };
  return [
    { id: 'v1', kind: 'video', name: 'Video 1', index: 0, height: 78, ...offen },
    { id: 'v2', kind: 'video', name: 'Video 2', index: 1, height: 64, ...offen },
    { id: 'a1', kind: 'audio', name: 'Audio 1', index: 0, height: 56, ...offen },
    { id: 'a2', kind: 'audio', name: 'Musik', index: 1, height: 56, ...offen },
  ];
}

/** The name of a project that nobody has named. */
export const UNBENANNT = 'Unbenanntes Projekt';

/** An empty project in the standard format. */
export function neuesProjekt(name = UNBENANNT): Projekt {
  return {
    version: 1,
    name,
    filePath: null,
    settings: vorgabeEinstellungen(),
    assets: {},
    folders: [],
    tracks: standardSpuren(),
    clips: [],
    transitions: [],
    markers: [],
  };
}
