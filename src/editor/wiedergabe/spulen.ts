let zieht = false;

/** Told when the user takes the playhead (true) and lets it go (false): in between the preview seeks coarsely. */
export function ziehenMelden(an: boolean): void {
  zieht = an;
}

/** Whether the user is dragging the playhead. */
export const ziehtJetzt = (): boolean => zieht;
