/**
 * Gives candidate folders, unchecked; an unset Windows variable adds none.
 */
export function ffmpegorte(umgebung: NodeJS.ProcessEnv, system: NodeJS.Platform): string[];
