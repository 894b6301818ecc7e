/** What decides which package fits: the running program, and the machine under it. */
export interface Updateumgebung {
  jetzt: string;
  /** False when the program runs from its source folder. */
  installiert: boolean;
  system: NodeJS.Platform;
  prozessor: string;
}
