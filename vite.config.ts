import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import verzeichnis from './package-lock.json' with { type: 'json' };

/** The version of everything that is shipped, for the list of licences. */
const fassungen = Object.keys(verzeichnis.packages[''].dependencies).map((name) => [
  name,
  verzeichnis.packages[`node_modules/${name}` as keyof typeof verzeichnis.packages].version,
]);

/** Pages of the windows. `skripte/bauen.mjs` builds them together with the bridge script and the host. */
export default defineConfig({
  root: 'src',
  base: './',
  // Not among the sources, which name the build.
  cacheDir: '../node_modules/.vite',
  publicDir: false,
  plugins: [react()],
  optimizeDeps: { entries: '*.html' },
  define: { FASSUNGEN: JSON.stringify(Object.fromEntries(fassungen)) },
  // With VELMO_DEV the host passes the pages on; changes still come straight from here.
  server: { port: 5173, strictPort: true, hmr: { host: 'localhost', clientPort: 5173 } },
  build: {
    // The oldest browser that the host accepts.
    target: 'chrome112',
    // So that a fault report names lines of the sources.
    sourcemap: true,
    // The pages come from the user's own disk, not over a network.
    chunkSizeWarningLimit: 4000,
    rollupOptions: {
      // Hooks load whole modules of which the start has a part already.
      checks: { ineffectiveDynamicImport: false },
      input: {
        editor: 'src/editor.html',
        splash: 'src/splash.html',
        meldung: 'src/meldung.html',
        rechner: 'src/rechner.html',
      },
    },
  },
});
