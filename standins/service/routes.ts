import { readdir } from 'node:fs/promises';
import type { RouteFile, StandinRoute } from './route.ts';

/** The routes of every file in `routes/`, in the order of the files' names. */
export async function findRoutes(): Promise<readonly StandinRoute[]> {
  const folder = new URL('./routes/', import.meta.url);
  const names = (await readdir(folder)).filter((name) => /^\w+(-\w+)*\.ts$/.test(name)).sort();
  const files: readonly RouteFile[] = await Promise.all(
    names.map((name) => import(new URL(name, folder).href)),
  );
  return files.flatMap((file) => file.routes);
}
