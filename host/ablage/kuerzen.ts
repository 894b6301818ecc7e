/** The beginning of a name that takes at most so many bytes, as file systems count; no character is cut in two. */
export const gekuerzt = (name: string, bytes: number): string =>
  new TextDecoder().decode(Buffer.from(name).subarray(0, bytes), { stream: true });
