// Loaded before the host, has it reach `sprachdienst.ts`, which has no certificate. All else of its requests is real.
const holen = globalThis.fetch;
globalThis.fetch = (wohin, wahl) => holen(String(wohin).replace('https://127.', 'http://127.'), wahl);
