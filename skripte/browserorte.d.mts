/**
 * Gives candidate paths, best suited first; whether they exist remains unchecked.
 */
export function browserorte(umgebung: NodeJS.ProcessEnv, system: NodeJS.Platform): string[];
