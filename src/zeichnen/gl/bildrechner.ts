import type { Pixelmass } from '../../lib/bild/zelle.ts';
import type { Rechteck } from '../../lib/projekt/typen.ts';

/**
 * What a program on the graphics card gets: numbers, rows of up to four of them, and pictures. A picture has
 * premultiplied alpha, is read softly between its pixels and ends at its edges.
 */
export type Rechenwerte = Record<string, number | readonly number[] | WebGLTexture>;

/**
 * Computes whole pictures with small fragment programs of GLSL ES 3.00. There is one for the window. A program may
 * declare `in vec2 ort`: its place in the picture, from 0 to 1, counted from the top left.
 */
export interface Bildrechner {
  /**
   * A picture as a texture. Its name is that of its use: the next picture with the same name takes its place. With `teil`
   * it is only those pixels of a picture of size `mass`, and nobody may look at the others.
   */
  textur(name: string, bild: TexImageSource, mass?: Pixelmass, teil?: Rechteck): WebGLTexture;
  /** A field of numbers as a texture; it is made once for each name. */
  zahlen(name: string, breite: number, hoehe: number, machen: () => Float32Array): WebGLTexture;
  /** A colour cube as a `sampler3D`. A cube that was used lately is still there; it must not have changed. */
  wuerfel(tabelle: Float32Array): WebGLTexture;
  /** Compiles programs side by side before they are needed; gives those that the driver refuses, with its reasons. */
  uebersetzen(programme: readonly string[]): Map<string, string>;
  /**
   * Runs a program for every pixel and gives the surface with the result, which the next run uses again. The program
   * is compiled once; null where the driver refuses it. With `teil` the surface only holds those pixels of the picture.
   */
  rechne(
    programm: string,
    breite: number,
    hoehe: number,
    werte: Rechenwerte,
    teil?: Rechteck,
  ): OffscreenCanvas | null;
  /**
   * The same for a step on the way: the result is a texture, and the next one with the same name takes its place.
   * Nothing can read the texture that it is written to. With `teil` only those pixels of it are computed.
   */
  schritt(
    name: string,
    programm: string,
    breite: number,
    hoehe: number,
    werte: Rechenwerte,
    teil?: Rechteck,
  ): WebGLTexture | null;
  /**
   * All pixels of a picture as `getImageData` gives them, in half the time; null when it isn't what the last run has left
   * on the surface.
   */
  pixel(bild: CanvasImageSource): Uint8ClampedArray<ArrayBuffer> | null;
}

/** One triangle over the whole picture. A surface counts its rows from the bottom, a texture from the top. */
const ECKEN = `#version 300 es
uniform bool aufFlaeche;
out vec2 ort;
void main() {
  vec2 ecke = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
  gl_Position = vec4(ecke, 0.0, 1.0);
  ort = 0.5 + 0.5 * vec2(ecke.x, aufFlaeche ? -ecke.y : ecke.y);
}`;

/** Colour cubes that stay on the card; each takes about 200 kB. */
const WUERFEL_HOECHSTENS = 48;

/** After several resets of the driver the browser gives no context for a while; then it is asked again. */
const NOCHMAL_MS = 5000;
/** The driver needs a moment before it draws again. */
const ERHOLT_MS = 500;

let aktueller: { gl: WebGL2RenderingContext; rechner: Bildrechner } | null = null;
let wiederAb = 0;
let wache: ReturnType<typeof setTimeout> | undefined;
const hoerer = new Set<() => void>();

/** The window's picture computer; null while the browser has no WebGL 2. */
export function bildrechner(): Bildrechner | null {
  // The system takes the context away when the driver starts anew or the machine wakes up.
  if (aktueller ? aktueller.gl.isContextLost() : performance.now() >= wiederAb) {
    wiederAb = performance.now() + NOCHMAL_MS;
    const gl = new OffscreenCanvas(1, 1).getContext('webgl2', {
      antialias: false,
      depth: false,
      powerPreference: 'high-performance',
    });
    gl?.canvas.addEventListener('webglcontextlost', () => setTimeout(ausgefallen, ERHOLT_MS));
    aktueller = gl && { gl, rechner: rechnerFuer(gl) };
  }
  return aktueller?.rechner ?? null;
}

function ausgefallen(): void {
  for (const einer of hoerer) einer();
  wachen();
}

/** Only who has a context loses it with all others. */
function wachen(): void {
  clearTimeout(wache);
  if (hoerer.size && !bildrechner()) wache = setTimeout(wachen, NOCHMAL_MS);
}

/**
 * Calls back whenever the graphics card has lost what was drawn: the driver has started anew, or the machine was asleep.
 * Gives the way to stop that.
 */
export function nachKartenausfall(hoeren: () => void): () => void {
  hoerer.add(hoeren);
  wachen();
  return () => hoerer.delete(hoeren);
}

interface Programm {
  programm: WebGLProgram;
  ort(name: string): WebGLUniformLocation | null;
}

function rechnerFuer(gl: WebGL2RenderingContext): Bildrechner {
  const flaeche = gl.canvas as OffscreenCanvas;
  /** By their texts; of one that the driver refuses only what it says about it. */
  const programme = new Map<string, Programm | string>();
  const texturen = new Map<string, WebGLTexture>();
  /** Of those that get single parts. */
  const groessen = new WeakMap<WebGLTexture, string>();
  const ziele = new Map<string, { puffer: WebGLFramebuffer; textur: WebGLTexture; mass: string }>();
  const tabellen = new Map<Float32Array, WebGLTexture>();
  const raeumlich = new Set<WebGLTexture>();
  gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
  // Steps on the way keep more than eight bits where the card can.
  const fein = gl.getExtension('EXT_color_buffer_float') !== null;

  const neueTextur = (art: GLenum, filter: GLenum) => {
    const textur = gl.createTexture();
    gl.bindTexture(art, textur);
    gl.texParameteri(art, gl.TEXTURE_MIN_FILTER, filter);
    gl.texParameteri(art, gl.TEXTURE_MAG_FILTER, filter);
    for (const achse of [gl.TEXTURE_WRAP_S, gl.TEXTURE_WRAP_T, gl.TEXTURE_WRAP_R])
      gl.texParameteri(art, achse, gl.CLAMP_TO_EDGE);
    return textur;
  };

  const zielFuer = (name: string, breite: number, hoehe: number) => {
    let ziel = ziele.get(name);
    if (!ziel) {
      ziel = {
        puffer: gl.createFramebuffer(),
        textur: neueTextur(gl.TEXTURE_2D, gl.LINEAR),
        mass: '',
      };
      ziele.set(name, ziel);
    }
    const mass = `${breite} ${hoehe}`;
    if (ziel.mass !== mass) {
      gl.bindTexture(gl.TEXTURE_2D, ziel.textur);
      gl.texImage2D(
        gl.TEXTURE_2D,
        0,
        fein ? gl.RGBA16F : gl.RGBA8,
        breite,
        hoehe,
        0,
        gl.RGBA,
        fein ? gl.HALF_FLOAT : gl.UNSIGNED_BYTE,
        null,
      );
      gl.bindFramebuffer(gl.FRAMEBUFFER, ziel.puffer);
      gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, ziel.textur, 0);
      ziel.mass = mass;
    }
    return ziel;
  };

  const uebersetzen = (texte: readonly string[]) => {
    const neue = texte.filter((text) => !programme.has(text));
    // Whoever asks how one went waits for it, so all are begun first.
    const begonnene = neue.map((text) => [text, uebersetzungBeginnen(gl, text)] as const);
    for (const [text, teile] of begonnene) programme.set(text, uebersetzungBeenden(gl, teile));
    return new Map(
      texte.flatMap((text) => {
        const ergebnis = programme.get(text);
        return typeof ergebnis === 'string' ? [[text, ergebnis] as const] : [];
      }),
    );
  };

  /** Draws into what is bound; false where the driver refuses the program. */
  const zeichnen = (
    text: string,
    breite: number,
    hoehe: number,
    werte: Rechenwerte,
    puffer: WebGLFramebuffer | null,
    teil: Rechteck | undefined,
  ): boolean => {
    if (!programme.has(text)) uebersetzen([text]);
    const eines = programme.get(text)!;
    if (typeof eines === 'string') return false;
    gl.bindFramebuffer(gl.FRAMEBUFFER, puffer);
    if (puffer || !teil) gl.viewport(0, 0, breite, hoehe);
    else gl.viewport(-teil.x, teil.y + teil.h - hoehe, breite, hoehe);
    // biome-ignore lint/correctness/useHookAtTopLevel: a call of WebGL, not of React
    gl.useProgram(eines.programm);
    gl.uniform1i(eines.ort('aufFlaeche'), puffer ? 0 : 1);
    let einheit = 0;
    for (const [name, wert] of Object.entries(werte)) {
      const ort = eines.ort(name);
      if (typeof wert === 'number') gl.uniform1f(ort, wert);
      else if (Array.isArray(wert)) {
        if (wert.length === 2) gl.uniform2fv(ort, wert);
        else if (wert.length === 3) gl.uniform3fv(ort, wert);
        else gl.uniform4fv(ort, wert);
      } else {
        const textur = wert as WebGLTexture;
        gl.activeTexture(gl.TEXTURE0 + einheit);
        gl.bindTexture(raeumlich.has(textur) ? gl.TEXTURE_3D : gl.TEXTURE_2D, textur);
        gl.uniform1i(ort, einheit++);
      }
    }
    if (puffer && teil) {
      gl.enable(gl.SCISSOR_TEST);
      gl.scissor(teil.x, teil.y, teil.b, teil.h);
    }
    gl.drawArrays(gl.TRIANGLES, 0, 3);
    gl.disable(gl.SCISSOR_TEST);
    gl.activeTexture(gl.TEXTURE0);
    return true;
  };

  return {
    textur(name, bild, mass, teil) {
      const textur = texturen.get(name) ?? neueTextur(gl.TEXTURE_2D, gl.LINEAR);
      texturen.set(name, textur);
      gl.bindTexture(gl.TEXTURE_2D, textur);
      const art = [gl.RGBA, gl.UNSIGNED_BYTE] as const;
      if (mass && teil) {
        const groesse = `${mass.b} ${mass.h}`;
        if (groessen.get(textur) !== groesse)
          gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA8, mass.b, mass.h, 0, ...art, null);
        groessen.set(textur, groesse);
        gl.texSubImage2D(gl.TEXTURE_2D, 0, teil.x, teil.y, ...art, bild);
      } else {
        groessen.delete(textur);
        gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA8, ...art, bild);
      }
      return textur;
    },

    zahlen(name, breite, hoehe, machen) {
      const vorhandene = texturen.get(name);
      if (vorhandene) return vorhandene;
      const textur = neueTextur(gl.TEXTURE_2D, gl.NEAREST);
      texturen.set(name, textur);
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.R32F, breite, hoehe, 0, gl.RED, gl.FLOAT, machen());
      return textur;
    },

    wuerfel(tabelle) {
      let textur = tabellen.get(tabelle);
      tabellen.delete(tabelle);
      if (!textur) {
        const [aelteste] = tabellen.size < WUERFEL_HOECHSTENS ? [] : tabellen;
        textur = aelteste?.[1] ?? neueTextur(gl.TEXTURE_3D, gl.LINEAR);
        if (aelteste) tabellen.delete(aelteste[0]);
        raeumlich.add(textur);
        gl.bindTexture(gl.TEXTURE_3D, textur);
        const n = Math.round(Math.cbrt(tabelle.length / 3));
        // Every card reads half floats softly, and eight bits would show as bands.
        // WebGL refuses to premultiply what has no transparency.
        gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, false);
        gl.texImage3D(gl.TEXTURE_3D, 0, gl.RGB16F, n, n, n, 0, gl.RGB, gl.FLOAT, tabelle);
        gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
      }
      tabellen.set(tabelle, textur);
      return textur;
    },

    uebersetzen,

    rechne(text, breite, hoehe, werte, teil) {
      const { b, h } = teil ?? { b: breite, h: hoehe };
      if (flaeche.width !== b || flaeche.height !== h) Object.assign(flaeche, { width: b, height: h });
      return zeichnen(text, breite, hoehe, werte, null, teil) ? flaeche : null;
    },

    schritt(name, text, breite, hoehe, werte, teil) {
      const { puffer, textur } = zielFuer(name, breite, hoehe);
      return zeichnen(text, breite, hoehe, werte, puffer, teil) ? textur : null;
    },

    pixel(bild) {
      if (bild !== flaeche) return null;
      const { width, height } = flaeche;
      const gelesen = new Uint32Array(width * height);
      gl.bindFramebuffer(gl.FRAMEBUFFER, null);
      gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, new Uint8Array(gelesen.buffer));
      const pixel = new Uint32Array(gelesen.length);
      for (let y = 0; y < height; y++)
        pixel.set(gelesen.subarray(y * width, (y + 1) * width), (height - 1 - y) * width);
      const farben = new Uint8ClampedArray(pixel.buffer);
      for (let i = 0; i < pixel.length; i++) {
        const deckung = pixel[i]! >>> 24;
        if (deckung === 255 || deckung === 0) continue;
        for (let k = 4 * i; k < 4 * i + 3; k++) farben[k] = (farben[k]! * 255) / deckung;
      }
      return farben;
    },
  };
}

interface Uebersetzung {
  programm: WebGLProgram;
  teile: WebGLShader[];
}

function uebersetzungBeginnen(gl: WebGL2RenderingContext, text: string): Uebersetzung {
  const programm = gl.createProgram();
  const teile = [
    { art: gl.VERTEX_SHADER, quelle: ECKEN },
    {
      art: gl.FRAGMENT_SHADER,
      quelle: `#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler3D;\n${text}`,
    },
  ].map(({ art, quelle }) => {
    const teil = gl.createShader(art)!;
    gl.shaderSource(teil, quelle);
    gl.compileShader(teil);
    gl.attachShader(programm, teil);
    return teil;
  });
  gl.linkProgram(programm);
  return { programm, teile };
}

function uebersetzungBeenden(
  gl: WebGL2RenderingContext,
  { programm, teile }: Uebersetzung,
): Programm | string {
  if (!gl.getProgramParameter(programm, gl.LINK_STATUS)) {
    const klage = [gl.getProgramInfoLog(programm), ...teile.map((teil) => gl.getShaderInfoLog(teil))].join(
      '\n',
    );
    console.error('Grafikprogramm abgelehnt:', klage);
    return klage;
  }
  const orte = new Map<string, WebGLUniformLocation | null>();
  return {
    programm,
    ort(name) {
      let ort = orte.get(name);
      if (ort === undefined) {
        ort = gl.getUniformLocation(programm, name);
        orte.set(name, ort);
      }
      return ort;
    },
  };
}
