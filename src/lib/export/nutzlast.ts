import type { Projekt, Projekteinstellungen, Rechteck } from '../projekt/typen.ts';

/** What the host makes of a timeline: the frame, the encoder and where the film goes. */
export interface Exportausgabe extends Pick<Projekteinstellungen, 'width' | 'height' | 'fps'> {
  path: string;
  /** `audio`: the sound alone. `aeUebergabe`: one clip for After Effects. */
  codec: 'h264' | 'h265' | 'prores' | 'audio' | 'aeUebergabe';
  preset?: 'veryfast' | 'fast' | 'medium' | 'slow';
  mode?: 'crf' | 'vbr' | 'cbr';
  crf?: number;
  /** Of the picture and of the sound, in kbit/s. */
  bitrate?: number;
  audioBitrate?: number;
  /** Id of the one track that is heard: as in the film, so as quiet beside what others say, and for as long. */
  nurSpur?: string;
  /** Name of a hardware encoder; empty for the processor. */
  beschleunigung?: string;
  /** Keep the transparency, for After Effects. */
  alpha?: boolean;
}

/** What the page has drawn for a clip, as PNG in the request's folder. */
export interface Zeichnung {
  /** Name of a still picture, or of a folder with the frames `00000.png`, `00001.png` … */
  datei: string;
  /** Frames a second; missing for a still picture. */
  fps?: number;
}

/** Everything of one clip that FFmpeg doesn't draw by itself. */
export interface Clipbeilage {
  /**
   * Of a title or sticker the finished picture in the output's frame, with its place, looks and masks, but without its
   * opacity and blending; `kasten` says which pixels of the frame it covers. Of a media clip its source with the
   * effects of the graphics card, in place of the file. Frames count in clip time.
   */
  bild?: Zeichnung & { kasten?: Rechteck };
  /** What the masks of a media clip leave of the picture of its file, white on black. Frames count in clip time. */
  deckung?: Zeichnung;
}

/**
 * A whole export as the page hands it over: the timeline as it is, and beside it what was drawn for its clips. The host
 * needs nothing more of the window.
 */
export interface ExportNutzlast
  extends Pick<Projekt, 'settings' | 'assets' | 'tracks' | 'clips' | 'transitions'> {
  output: Exportausgabe;
  /** The host's folder in which everything drawn for this request lies; empty when nothing was. */
  ordner: string;
  /** By the id of the clip. */
  beilagen: Record<string, Clipbeilage>;
}

/** Milliseconds that each phase of an export has taken so far. */
export interface Phasenzeiten {
  vorbereiten: number;
  aufbauen: number;
  rechnen: number;
}

/** How far an export is. */
export interface ExportFortschritt {
  phase: keyof Phasenzeiten | 'fertig';
  /** What to tell the user; missing when the sentence before still holds. */
  text?: string;
  /** 100 only once the file is there. */
  percent: number;
  /** Seconds of the film that are done, and all of them. */
  seconds?: number;
  total?: number;
  zeiten: Phasenzeiten;
}

/** A finished export. */
export interface ExportErgebnis {
  path: string;
  zeiten: Phasenzeiten;
  /** What went otherwise than asked, in a German sentence. */
  hinweis?: string;
}
