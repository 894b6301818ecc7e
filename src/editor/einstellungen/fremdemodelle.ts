/*
 * Describes the models that are loaded later, in nearly the same shape as the other credits, so
 * that `fremdeArbeit` can put them into its list by adding only `weitergabe`. Each entry also
 * names the model ids it covers, which ties the texts to the known model files. `FremdeArbeit` is
 * imported as a type only; that import vanishes when the program runs, so the two modules, which
 * refer to each other, don't form a circle while loading.
 */
import type { Modellkennung } from '../../lib/modellbestand/dateien.ts';
import type { FremdeArbeit } from './fremdearbeit.ts';

/** The models that are fetched, each with its licence as its makers state it. */
export const FREMDE_MODELLE: readonly (Omit<FremdeArbeit, 'weitergabe'> & {
  /**
   * The ids an entry speaks for; one entry may cover several, as the first does with whisper-base
   * and whisper-small. Over all entries, the test expects each key of `DATEIEN` exactly once, so a
   * new model needs an entry here or an id added to one. Models whose `lizenz` contains "nicht
   * gewerblich" must be the ones in `NICHT_GEWERBLICH`, in the same order.
   */
  modelle: readonly Modellkennung[];
})[] = [
  {
    modelle: ['onnx-community/whisper-base', 'onnx-community/whisper-small'],
    name: 'Whisper (base / small)',
    fassung: 'onnx-community',
    lizenz: 'MIT',
    wofuer: 'Hört, was gesprochen wird — für Untertitel und Füllwörter.',
    hinweis:
      'Wird beim ersten Benutzen geladen (142–466 MB) und danach auf diesem Rechner behalten. Ab dann geht es auch ohne Internet.',
    quelle: 'github.com/openai/whisper · huggingface.co/onnx-community',
  },
  {
    modelle: ['onnx-community/whisper-base_timestamped'],
    name: 'Whisper base (timestamped)',
    fassung: 'onnx-community',
    lizenz: 'MIT',
    wofuer: 'Liefert Zeiten je WORT. Nur dieses Modell kann das — die anderen liefern nur Satzzeiten.',
    quelle: 'github.com/openai/whisper · huggingface.co/onnx-community/whisper-base_timestamped',
  },
  {
    modelle: ['Xenova/clip-vit-base-patch32'],
    name: 'CLIP (ViT-B/32)',
    fassung: 'Xenova/clip-vit-base-patch32',
    lizenz: 'MIT',
    wofuer:
      'Sieht sich die B-Rolls an und sagt, was darauf zu erkennen ist — damit eine Szene nur dort ins Bild kommt, wo der Satz von ihr spricht. Rund 150 MB, wird beim ersten Einsatz geladen.',
    quelle: 'github.com/openai/CLIP · huggingface.co/Xenova/clip-vit-base-patch32',
  },
  {
    modelle: ['Xenova/modnet'],
    name: 'MODNet',
    fassung: 'Xenova/modnet',
    lizenz: 'Apache-2.0',
    wofuer: 'Stellt Personen frei, ohne Greenscreen.',
    quelle: 'github.com/ZHKKKe/MODNet · huggingface.co/Xenova/modnet',
  },
  {
    modelle: ['briaai/RMBG-1.4'],
    name: 'RMBG 1.4',
    fassung: 'briaai/RMBG-1.4',
    lizenz: 'BRIA RMBG-1.4, nicht gewerblich',
    wofuer: 'Stellt Gegenstände frei, ohne Greenscreen.',
    hinweis:
      'Der Hersteller gibt dieses Modell nur für nicht gewerbliche Zwecke frei. Für Videos, mit denen du Geld verdienst, brauchst du eine Lizenz von ihm. Velmo fragt, bevor es das Modell holt.',
    quelle: 'huggingface.co/briaai/RMBG-1.4',
  },
  {
    modelle: ['Xenova/multilingual-e5-small'],
    name: 'Multilingual E5 (small)',
    fassung: 'Xenova/multilingual-e5-small',
    lizenz: 'MIT',
    wofuer: 'Erkennt Sätze, die dasselbe sagen, damit nichts doppelt vorkommt.',
    quelle: 'huggingface.co/intfloat/multilingual-e5-small · huggingface.co/Xenova/multilingual-e5-small',
  },
  {
    modelle: ['onnx-community/Qwen2.5-1.5B-Instruct'],
    name: 'Qwen2.5 (1.5B Instruct)',
    fassung: 'onnx-community/Qwen2.5-1.5B-Instruct',
    lizenz: 'Apache-2.0',
    wofuer: 'Beurteilt, ob ein Ausschnitt für sich verständlich ist.',
    quelle: 'huggingface.co/Qwen/Qwen2.5-1.5B-Instruct · huggingface.co/onnx-community/Qwen2.5-1.5B-Instruct',
  },
];
