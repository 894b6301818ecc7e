import type { Spielbereich } from '../tempo/zeiten.ts';

/** An After Effects that lies on this computer. */
export interface AeInstallation {
  /** Name of its folder, which carries the year. */
  name: string;
  app: string;
  /** Its renderer without a window; null where it is missing. */
  aerender: string | null;
}

/** Where a clip that was handed over came from, so that its result finds its way back. */
export interface AeBegleitdaten {
  clipId: string;
  spurId: string;
  start: number;
  dauer: number;
  fps: number;
  breite: number;
  hoehe: number;
  startFrame: number;
  /** What of its file the clip played, and how fast. */
  gespielt: Spielbereich;
  mitAlpha: boolean;
  erstellt: string;
}

/** What the script makes After Effects build. */
export interface AeKomposition
  extends Pick<AeBegleitdaten, 'breite' | 'hoehe' | 'fps' | 'dauer' | 'startFrame'> {
  /** The film of the clip; empty before there is one. */
  quelle: string;
  kompName: string;
  /** What After Effects says at the end; it has a sentence of its own when empty. */
  hinweis: string;
}

/** What the host needs to prepare a hand-over. */
export interface AeVorbereitung extends AeKomposition {
  /** Names the folder and the project file of the hand-over. */
  name: string;
  begleit: AeBegleitdaten;
}

/** Files of a prepared hand-over. */
export interface AeOrdner {
  ordner: string;
  skript: string;
  begleit: string;
  projekt: string;
}

/** What a hand-over knows of its clip as it was then; older ones know less. */
export type AeDamals = Pick<AeBegleitdaten, 'mitAlpha'> & Partial<Pick<AeBegleitdaten, 'dauer' | 'gespielt'>>;

/** A hand-over of an earlier day. */
export interface AeFruehere extends Pick<AeOrdner, 'ordner' | 'skript'> {
  damals: AeDamals;
}

/** A composition that After Effects renders without a window. */
export interface AeRenderAuftrag {
  projekt: string;
  komp: string;
  ziel: string;
  /** Names of templates of After Effects, for rendering and for the file. */
  rsVorlage?: string;
  omVorlage?: string;
  /** First and last frame. */
  von?: number;
  bis?: number;
}

/** A file in the folder of a hand-over that may be its result. */
export interface AeErgebnis {
  name: string;
  pfad: string;
  groesse: number;
  /** Milliseconds since 1970. */
  zeit: number;
}
