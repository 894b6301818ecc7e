/** The program's own feed, until the settings or `VELMO_FEED` name another. A reserved name: nothing answers there yet. */
export const FEED = 'https://velmo.invalid/velmo/updates/';
