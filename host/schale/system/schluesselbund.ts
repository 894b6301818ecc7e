/** The one secret that this program has in the keyring of the system. All fail where there is none or it stays locked. */
export interface Schluesselbund {
  pruefen(): Promise<unknown>;
  /** Null when nothing was stored yet. */
  lesen(): Promise<string | null>;
  schreiben(wert: string): Promise<void>;
}

async function oeffnen() {
  // Loaded when it is needed, since it doesn't exist for every system.
  const { AsyncEntry } = await import('@napi-rs/keyring');
  // Left to itself it would take the keyring of the Linux kernel, which forgets everything when the computer restarts.
  return new AsyncEntry('velmo', 'hauptschluessel', { linux: { store: 'secret-service' } });
}

export const schluesselbund: Schluesselbund = {
  pruefen: oeffnen,
  lesen: async () => (await oeffnen()).getPassword(),
  schreiben: async (wert) => (await oeffnen()).setPassword(wert),
};
