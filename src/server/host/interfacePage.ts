import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { ownPageHeaders, sendPage } from './page.ts';
import type { Route } from './room.ts';

const HEADERS = ownPageHeaders({
  scripts: "'self'",
  styles: "'self' 'unsafe-inline'",
  connections: "'self' blob: data: https: http: ws: wss:",
});

export interface InterfacePageOptions {
  /** The built interface. */
  readonly folder: string;
  /** HTML that stands at the end of the page's body. */
  readonly elements: readonly string[];
}

/** The interface itself. Where it is not built, the request goes on. */
export function createInterfacePage({ folder, elements }: InterfacePageOptions): Route {
  return {
    methods: ['GET'],
    path: '/',
    async handle({ response }) {
      const page = await readFile(join(folder, 'index.html'), 'utf8').catch(() => null);
      return page === null ? 'next' : sendPage(response, withElements(page, elements), HEADERS);
    },
  };
}

function withElements(page: string, elements: readonly string[]): string {
  if (!page.includes('</body>')) return page + elements.join('\n');
  const lines = elements.map((element) => `${element}\n`).join('');
  // As a function: in a text, "$&" and its like would expand.
  return page.replace('</body>', () => `${lines}</body>`);
}
