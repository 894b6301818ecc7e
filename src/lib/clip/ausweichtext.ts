import type { Platzierung } from '../zeitachse/platzierung.ts';

/** What to tell the user when a clip could not go where it was meant to; null when it could. */
export function ausweichText({ name, neu, grund }: Platzierung): string | null {
  if (grund === 'wunsch') return null;
  return neu ? `Platz belegt - neue Spur „${name}" angelegt.` : `Platz belegt - auf „${name}" ausgewichen.`;
}
