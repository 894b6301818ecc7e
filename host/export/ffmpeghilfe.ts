import { run } from '../medien/lauf.ts';
import { FFMPEG } from '../medien/programme.ts';

const bekannte = new Map<string, Promise<string>>();

/** What the installed FFmpeg says that it can do, asked once for each subject of its help. */
export function ffmpegHilfe(thema: string): Promise<string> {
  const bekannt = bekannte.get(thema);
  if (bekannt) return bekannt;
  const hilfe = run(FFMPEG, ['-hide_banner', '-h', thema]).then(({ stdout }) => stdout);
  bekannte.set(thema, hilfe);
  hilfe.catch(() => bekannte.delete(thema));
  return hilfe;
}
