/** Milliseconds between two frames of a hidden window. */
const VERSTECKT_MS = 40;

/** Calls back for frames: with the next refresh of the screen, or after a while. A hidden window has a clock instead. */
export class Bildtakt {
  private bild = 0;
  private wecker = 0;

  constructor(private readonly rufen: (jetzt: number) => void) {
    document.addEventListener('visibilitychange', this.umsteigen);
  }

  /** Asks for the next frame. */
  naechstes(): void {
    if (this.bild !== 0) return;
    this.abbestellen();
    // The screen's clock stands still for a hidden window, and the sound of a film must go on there.
    if (document.hidden) this.wecker = window.setTimeout(() => this.da(performance.now()), VERSTECKT_MS);
    else this.bild = requestAnimationFrame((jetzt) => this.da(jetzt));
  }

  /** Asks for a frame after some milliseconds; an earlier one makes it needless. */
  spaeter(ms: number): void {
    if (this.bild !== 0 || this.wecker !== 0) return;
    this.wecker = window.setTimeout(() => this.naechstes(), ms);
  }

  beenden(): void {
    this.abbestellen();
    document.removeEventListener('visibilitychange', this.umsteigen);
  }

  private readonly umsteigen = () => {
    this.abbestellen();
    this.naechstes();
  };

  private abbestellen(): void {
    cancelAnimationFrame(this.bild);
    clearTimeout(this.wecker);
    this.bild = 0;
    this.wecker = 0;
  }

  private da(jetzt: number): void {
    this.bild = 0;
    this.wecker = 0;
    this.rufen(jetzt);
  }
}
