import { showNotice } from './notices.ts';

/** Answers whether the clipboard took the text. */
export async function copyToClipboard(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text);
    return true;
  } catch {
    return false;
  }
}

/** Copies a link and says so. Where the clipboard refuses, the notice holds the link, to be copied by hand. */
export async function copyLink(link: string, done: string, name = ''): Promise<boolean> {
  const isCopied = await copyToClipboard(link);
  if (isCopied) showNotice(done, 'success');
  else showNotice(name + link, 'warning');
  return isCopied;
}
