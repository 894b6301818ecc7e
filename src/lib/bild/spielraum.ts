/**
 * Shares of the film's frame by which a picture of a file may come late and still count. Time stamps of cameras
 * tremble, and a cut made by hand lies between two pictures. A plain share such as a quarter would be just where many
 * pictures of 24 a second come in a film of 30, or of 60 at double speed: rounding would choose, and the film judder.
 */
export const BILDSPIELRAUM = 0.29;
