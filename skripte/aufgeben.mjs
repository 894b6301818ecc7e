/** Ends a command that can't go on, with one sentence that says what to do. */
export function aufgeben(satz) {
  console.error(satz);
  process.exit(1);
}

/** What to do about a file that can't be written; null for every other failure. */
export function schreibhilfe(ordner, fehler) {
  const { code } = fehler;
  if (code === 'ENOSPC') return 'Der Datenträger ist voll. Schaffe 2 GB Platz und starte noch einmal.';
  if (!['EACCES', 'EPERM', 'EROFS'].includes(code)) return null;
  return `Velmo darf in seinen Ordner nicht schreiben: ${ordner}. Gib deinem Benutzerkonto Schreibrechte für alles darin, oder kopiere den Ordner in dein Benutzerverzeichnis und starte dort.`;
}
