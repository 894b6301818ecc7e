import { DATEIEN, dateienFuer, type Modellkennung } from './dateien.ts';
import { type Katalogeintrag, modellKatalog } from './tabelle.ts';

/** A model that lies in the model folder. */
export interface Modellfund {
  /** Its folder as seen from the model folder, with "/" between the parts. */
  name: string;
  bytes: number;
  /** False for one whose download broke off. */
  ganz: boolean;
}

/** The model folder with what is in it. */
export interface Modellbestand {
  ordner: string;
  /** False while its drive is gone. */
  da: boolean;
  /** Address of the folder for pages, with a slash at its end. */
  url: string;
  modelle: Modellfund[];
  /** Size of all files in it. */
  bytes: number;
}

/** The last part of a model's name, which stays when somebody copies its folder elsewhere. */
const kurzname = (name: string) => name.slice(name.lastIndexOf('/') + 1);

/** The files that a model's folder must hold; none for a model that the program doesn't know. */
export function dateienVon(name: string): string[] {
  const modell = (Object.keys(DATEIEN) as Modellkennung[]).find(
    (kennung) => kurzname(kennung) === kurzname(name),
  );
  return modell ? dateienFuer(modell, 'wasm') : [];
}

/** The models of the catalogue that don't lie whole in the folder, whoever's folder they are in. */
export function fehlendeModelle(funde: readonly Modellfund[]): Katalogeintrag[] {
  const da = new Set(funde.filter(({ ganz }) => ganz).map(({ name }) => kurzname(name)));
  return modellKatalog.filter(({ kennung }) => !da.has(kurzname(kennung)));
}
