// The whole content of the invisible compute window: takes jobs, runs them here and answers each once.
import type {} from '../bruecke/zugang.ts';
import { ARBEITEN } from './arbeiten.ts';
import { auftragsdienst } from './auftragsdienst.ts';

declare global {
  /** Tells the model modules that they are where work is handed to, and must do it themselves. */
  var __istRechner: boolean | undefined;
}
globalThis.__istRechner = true;

const { velmo } = window;
if (velmo) {
  const dienst = auftragsdienst(ARBEITEN, velmo.rechnerFortschritt);
  velmo.aufRechenauftrag((auftrag) =>
    dienst.annehmen(auftrag, (antwort) => velmo.rechnerAntwort(auftrag.id, antwort)),
  );
  velmo.aufRechenabbruch(dienst.abbrechen);
  velmo.rechnerBereit();
}
