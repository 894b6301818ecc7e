// npm calls this after every installation: the models' runtime brings its programs for all systems, five times what
// this one uses.
import { readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';

const programme = join(import.meta.dirname, '..', 'node_modules', 'onnxruntime-node', 'bin');
const gebraucht = join(process.platform, process.arch);
const unterordner = (ort) =>
  readdirSync(ort, { withFileTypes: true })
    .filter((eintrag) => eintrag.isDirectory())
    .map(({ name }) => name);

try {
  for (const schnittstelle of unterordner(programme))
    for (const system of unterordner(join(programme, schnittstelle)))
      for (const prozessor of unterordner(join(programme, schnittstelle, system)))
        if (join(system, prozessor) !== gebraucht)
          rmSync(join(programme, schnittstelle, system, prozessor), { recursive: true, force: true });
} catch {
  // Only room is at stake, and no installation may fail for it.
}
