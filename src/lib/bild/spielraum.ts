/**
 * Shares of the film's frame by which a picture of a file may come late and still count. Time stamps of cameras
 * tremble, and a cut made by hand lies between two pictures.
 */
export const BILDSPIELRAUM = 0.25;
