/** Shares of an upright frame that text keeps free: at the sides and the top, and where a phone shows its buttons. */
export const TEXT_RAND = 0.05;
export const TEXT_RAND_UNTEN = 0.12;
