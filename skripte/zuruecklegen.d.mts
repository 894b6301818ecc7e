/**
 * Undoes a broken-off exchange in the given program folder; without an exchange folder both
 * functions do nothing.
 */
export function austauschordner(ordner: string): string;
export function zuruecklegen(ordner: string): Promise<void>;
export function abgebrochenesZuruecklegen(ordner: string): Promise<void>;
