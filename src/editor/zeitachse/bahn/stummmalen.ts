import type { Kachelbild } from './malen.ts';

/** Room that the badge takes at the right end of a tile; narrower tiles have none. */
const STUMM_BREITE = 18;

const LAUTSPRECHER = new Path2D('M4 9h4l5-4v14l-5-4H4zM17 9.5l5 5M22 9.5l-5 5');

/** Marks a clip whose sound is off although its file has some. */
export function stummMalen({ stift, clip, medium, breite }: Kachelbild): void {
  if (clip.type !== 'media' || !clip.muted || !medium?.hasAudio || breite < STUMM_BREITE) return;
  stift.save();
  stift.translate(breite - STUMM_BREITE, 2);
  stift.fillStyle = 'rgb(10 13 20 / 0.7)';
  stift.beginPath();
  stift.roundRect(0, 0, STUMM_BREITE - 2, 14, 4);
  stift.fill();
  stift.translate(2, 1);
  stift.scale(0.5, 0.5);
  stift.fillStyle = '#fff';
  stift.strokeStyle = '#fff';
  stift.lineWidth = 2.5;
  stift.fill(LAUTSPRECHER);
  stift.stroke(LAUTSPRECHER);
  stift.restore();
}
