/** Reads text until it is longer than the limit. */
export async function textLesen(bloecke: AsyncIterable<Uint8Array>, grenze: number): Promise<string> {
  const leser = new TextDecoder();
  let text = '';
  for await (const block of bloecke) {
    text += leser.decode(block, { stream: true });
    if (text.length > grenze) return text;
  }
  return text + leser.decode();
}
