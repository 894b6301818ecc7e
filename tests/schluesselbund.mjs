// Loaded before the host, gives it a keyring that keeps its secret until the program ends, in place of the user's own.
import { createRequire } from 'node:module';

let wert = null;
createRequire(import.meta.url)('@napi-rs/keyring').AsyncEntry = class {
  getPassword = async () => wert;
  setPassword = async (neuer) => {
    wert = neuer;
  };
};
