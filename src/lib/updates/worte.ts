import type { Ladestand } from './typen.ts';

/** Size of a download, such as "1,5 MB". */
export const mbText = (bytes: number): string => `${(bytes / 1024 ** 2).toFixed(1).replace('.', ',')} MB`;

/** Lines of a version's notes without their bullets; at most so many. */
export const notizzeilen = (notizen: string, hoechstens: number): string[] =>
  notizen
    .split('\n')
    .map((zeile) => zeile.replace(/^[-*•\s]+/, '').trim())
    .filter(Boolean)
    .slice(0, hoechstens);

/** How much of a download has come, such as "1,5 MB von 80,0 MB". */
export const ladetext = ({ geladen, gesamt }: Ladestand): string =>
  gesamt > 0 ? `${mbText(geladen)} von ${mbText(gesamt)}` : mbText(geladen);
