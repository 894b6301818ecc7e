import type { Modellkennung } from './dateien.ts';

/** What a model is to the user. */
export interface Katalogeintrag {
  kennung: Modellkennung;
  name: string;
  /** What it is good for. */
  wofuer: string;
  /** What its absence means. */
  ohne: string;
  /** Megabytes to download. */
  mb: number;
}

/** The models that the analyses need. */
export const modellKatalog: readonly Katalogeintrag[] = [
  {
    kennung: 'onnx-community/whisper-base',
    name: 'Spracherkennung (Whisper base)',
    wofuer: 'Transkript und Untertitel',
    ohne: 'Keine Untertitel und keine Auswahl nach gesprochenem Inhalt.',
    mb: 150,
  },
  {
    kennung: 'Xenova/multilingual-e5-small',
    name: 'Satzmodell (e5-small)',
    wofuer: 'ähnliche Aussagen erkennen, Doppelungen vermeiden',
    ohne: 'Shorts können inhaltlich doppelt werden.',
    mb: 120,
  },
  {
    kennung: 'Xenova/clip-vit-base-patch32',
    name: 'Bildmodell (CLIP)',
    wofuer: 'erkennen, was im Bild zu sehen ist',
    ohne: 'Stumme Aufnahmen werden nur nach Bewegung beurteilt.',
    mb: 150,
  },
  {
    kennung: 'Xenova/modnet',
    name: 'Freistellen (MODNet)',
    wofuer: 'Vordergrund finden — Ausschnitt am Motiv ausrichten',
    ohne: 'Der Formatwechsel schneidet mittig statt am Motiv.',
    mb: 25,
  },
  {
    kennung: 'onnx-community/Qwen2.5-1.5B-Instruct',
    name: 'Sprachmodell (Qwen 1.5B)',
    wofuer: 'beurteilen, ob ein Ausschnitt für sich verständlich ist',
    ohne: 'Die Auswahl entscheidet allein nach Regeln, ohne Sprachurteil.',
    mb: 1000,
  },
];
