import type { Sekunden } from '../sekunden.ts';

/** A time that arithmetic left a hair before its frame still belongs to it. In frames. */
const HAAR = 0.001;

/** The nearest time at which a frame of the film begins. */
export const aufBild = (zeit: Sekunden<'film'>, fps: number): Sekunden<'film'> =>
  Math.max(0, Math.round(zeit * fps) / fps);

/** The beginning of the frame that many after the one that shows at a time, or before it. */
export const bilderWeiter = (zeit: Sekunden<'film'>, bilder: number, fps: number): Sekunden<'film'> =>
  Math.max(0, (Math.floor(zeit * fps + HAAR) + bilder) / fps);

/** The beginning of the last frame before a time. */
export const letztesBildVor = (zeit: Sekunden<'film'>, fps: number): Sekunden<'film'> =>
  Math.max(0, (Math.ceil(zeit * fps - HAAR) - 1) / fps);
