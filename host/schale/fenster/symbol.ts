/**
 * Expression for the page: the pixels of its icon, each as one number, after width and height.
 * The browser gives its windows only a tiny one, which task bars would blow up.
 */
export const SYMBOL_MALEN = `(async () => {
  const bild = new Image();
  bild.src = document.querySelector('link[rel=icon]').href;
  await bild.decode();
  const seite = 128;
  const flaeche = new OffscreenCanvas(seite, seite).getContext('2d');
  flaeche.drawImage(bild, 0, 0, seite, seite);
  const { data } = flaeche.getImageData(0, 0, seite, seite);
  const punkte = [seite, seite];
  for (let i = 0; i < data.length; i += 4)
    punkte.push(((data[i + 3] << 24) | (data[i] << 16) | (data[i + 1] << 8) | data[i + 2]) >>> 0);
  return punkte;
})()`;
