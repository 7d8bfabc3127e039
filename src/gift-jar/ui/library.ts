import { localApi } from '../../interface/ui/request.ts';
import { createSlice, forAccount } from '../../interface/ui/store.ts';
import { READ_JAR_STUDIO } from '../calls.ts';
import type { JarSkin } from '../skin.ts';

/** The account's own jars, as far as the designer offers them. */
export const library = createSlice<{ readonly jars: readonly JarSkin[]; readonly failure: string }>(
  {
    jars: [],
    failure: '',
  },
);

export async function loadLibrary(): Promise<void> {
  const reply = await forAccount(
    localApi(READ_JAR_STUDIO).catch(() => ({ success: false, items: undefined, error: '' })),
  );
  if (!reply) return;
  if (reply.success && reply.items) library.set({ jars: reply.items, failure: '' });
  else library.set({ failure: reply.error || 'Không tải được biến thể đã lưu.' });
}

/** A new jar comes first, and in the place of an older one with its id. */
export function addToLibrary(jar: JarSkin): void {
  library.set(({ jars }) => ({ jars: [jar, ...jars.filter(({ id }) => id !== jar.id)] }));
}
