import { alsDateiname, type Namensregel } from '../../../src/lib/medien/dateiname.ts';

// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what has to go
const TITEL: Namensregel = { ohne: /[\s\\/:*?"<>|\u0000-\u001f]+/g, ersatz: ' ', zeichen: 110, bytes: 230 };

/** A file name that every system takes; `notfall` stands in where nothing of the title is left. */
export const dateiname = (titel: string, notfall: string): string =>
  alsDateiname(titel, TITEL) || alsDateiname(notfall, TITEL) || 'Import';
