/** Where the program looks for new versions unless the settings name another address. */
export const FEED = 'https://velmo.invalid/velmo/updates/';

/** Whether anybody can answer at an address: names that end so are kept free for ever. */
export const istVergeben = (adresse: string): boolean =>
  !URL.canParse(adresse) || !new URL(adresse).hostname.endsWith('.invalid');
