import { zahlLesen } from '../../ui/zahl.ts';

/** The limit as it is written and typed; an empty field and 0 mean the usual one. */
export const grenzform = {
  text: (gb: number) => String(gb).replace('.', ','),
  lesen: (text: string) => zahlLesen(text) || null,
};
