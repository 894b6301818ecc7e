import { type Ytwunsch, ytLauf } from './ytlauf.ts';

/** A yt-dlp that has answered. */
export interface Ladeprogramm {
  pfad: string;
  version: string;
}

/** From this version on it has parts of pages computed by another program, and takes Node only when it is told to. */
const RECHNET_MIT_NODE = '2025.11.12';

/** Lets yt-dlp read the page behind a checked address; fails with a sentence for the user. */
export const seitenlauf = (
  { pfad, version }: Ladeprogramm,
  url: string,
  argumente: readonly string[],
  wunsch: Ytwunsch,
): Promise<string> =>
  ytLauf(
    pfad,
    [
      // The user's own settings may hold cookies, other folders or commands; none of that belongs in here.
      '--ignore-config',
      '--no-playlist',
      '--no-warnings',
      ...(version >= RECHNET_MIT_NODE ? ['--js-runtimes', `node:${process.execPath}`] : []),
      ...['--socket-timeout', '20'],
      ...argumente,
      url,
    ],
    wunsch,
  );
