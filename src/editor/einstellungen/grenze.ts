import { zahlLesen } from '../../ui/zahl.ts';

/** Gigabytes that the cache may take. */
export const GRENZE = { min: 1, max: 200, sonst: 8 };

/** The limit as it is written and typed; an empty field and 0 mean the usual one. */
export const grenzform = {
  text: (gb: number) => String(gb).replace('.', ','),
  lesen: (text: string) => zahlLesen(text) || null,
};
