/** What the designer of the gift jar shows beside the settings that it edits. */

import { localApi } from '../../interface/ui/request.ts';
import { accountSignal, createSlice } from '../../interface/ui/store.ts';
import type { Fields } from '../../lib/read.ts';
import { GIFT_JAR_STYLES_CATALOG } from '../../widgets/schemas/jarStyles.ts';
import { PREPARE_JAR_ASSETS } from '../calls.ts';
import { selectionPatch } from '../jarVariants.ts';
import { NOT_ALL_PICTURES, prepareJar } from '../prepareJar.ts';
import { loadPicture } from './loadPicture.ts';

/** The settings of the widget, and how they are edited. */
export interface JarSettings {
  readonly currentConfig: Fields;
  onPatchConfig(patch: Fields): void;
}

export type MessageTone = 'busy' | 'done' | 'failed';

/** A jar as it is chosen: its style, and the colour or the saved variant. */
export interface JarChoice {
  readonly styleId: string;
  readonly variantId: string;
}

interface Designer {
  /** What is looked for among the jars, and in which category. */
  readonly query: string;
  readonly category: string;
  /** The jar whose pictures are still on their way. */
  readonly coming: JarChoice | undefined;
  /** The place in the list of the piece of decor that is worked on. */
  readonly selected: number;
  /** One line above the jar. */
  readonly message: string;
  readonly tone: MessageTone;
}

export const designer = createSlice<Designer>({
  query: '',
  category: 'all',
  coming: undefined,
  selected: 0,
  message: '',
  tone: 'done',
});

export function say(message: string, tone: MessageTone = 'done'): void {
  designer.set({ message, tone });
}

async function pin(paths: readonly string[]): Promise<void> {
  const { success } = await localApi(PREPARE_JAR_ASSETS, { paths });
  if (!success) throw new Error(NOT_ALL_PICTURES);
}

let choice = new AbortController();

/** A jar that is still on its way does not come any more. */
export function forgetChoice(): void {
  choice.abort();
  choice = new AbortController();
  if (designer.get().coming) designer.set({ coming: undefined, message: '' });
}

/** Puts a jar on the stage once its pictures are here. Until then the old one stays; a newer choice takes its place. */
export async function chooseJar(
  { styleId, variantId }: JarChoice,
  label: string,
  { onPatchConfig }: Pick<JarSettings, 'onPatchConfig'>,
  { saved = [], colours }: { readonly saved?: readonly Fields[]; readonly colours?: Fields } = {},
): Promise<void> {
  forgetChoice();
  const signal = AbortSignal.any([choice.signal, accountSignal()]);
  const tell = (message: string, tone: MessageTone) => signal.aborted || say(message, tone);
  designer.set({ coming: { styleId, variantId } });
  const catalog = GIFT_JAR_STYLES_CATALOG;
  try {
    await prepareJar(
      { styleId, variantId, catalog, saved },
      { pin, load: loadPicture },
      (progress) => tell(progress, 'busy'),
    );
    const patch = selectionPatch(styleId, variantId, catalog, saved);
    if (signal.aborted || !patch) return;
    onPatchConfig({ ...patch, ...colours });
    tell(`Đã chọn ${label}`, 'done');
  } catch (failure) {
    tell(failure instanceof Error ? failure.message : NOT_ALL_PICTURES, 'failed');
  }
  if (!signal.aborted) designer.set({ coming: undefined });
}
