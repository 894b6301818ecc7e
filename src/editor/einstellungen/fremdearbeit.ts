/*
 * Gathers the credits for everything the program builds on into one list of equal entries. Shipped
 * packages come from `PAKETE` and get their versions from the build, fetched models come from
 * `FREMDE_MODELLE`, and the programs that the user installs are written out in `fremdeArbeit`.
 * Each source leaves out the fields it can't know or that are the same for all its entries, and
 * these are added when the list is put together.
 */
import { FREMDE_MODELLE } from './fremdemodelle.ts';

/** The installed version of every package that is shipped; the build puts it in. */
declare const FASSUNGEN: Record<string, string>;

/** A program, library, model or font of others that Velmo stands on. */
export interface FremdeArbeit {
  name: string;
  /**
   * A version where one is known. It may also be empty, name the source of a model, or be a phrase
   * such as "die, die du installiert hast", so it is text to show and not a number to compare.
   */
  fassung: string;
  /**
   * For packages the test compares this with the licence in the lock file, so the spelling has to
   * match, as in "Apache-2.0". For models the words "nicht gewerblich" mark a ban on commercial
   * use, and the test looks for them.
   */
  lizenz: string;
  /** Shipped with the program, fetched at its first use, or installed by the user. */
  weitergabe: 'mitgeliefert' | 'nachgeladen' | 'vom-nutzer';
  /** What it does for the program. */
  wofuer: string;
  quelle: string;
  /**
   * Set where the licence or the origin needs a further sentence, such as a library that a package
   * brings along.
   */
  hinweis?: string;
}

/**
 * The two missing fields are filled in by `mitgeliefert`: the version from the build, and the same
 * origin for every package.
 */
type Paket = Omit<FremdeArbeit, 'fassung' | 'weitergabe'>;

/** The shipped packages by their names in the package description. */
export const PAKETE: Record<string, Paket> = {
  react: {
    name: 'React',
    lizenz: 'MIT',
    wofuer: 'Zeichnet die Oberfläche und hält sie auf dem neuesten Stand.',
    quelle: 'react.dev',
  },
  'react-dom': {
    name: 'React DOM',
    lizenz: 'MIT',
    wofuer: 'Bringt die Oberfläche ins Fenster.',
    quelle: 'react.dev',
  },
  '@base-ui/react': {
    name: 'Base UI',
    lizenz: 'MIT',
    wofuer: 'Verhalten von Menüs, Dialogen und Auswahllisten, auch mit der Tastatur.',
    quelle: 'base-ui.com',
  },
  zustand: {
    name: 'Zustand',
    lizenz: 'MIT',
    wofuer: 'Hält den Stand des offenen Projekts.',
    quelle: 'github.com/pmndrs/zustand',
  },
  immer: {
    name: 'Immer',
    lizenz: 'MIT',
    wofuer: 'Macht jeden Schritt am Projekt rückgängig, ohne es jedes Mal zu kopieren.',
    quelle: 'github.com/immerjs/immer',
  },
  'lucide-react': {
    name: 'Lucide',
    lizenz: 'ISC',
    wofuer: 'Die Zeichen auf den Knöpfen.',
    quelle: 'lucide.dev',
  },
  '@fontsource-variable/inter': {
    name: 'Inter',
    lizenz: 'OFL-1.1',
    wofuer: 'Die Schrift der Oberfläche.',
    quelle: 'rsms.me/inter · fontsource.org/fonts/inter',
  },
  chardet: {
    name: 'chardet',
    lizenz: 'MIT',
    wofuer: 'Erkennt, in welcher Schreibweise ältere Untertiteldateien gespeichert sind.',
    quelle: 'github.com/runk/node-chardet',
  },
  ws: {
    name: 'ws',
    lizenz: 'MIT',
    wofuer: 'Verbindet das Fenster mit dem Teil des Programms, der deine Dateien liest und schreibt.',
    quelle: 'github.com/websockets/ws',
  },
  '@napi-rs/keyring': {
    name: 'Keyring',
    lizenz: 'MIT',
    wofuer: 'Spricht mit dem Schlüsselbund des Systems, damit dein API-Zugang verschlüsselt liegt.',
    quelle: 'github.com/Brooooooklyn/keyring-node',
  },
  x11: {
    name: 'node-x11',
    lizenz: 'MIT',
    wofuer: 'Nimmt dem Fenster unter Linux den Rahmen des Systems.',
    quelle: 'github.com/sidorares/node-x11',
  },
  'image-size': {
    name: 'image-size',
    lizenz: 'MIT',
    wofuer: 'Liest die Maße von Bildern.',
    quelle: 'github.com/image-size/image-size',
  },
  '@huggingface/transformers': {
    name: 'Transformers.js',
    lizenz: 'Apache-2.0',
    wofuer: 'Lässt Sprach- und Bildmodelle auf deinem eigenen Rechner laufen.',
    hinweis: 'Bringt sharp (Apache-2.0) mit, und darin libvips (LGPL-3.0-or-later).',
    quelle: 'github.com/huggingface/transformers.js',
  },
  'onnxruntime-web': {
    name: 'ONNX Runtime',
    lizenz: 'MIT',
    wofuer: 'Rechnet diese Modelle, auf der Grafikkarte oder auf dem Prozessor.',
    quelle: 'onnxruntime.ai',
  },
  yaml: {
    name: 'yaml',
    lizenz: 'ISC',
    wofuer: 'Liest, was neben einem Update-Paket über dessen Größe und Prüfsumme steht.',
    quelle: 'eemeli.org/yaml',
  },
};

const mitgeliefert = Object.entries(PAKETE).map(
  ([paket, eintrag]): FremdeArbeit => ({
    ...eintrag,
    fassung: FASSUNGEN[paket] ?? '',
    weitergabe: 'mitgeliefert',
  }),
);

/**
 * Everything that Velmo stands on. `ffmpeg` is the first line that the installed one says about itself, `browser` how
 * the one names itself that shows this window.
 */
export function fremdeArbeit(ffmpeg: string, browser: string): FremdeArbeit[] {
  return [
    {
      name: 'FFmpeg und ffprobe',
      fassung: ffmpeg.replace(/^ffmpeg version (\S+).*/, '$1') || 'die, die du installiert hast',
      lizenz: 'LGPL oder GPL',
      weitergabe: 'vom-nutzer',
      wofuer:
        'Rechnet jeden Export, jede Vorschau und jede Analyse. Ohne FFmpeg läuft in Velmo kein einziges Bild.',
      hinweis:
        'Velmo liefert FFmpeg nicht mit: Es startet das Programm, das auf deinem Rechner installiert ist. Welche der beiden Lizenzen gilt, sagt „ffmpeg\u00a0-L".',
      quelle: 'ffmpeg.org',
    },
    {
      name: 'Chromium, Chrome oder Edge',
      fassung: browser.match(/Chrom(?:e|ium)\/([\d.]+)/)?.[1] ?? '',
      lizenz: 'je nach Browser',
      weitergabe: 'vom-nutzer',
      wofuer: 'Zeigt die Fenster und spielt deine Videos ab.',
      hinweis: 'Velmo benutzt deinen eigenen Browser, mit einem Profil nur für sich.',
      quelle: 'chromium.org',
    },
    ...mitgeliefert,
    ...FREMDE_MODELLE.map((modell): FremdeArbeit => ({ ...modell, weitergabe: 'nachgeladen' })),
    {
      name: 'yt-dlp',
      fassung: 'die, die du installiert hast',
      lizenz: 'Unlicense',
      weitergabe: 'vom-nutzer',
      wofuer: 'Holt Videos über einen Link in die Bibliothek.',
      hinweis:
        'Velmo liefert yt-dlp NICHT mit. Es wird nur benutzt, wenn du es selbst installiert und ausgewählt hast. Was du damit herunterlädst, liegt in deiner Verantwortung.',
      quelle: 'github.com/yt-dlp/yt-dlp',
    },
  ];
}
