/*
 * Turns a fixed layout of command words into menu columns for a given store state. Labels, keys
 * and actions come from the command registry, so the layout holds only the order and the
 * separators. Text and availability are worked out when the columns are built, so a changed state
 * needs a new call.
 */
import type { Menuespalte } from '../../ui/Menue.tsx';
import type { EditorStore } from '../store/store.ts';
import { type Befehlswort, befehl, befehlen } from './befehle.ts';
import { kuerzelText } from './taste.ts';

/** The program's only menu; null separates. */
const MENUE: { titel: string; befehle: (Befehlswort | null)[] }[] = [
  {
    titel: 'Datei',
    befehle: [
      'new',
      'open',
      'uebersicht',
      'umbenennen',
      null,
      'save',
      'saveas',
      null,
      'import',
      'export',
      'packen',
      null,
      'bericht',
      'cloud',
      'update',
      null,
      'beenden',
    ],
  },
  {
    titel: 'Bearbeiten',
    befehle: [
      'undo',
      'redo',
      null,
      'ausschneiden',
      'kopieren',
      'einfuegen',
      'duplizieren',
      null,
      'split',
      'alleTeilen',
      'delete',
      'ripple',
      null,
      'alles',
      null,
      'auto',
      'shorts',
      'regie',
    ],
  },
  {
    titel: 'Ansicht',
    befehle: [
      'mode',
      null,
      'einpassen',
      'auswahlEinpassen',
      'groesser',
      'kleiner',
      null,
      'vollbild',
      'settings',
      null,
      'werkzeuge',
    ],
  },
];

/** The menu's columns as they stand now. */
export function hauptmenue(stand: EditorStore): Menuespalte[] {
  return MENUE.map(({ titel, befehle }) => {
    return {
      titel,
      eintraege: befehle.map((wort) => {
        if (!wort) return { art: 'trenner' };
        const { name = '', tasten, moeglich, tun } = befehl(wort);
        // A key marked `still` works without being shown; a command that has no other key gets no
        // label.
        const taste = tasten?.find(({ still }) => !still);
        // A command without `moeglich` counts as possible, and one without `tun` gets no action.
        // The click goes through `befehlen` with the word.
        return {
          text: typeof name === 'string' ? name : name(stand),
          kuerzel: taste && kuerzelText(taste),
          aus: !(moeglich?.(stand) ?? true),
          tun: tun && (() => befehlen(wort)),
        };
      }),
    };
  });
}
