/** The selection after a click with Control: it takes a clip in or leaves it out. */
export function umgeschaltet(gewaehlte: readonly string[], clipId: string): string[] {
  const andere = gewaehlte.filter((id) => id !== clipId);
  return andere.length < gewaehlte.length ? andere : [...andere, clipId];
}
