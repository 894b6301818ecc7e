// The model library as a page uses it, with repairs. Import it on demand, so that it becomes a chunk of its own: that
// chunk is also the script of the processor's threads.
import { env } from '@huggingface/transformers';
import { InferenceSession } from 'onnxruntime-web/webgpu';

export * from '@huggingface/transformers';

const { wasm } = env.backends.onnx;
if (wasm) {
  // The build puts the runtime's compiled file beside the chunk. Without this line it would come from the web.
  wasm.wasmPaths = undefined;
  wasm.numThreads = Math.max(1, Math.min(4, (navigator.hardwareConcurrency || 4) - 1));
}

// The browser keeps what comes from the hub. Left to itself the library puts the model folder's files there as well,
// and never looks again whether they have changed.
const vomHub = (adresse: string) => /^https?:/.test(adresse);
const ablage = () => caches.open('modelle');
env.useCustomCache = true;
env.customCache = {
  match: async (adresse: string) => (vomHub(adresse) ? (await ablage()).match(adresse) : undefined),
  put: async (adresse: string, antwort: Response) => {
    if (vomHub(adresse)) await (await ablage()).put(adresse, antwort);
  },
};

// The library queues all loads, and all runs, in one chain of promises each. A single failure breaks a chain for good,
// so that not even the processor would work after the graphics card has failed. Here a failure passes as a result
// that throws as soon as the library touches it.
const werfend = (name: string, fehler: unknown) =>
  Object.defineProperty({}, name, {
    enumerable: true,
    get: () => {
      throw fehler;
    },
    set: () => {
      throw fehler;
    },
  });
type Irgendwie = (...argumente: unknown[]) => Promise<unknown>;
const Sitzung = InferenceSession as unknown as { create: Irgendwie; prototype: { run: Irgendwie } };
const { create } = Sitzung;
const { run } = Sitzung.prototype;
Sitzung.create = (...argumente) =>
  create.apply(Sitzung, argumente).catch((fehler) => werfend('config', fehler));
Object.assign(Sitzung.prototype, {
  async run(...argumente: unknown[]) {
    // Lets the page take its events between two words; a cancel would otherwise arrive after the last one.
    await new Promise((weiter) => {
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = weiter;
      port2.postMessage(null);
    });
    return run.apply(this, argumente).catch((fehler) => werfend('gescheitert', fehler));
  },
});
