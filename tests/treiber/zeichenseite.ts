import { join } from 'node:path';
import { type Browser, chromium, type JSHandle, type Page } from 'playwright-core';
import { createServer, type ViteDevServer } from 'vite';
import { browserFinden } from '../../host/schale/browser/finden.ts';

/** An empty page in a real browser that loads single modules of `src`, for tests of what they draw. */
export interface Zeichenseite {
  seite: Page;
  /** A module, named by its path in `src`; `evaluate` calls what it exports. */
  modul<M>(pfad: string): Promise<JSHandle<M>>;
  beenden(): Promise<void>;
}

export async function zeichenseite(): Promise<Zeichenseite> {
  let server: ViteDevServer | undefined;
  let browser: Browser | undefined;
  const beenden = async () => {
    await browser?.close();
    await server?.close();
  };
  try {
    server = await createServer({
      configFile: false,
      root: join(import.meta.dirname, '../../src'),
      appType: 'custom',
      logLevel: 'error',
      optimizeDeps: { noDiscovery: true },
      server: { host: '127.0.0.1', port: 0, hmr: false, watch: null },
    });
    await server.listen();
    browser = await chromium.launch({
      executablePath: browserFinden(),
      args: ['--no-sandbox', '--enable-unsafe-swiftshader'],
    });
    const seite = await browser.newPage();
    const adresse = server.resolvedUrls!.local[0]!;
    await seite.route(adresse, (anfrage) =>
      anfrage.fulfill({ contentType: 'text/html', body: '<!doctype html><title>Zeichenseite</title>' }),
    );
    await seite.goto(adresse);
    return {
      seite,
      modul: <M>(pfad: string) =>
        // As text: the test runner would turn an import in a function into its own.
        seite.evaluateHandle(`import('${adresse}${pfad}')`) as Promise<JSHandle<M>>,
      beenden,
    };
  } catch (fehler) {
    await beenden();
    throw fehler;
  }
}
