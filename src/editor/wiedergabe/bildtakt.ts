/** The screen's clock slows down or stops for a window that nobody sees, but the sound of its film must go on. */
const AUSBLEIBEN_MS = 100;

/** Calls back for frames: with the next refresh of the screen, or after a while. */
export class Bildtakt {
  private bild = 0;
  private wecker = 0;

  constructor(private readonly rufen: (jetzt: number) => void) {}

  /** Asks for the next frame. */
  naechstes(): void {
    if (this.bild !== 0) return;
    this.beenden();
    this.bild = requestAnimationFrame((jetzt) => this.da(jetzt));
    this.wecker = window.setTimeout(() => this.da(performance.now()), AUSBLEIBEN_MS);
  }

  /** Asks for a frame after some milliseconds; an earlier one makes it needless. */
  spaeter(ms: number): void {
    if (this.wecker === 0) this.wecker = window.setTimeout(() => this.naechstes(), ms);
  }

  /** Takes back whatever was asked for. */
  beenden(): void {
    cancelAnimationFrame(this.bild);
    clearTimeout(this.wecker);
    this.bild = 0;
    this.wecker = 0;
  }

  private da(jetzt: number): void {
    this.beenden();
    this.rufen(jetzt);
  }
}
