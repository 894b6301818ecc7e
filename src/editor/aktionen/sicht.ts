import { begrenzt } from '../../lib/begrenzt.ts';
import { panelMerken } from '../store/panelmasse.ts';
import type { Schreibweg } from '../store/schreibweg.ts';
import type { Panelmasse, Sichtzustand } from '../store/zustand.ts';

/** Actions that do nothing but set one field of the view. */
const SETZER = {
  setPlaying: 'playing',
  setView: 'view',
  setMode: 'mode',
  setLeftTab: 'leftTab',
  setSource: 'sourceAssetId',
  setActiveFolder: 'activeFolder',
  setShortsAnsicht: 'shortsAnsicht',
  setStartSuche: 'startSuche',
  setUpdateDa: 'updateDa',
  setHilfslinien: 'hilfslinien',
  setVorschauGrob: 'vorschauGrob',
  setFarbAnsicht: 'farbAnsicht',
  setTextAnsicht: 'textAnsicht',
  setMaskeGewaehlt: 'maskeGewaehlt',
  setKurvenGross: 'kurvenGross',
  setKurvenFelder: 'kurvenFelder',
  setFarbWischer: 'farbWischer',
  setFarbLupe: 'farbLupe',
  setFarbVorher: 'farbVorher',
  setFarbMaske: 'farbMaske',
  setFensterAnzeige: 'fensterAnzeige',
  setEigeneFilter: 'eigeneFilter',
  setEigeneTextvorlagen: 'eigeneTextvorlagen',
} as const satisfies Record<string, keyof Sichtzustand>;

type Setzer = {
  [Aktion in keyof typeof SETZER]: (wert: Sichtzustand[(typeof SETZER)[Aktion]]) => void;
};

/** The view that the panels share: tabs, tools, comparisons. */
export function sichtAktionen({ lesen, setzen, melden, warnen }: Schreibweg) {
  const setzer = Object.fromEntries(
    Object.entries(SETZER).map(([aktion, feld]) => [aktion, (wert: unknown) => setzen({ [feld]: wert })]),
  ) as Setzer;

  return {
    ...setzer,

    /** Says something in the status line. */
    setStatus: melden,

    /** Says in the status line what went wrong. */
    setFehler: warnen,

    toggleSnapping() {
      setzen({ snapping: !lesen().snapping });
    },

    toggleRipple() {
      setzen({ rippleEdit: !lesen().rippleEdit });
    },

    setTool(tool: Sichtzustand['tool']) {
      // Esc says it again and again; what the status line holds may matter more.
      if (tool === lesen().tool) return;
      setzen({
        tool,
        statusMessage:
          tool === 'schneiden'
            ? 'Trennmodus: auf einen Clip klicken schneidet ihn dort durch. Zurück mit A oder Esc.'
            : 'Auswahl.',
      });
    },

    /** Arms the colour picker of the chroma key. */
    setPipette(pipette: boolean) {
      setzen({
        pipette,
        statusMessage: pipette ? 'Pipette: klick im Bild auf die Farbe, die weg soll.' : '',
      });
    },

    /** Offers to take over a short, or withdraws the offer. */
    setUebernahme(uebernahme: Sichtzustand['uebernahme']) {
      // Withdrawing nothing would still wake every panel.
      if (uebernahme || lesen().uebernahme) setzen({ uebernahme });
    },

    setKurvenAuf(kurvenAuf: boolean) {
      setzen(kurvenAuf ? { kurvenAuf } : { kurvenAuf, kurvenGross: false });
    },

    setKurvenHoehe(hoehe: number) {
      setzen({ kurvenHoehe: begrenzt(Math.round(hoehe), 150, 560) });
    },

    setSkop(ecke: keyof Sichtzustand['skope'], art: string) {
      setzen({ skope: { ...lesen().skope, [ecke]: art } });
    },

    setPanel(felder: Panelmasse) {
      const panel = { ...lesen().panel, ...felder };
      setzen({ panel });
      panelMerken(panel);
    },
  };
}
