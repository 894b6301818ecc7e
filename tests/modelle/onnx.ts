// Writes small ONNX models without a package. The format is protobuf, and a small graph needs few of its fields; the
// numbers below are the field numbers of onnx.proto.

const ARTEN = { float32: 1, int64: 7 };
type Art = keyof typeof ARTEN;
/** A name stands for a free dimension. */
type Form = readonly (number | string)[];
type Feld = [nummer: number, wert: number | string | Uint8Array];
type Zahlen = number | readonly (number | readonly number[])[];

/** Adds a node and gives its name, which other nodes take as an input; a plain number will do as one too. */
export type Knoten = (
  art: string,
  von: readonly (string | number)[],
  attribute?: Record<string, number | number[]>,
  name?: string,
) => string;
/** Adds a constant and gives its name. */
export type Tafel = (zahlen: Zahlen, form: readonly number[], art?: Art) => string;

function varint(zahl: number): Buffer {
  const bytes: number[] = [];
  let rest = BigInt.asUintN(64, BigInt(zahl));
  for (; rest > 127n; rest >>= 7n) bytes.push(Number(rest & 127n) | 128);
  return Buffer.from([...bytes, Number(rest)]);
}

const nachricht = (...felder: Feld[]): Buffer =>
  Buffer.concat(
    felder.flatMap(([nummer, wert]) => {
      if (typeof wert === 'number') return [varint(nummer << 3), varint(wert)];
      const bytes = Buffer.from(wert as Uint8Array);
      return [varint((nummer << 3) | 2), varint(bytes.length), bytes];
    }),
  );

function benannt(name: string, art: Art, form: Form = []): Buffer {
  const masse = form.map((mass): Feld => [1, nachricht(typeof mass === 'number' ? [1, mass] : [2, mass])]);
  const tensor = nachricht([1, ARTEN[art]], ...(masse.length > 0 ? [[2, nachricht(...masse)] as Feld] : []));
  return nachricht([1, name], [2, nachricht([1, tensor])]);
}

/** The bytes of a model from its inputs and the graph between them and its outputs, which are real numbers. */
export function onnx(
  eingaenge: Record<string, [art: Art, form: Form]>,
  bauen: (knoten: Knoten, tafel: Tafel) => Record<string, string>,
): Buffer {
  const alle: Feld[] = [];
  const tafeln: Feld[] = [];

  const tafel: Tafel = (zahlen, form, art = 'float32') => {
    const name = `tafel${tafeln.length}`;
    const liste = [zahlen].flat(2) as number[];
    const daten = art === 'int64' ? BigInt64Array.from(liste, BigInt) : Float32Array.from(liste);
    const masse = form.map((mass): Feld => [1, mass]);
    tafeln.push([5, nachricht(...masse, [2, ARTEN[art]], [8, name], [9, new Uint8Array(daten.buffer)])]);
    return name;
  };
  const knoten: Knoten = (art, von, attribute = {}, name = `knoten${alle.length}`) => {
    const namen = von.map((wert) => (typeof wert === 'number' ? tafel(wert, []) : wert));
    const angaben = Object.entries(attribute).map(
      ([attribut, wert]): Feld => [
        5,
        Array.isArray(wert)
          ? nachricht([1, attribut], ...wert.map((zahl): Feld => [8, zahl]), [20, 7])
          : nachricht([1, attribut], [3, wert], [20, 2]),
      ],
    );
    alle.push([1, nachricht(...namen.map((n): Feld => [1, n]), [2, name], [4, art], ...angaben)]);
    return name;
  };

  const ausgaenge = Object.entries(bauen(knoten, tafel));
  for (const [name, von] of ausgaenge) knoten('Identity', [von], {}, name);
  const graph = nachricht(
    ...alle,
    [2, 'graph'],
    ...tafeln,
    ...Object.entries(eingaenge).map(([name, [art, form]]): Feld => [11, benannt(name, art, form)]),
    ...ausgaenge.map(([name]): Feld => [12, benannt(name, 'float32')]),
  );
  return nachricht([1, 8], [7, graph], [8, nachricht([2, 17])]);
}
