import { ZIEHDATEN_TYP, type Ziehdaten } from './ziehdaten.ts';

// A drag shows its own data only at the drop, but the timeline previews where a tile will land before that.
let dragPayload: Ziehdaten | null = null;

export function dragPayloadSetzen(payload: Ziehdaten): void {
  dragPayload = payload;
}

/** What is being dragged right now; null between drags. */
export const dragPayloadLesen = (): Ziehdaten | null => dragPayload;

export function dragPayloadLeeren(): void {
  dragPayload = null;
}

/** Starts the drag of a tile; call it from `onDragStart`. */
export function ziehenStarten(
  { dataTransfer }: { dataTransfer: DataTransfer | null },
  payload: Ziehdaten,
): void {
  if (!dataTransfer) return;
  dataTransfer.setData(ZIEHDATEN_TYP, JSON.stringify(payload));
  dataTransfer.effectAllowed = 'copy';
  dragPayloadSetzen(payload);
  window.addEventListener('dragend', dragPayloadLeeren, { once: true });
}
