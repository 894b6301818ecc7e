/** Takes the fright from a file that can't be written just now. */
export const AUFGEHOBEN =
  'Deine Änderungen sind auf diesem Rechner aufgehoben und wieder da, sobald du das Projekt hier öffnest.';
