/** What a program on the graphics card gets beside the pixel's place: numbers, pairs of them and pictures. */
export type Rechenwerte = Record<string, number | readonly [number, number] | WebGLTexture>;

/** Computes whole pictures with small fragment programs. There is one for the window. */
export interface Bildrechner {
  /**
   * A picture as a texture with premultiplied alpha, the top row first. Its name is that of its use: the next picture
   * with the same name takes its place.
   */
  textur(name: string, bild: TexImageSource): WebGLTexture;
  /** A field of numbers as a texture; it is made once for each name. */
  zahlen(name: string, breite: number, hoehe: number, machen: () => Float32Array): WebGLTexture;
  /**
   * Runs a program of GLSL ES 3.00 for every pixel and gives the surface with the result, which the next run uses
   * again. The program is compiled once; null where the driver refuses it.
   */
  rechne(programm: string, breite: number, hoehe: number, werte: Rechenwerte): OffscreenCanvas | null;
}

const ECKEN = `#version 300 es
void main() { gl_Position = vec4(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0, 0.0, 1.0); }`;

let aktueller: { gl: WebGL2RenderingContext; rechner: Bildrechner } | null | undefined;

/** The window's picture computer; null where the browser has no WebGL 2. */
export function bildrechner(): Bildrechner | null {
  // The system takes the context away when the driver starts anew or the machine wakes up.
  if (aktueller === undefined || aktueller?.gl.isContextLost()) {
    const gl = new OffscreenCanvas(1, 1).getContext('webgl2', { antialias: false, depth: false });
    aktueller = gl && { gl, rechner: rechnerFuer(gl) };
  }
  return aktueller?.rechner ?? null;
}

function rechnerFuer(gl: WebGL2RenderingContext): Bildrechner {
  const flaeche = gl.canvas as OffscreenCanvas;
  const programme = new Map<string, WebGLProgram | null>();
  const texturen = new Map<string, WebGLTexture>();
  gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);

  const neueTextur = (name: string) => {
    const textur = gl.createTexture();
    gl.bindTexture(gl.TEXTURE_2D, textur);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.NEAREST);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, gl.NEAREST);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE);
    texturen.set(name, textur);
    return textur;
  };

  return {
    textur(name, bild) {
      const textur = texturen.get(name) ?? neueTextur(name);
      gl.bindTexture(gl.TEXTURE_2D, textur);
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA8, gl.RGBA, gl.UNSIGNED_BYTE, bild);
      return textur;
    },

    zahlen(name, breite, hoehe, machen) {
      const vorhandene = texturen.get(name);
      if (vorhandene) return vorhandene;
      const textur = neueTextur(name);
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.R32F, breite, hoehe, 0, gl.RED, gl.FLOAT, machen());
      return textur;
    },

    rechne(text, breite, hoehe, werte) {
      let programm = programme.get(text);
      if (programm === undefined) {
        programm = uebersetzt(gl, text);
        programme.set(text, programm);
      }
      if (!programm) return null;
      if (flaeche.width !== breite || flaeche.height !== hoehe)
        Object.assign(flaeche, { width: breite, height: hoehe });
      gl.viewport(0, 0, breite, hoehe);
      // biome-ignore lint/correctness/useHookAtTopLevel: a call of WebGL, not of React
      gl.useProgram(programm);
      let einheit = 0;
      for (const [name, wert] of Object.entries(werte)) {
        const ort = gl.getUniformLocation(programm, name);
        if (typeof wert === 'number') gl.uniform1f(ort, wert);
        else if (Array.isArray(wert)) gl.uniform2f(ort, wert[0], wert[1]);
        else {
          gl.activeTexture(gl.TEXTURE0 + einheit);
          gl.bindTexture(gl.TEXTURE_2D, wert as WebGLTexture);
          gl.uniform1i(ort, einheit++);
        }
      }
      gl.drawArrays(gl.TRIANGLES, 0, 3);
      return flaeche;
    },
  };
}

function uebersetzt(gl: WebGL2RenderingContext, text: string): WebGLProgram | null {
  const programm = gl.createProgram();
  const teile = [
    { art: gl.VERTEX_SHADER, quelle: ECKEN },
    {
      art: gl.FRAGMENT_SHADER,
      quelle: `#version 300 es\nprecision highp float;\nprecision highp int;\n${text}`,
    },
  ].map(({ art, quelle }) => {
    const teil = gl.createShader(art)!;
    gl.shaderSource(teil, quelle);
    gl.compileShader(teil);
    gl.attachShader(programm, teil);
    return teil;
  });
  gl.linkProgram(programm);
  if (gl.getProgramParameter(programm, gl.LINK_STATUS)) return programm;
  console.error('Grafikprogramm abgelehnt:', ...teile.map((teil) => gl.getShaderInfoLog(teil)));
  return null;
}
