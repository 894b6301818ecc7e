import { freeze } from 'immer';
import { createStore } from 'zustand/vanilla';
import { ablageAktionen } from '../aktionen/ablage.ts';
import { aenderungsAktionen } from '../aktionen/aendern.ts';
import { anlegeAktionen } from '../aktionen/anlegen.ts';
import { aussehenAktionen } from '../aktionen/aussehen.ts';
import { auswahlAktionen } from '../aktionen/auswahl.ts';
import { bewegungsAktionen } from '../aktionen/bewegen.ts';
import { keyframeAktionen } from '../aktionen/keyframes.ts';
import { medienAktionen } from '../aktionen/medien.ts';
import { ordnerAktionen } from '../aktionen/ordner.ts';
import { projektAktionen } from '../aktionen/projekt.ts';
import { regieAktionen } from '../aktionen/regie.ts';
import { schnittAktionen } from '../aktionen/schneiden.ts';
import { sequenzAktionen } from '../aktionen/sequenzen.ts';
import { shortsAktionen } from '../aktionen/shorts.ts';
import { sichtAktionen } from '../aktionen/sicht.ts';
import { spurAktionen } from '../aktionen/spuren.ts';
import { uebergangsAktionen } from '../aktionen/uebergaenge.ts';
import { untertitelAktionen } from '../aktionen/untertitel.ts';
import { velmiAktionen } from '../aktionen/velmi.ts';
import { zeitleistenAktionen } from '../aktionen/zeitleiste.ts';
import { panelLesen } from './panelmasse.ts';
import { type Schreibweg, schreibwegAnlegen } from './schreibweg.ts';
import { anfangszustand, type Editorzustand, type Panelmasse } from './zustand.ts';

/**
 * The action groups, one file each in `aktionen/`. A group is a function that takes the write path and
 * gives its actions. An action reads the state once (`lesen`), lets rules of `src/lib` decide on those
 * plain records, writes once (`commit`) and reports in the status line (`setzen`). Inside a recipe,
 * only write: a rule that walks all clips belongs before it, where the lists are plain and cached.
 */
function alleAktionen(weg: Schreibweg) {
  return {
    ...projektAktionen(weg),
    ...medienAktionen(weg),
    ...ordnerAktionen(weg),
    ...spurAktionen(weg),
    ...auswahlAktionen(weg),
    ...zeitleistenAktionen(weg),
    ...sichtAktionen(weg),
    ...sequenzAktionen(weg),
    ...anlegeAktionen(weg),
    ...bewegungsAktionen(weg),
    ...schnittAktionen(weg),
    ...ablageAktionen(weg),
    ...aenderungsAktionen(weg),
    ...aussehenAktionen(weg),
    ...uebergangsAktionen(weg),
    ...keyframeAktionen(weg),
    ...untertitelAktionen(weg),
    ...shortsAktionen(weg),
    ...regieAktionen(weg),
    ...velmiAktionen(weg),
  };
}

export type Editoraktionen = ReturnType<typeof alleAktionen> &
  ReturnType<typeof schreibwegAnlegen>['verlauf'];

/** State and actions of the editor window. */
export type EditorStore = Editorzustand & Editoraktionen;

/** A store of its own; tests make one each. */
export function neuerEditorStore(panel?: Panelmasse) {
  return createStore<EditorStore>()((set, get) => {
    const { weg, verlauf, verweigerbar } = schreibwegAnlegen(set, get);
    return { ...freeze(anfangszustand(panel), true), ...verlauf, ...verweigerbar(alleAktionen(weg)) };
  });
}

/** The store of this window. */
export const editorStore = neuerEditorStore(panelLesen());
