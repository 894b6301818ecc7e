/*
 * Describes each model for the user and joins these texts with the model's id into one list.
 * fehlendeModelle filters that list by what lies whole in the model folder, so what it returns can
 * be shown without another lookup. The files themselves are named in DATEIEN, whose keys are the
 * ids used here.
 */
import { feldnamen } from '../datensatz.ts';
import type { Modellkennung } from './dateien.ts';

/** What a model is to the user. */
interface Modellbeschreibung {
  /**
   * Only for display. The `name` of a Modellfund is a folder instead, and is compared with
   * `kennung`.
   */
  name: string;
  /** What it is good for. */
  wofuer: string;
  /** What its absence means. */
  ohne: string;
  /** Megabytes to download. */
  mb: number;
}

export interface Katalogeintrag extends Modellbeschreibung {
  /**
   * Folders are matched by the part after the last "/", so two ids that differ only in their maker
   * would count as the same model.
   */
  kennung: Modellkennung;
}

/**
 * The record type demands one entry for each key of DATEIEN and allows no other, so a model added
 * or removed there doesn't compile until this table follows. The sizes are entered by hand and
 * have to be adjusted when a model's files change.
 */
const BESCHREIBUNGEN: Readonly<Record<Modellkennung, Modellbeschreibung>> = {
  'onnx-community/whisper-base': {
    name: 'Spracherkennung (Whisper base)',
    wofuer: 'Transkript und Untertitel',
    ohne: 'Keine Untertitel und keine Auswahl nach gesprochenem Inhalt.',
    mb: 150,
  },
  'onnx-community/whisper-base_timestamped': {
    name: 'Wortzeiten (Whisper base)',
    wofuer: 'jedes gesprochene Wort mit seiner Zeit',
    ohne: 'Füllwörter und einzelne Wörter werden nicht gefunden.',
    mb: 150,
  },
  'onnx-community/whisper-small': {
    name: 'Genaue Spracherkennung (Whisper small)',
    wofuer: 'Untertitel mit weniger Fehlern',
    ohne: 'Untertitel gibt es nur mit der Genauigkeit „Schnell".',
    mb: 250,
  },
  'Xenova/multilingual-e5-small': {
    name: 'Satzmodell (e5-small)',
    wofuer: 'ähnliche Aussagen erkennen, Doppelungen vermeiden',
    ohne: 'Shorts können inhaltlich doppelt werden.',
    mb: 120,
  },
  'Xenova/clip-vit-base-patch32': {
    name: 'Bildmodell (CLIP)',
    wofuer: 'erkennen, was im Bild zu sehen ist',
    ohne: 'Stumme Aufnahmen werden nur nach Bewegung beurteilt.',
    mb: 150,
  },
  'Xenova/modnet': {
    name: 'Freistellen (MODNet)',
    wofuer: 'Vordergrund finden — Ausschnitt am Motiv ausrichten',
    ohne: 'Der Formatwechsel schneidet mittig statt am Motiv.',
    mb: 25,
  },
  'briaai/RMBG-1.4': {
    name: 'Dinge freistellen (RMBG)',
    wofuer: 'Motive ohne Personen freistellen, nur nicht gewerblich',
    ohne: 'Freistellen geht nur bei Personen und vor einfarbigem Grund.',
    mb: 45,
  },
  'onnx-community/Qwen2.5-1.5B-Instruct': {
    name: 'Sprachmodell (Qwen 1.5B)',
    wofuer: 'beurteilen, ob ein Ausschnitt für sich verständlich ist',
    ohne: 'Die Auswahl entscheidet allein nach Regeln, ohne Sprachurteil.',
    mb: 1000,
  },
};

/** The models that the program uses, in the order in which they are listed. */
export const modellKatalog: readonly Katalogeintrag[] = feldnamen(BESCHREIBUNGEN).map((kennung) => ({
  kennung,
  ...BESCHREIBUNGEN[kennung],
}));
