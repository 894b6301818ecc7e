import { begrenzt } from '../../lib/begrenzt.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { editorStore } from '../store/store.ts';
import { zaehlUhr } from './messung.ts';
import type { Spieler } from './spieler.ts';
import { kopfBewegt, type Uhrstand, uhrMitMedien, uhrStarten, uhrWeiter } from './uhr.ts';

/** Closer to the end than this there is nothing left to play. */
const AM_ENDE = 0.01;

/** Moves the playhead of the open timeline while it plays. Nobody else writes `playing`. */
export class Abspieler implements Spieler {
  private uhr: Uhrstand | null = null;

  /** Plays from the playhead, or from the start when it stands at the end. */
  abspielen(): void {
    const { playhead, duration, setPlayhead, setPlaying } = editorStore.getState();
    const ende = duration();
    if (ende <= 0) return;
    if (playhead >= ende - AM_ENDE) setPlayhead(0);
    setPlaying(true);
  }

  /** Stops, with the playhead where the film has come to. */
  anhalten(): void {
    const { playing, setPlaying } = editorStore.getState();
    if (!playing) return;
    this.uhrAnhalten();
    setPlaying(false);
  }

  /** Leaves the playhead where the film has come to, or a little before, unless somebody else has moved it. */
  private uhrAnhalten(bei = Number.POSITIVE_INFINITY): void {
    const { playhead, setPlayhead } = editorStore.getState();
    if (this.uhr && !kopfBewegt(this.uhr, playhead)) {
      setPlayhead(begrenzt(bei, this.uhr.start.zeit, this.uhr.zeit));
      zaehlUhr();
    }
    this.uhr = null;
  }

  /**
   * The time of the timeline that a frame shows. While playing the clock goes on, and stops at the end. A film that
   * waits stands at `wartetBei`, where it first missed something.
   */
  zeit(jetzt: number, wartetBei: Sekunden<'film'> | null): number {
    if (wartetBei !== null) this.uhrAnhalten(wartetBei);
    const { playing, playhead, duration, setPlayhead, setPlaying } = editorStore.getState();
    if (!playing || wartetBei !== null) {
      this.uhr = null;
      return playhead;
    }
    this.uhr ??= uhrStarten(jetzt, playhead);
    const { uhr, schreiben, amEnde } = uhrWeiter(this.uhr, jetzt, playhead, duration());
    this.uhr = uhr;
    if (schreiben) {
      setPlayhead(uhr.zeit);
      zaehlUhr();
    }
    if (amEnde) setPlaying(false);
    return uhr.zeit;
  }

  /** Tells the clock by how many seconds the media are behind it. */
  rueckstand(sekunden: number): void {
    if (this.uhr) this.uhr = uhrMitMedien(this.uhr, sekunden);
  }
}
