const UTF8 = /utf-?8/i;

/**
 * Environment for the programs that the shell starts. Without a UTF-8 locale they lose every file whose name
 * holds an umlaut.
 */
export function programmumgebung(
  eigene: NodeJS.ProcessEnv = process.env,
  system = process.platform,
): NodeJS.ProcessEnv {
  const { LC_ALL, LC_CTYPE, LANG } = eigene;
  const passt = system !== 'linux' || UTF8.test(LC_ALL || LC_CTYPE || LANG || '');
  return passt ? eigene : { ...eigene, LC_ALL: 'C.UTF-8' };
}
