/** Gigabytes that the user may let the cache take. */
export const CACHE_GB = { min: 1, max: 200, sonst: 8 };
