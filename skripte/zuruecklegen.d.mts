export function austauschordner(ordner: string): string;
export function zuruecklegen(ordner: string): Promise<void>;
