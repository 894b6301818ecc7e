import { win32 } from 'node:path';

/** Folders where installers put FFmpeg, for starts that have a short search path or one from before the installation. */
export function ffmpegorte(umgebung, system) {
  if (system === 'darwin') return ['/opt/homebrew/bin', '/usr/local/bin', '/opt/local/bin'];
  if (system !== 'win32') return ['/usr/local/bin', '/usr/bin', '/snap/bin'];
  const { LOCALAPPDATA, ProgramData } = umgebung;
  return [
    ...(LOCALAPPDATA ? [win32.join(LOCALAPPDATA, 'Microsoft', 'WinGet', 'Links')] : []),
    'C:\\Program Files\\ffmpeg\\bin',
    'C:\\ffmpeg\\bin',
    ...(ProgramData ? [win32.join(ProgramData, 'chocolatey', 'bin')] : []),
  ];
}
