/** Where the program looks for new versions unless the settings name another address. */
export const FEED = 'https://velmo.invalid/velmo/updates/';
