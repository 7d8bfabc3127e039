/** For pages that upload files: the upload as a global, over the page's own request function when it has one. */
import { hasHevcCodec } from '../hevc.ts';
import { UPLOAD_LIMITS } from '../mediaFile.ts';
import {
  getProcessingModeLabel,
  PROCESSING_MODE_LABELS,
  waitForProcessedUpload,
} from '../processing.ts';
import { type UploadOptions, uploadMediaFile } from '../upload.ts';

type PageRequest = (url: string, init?: RequestInit) => Promise<unknown>;

declare global {
  interface Window {
    readonly api?: PageRequest;
  }
}

/**
 * Reads `window.api` at each call, so a page may set it after this script has run. The caller's
 * options are spread last and win over the page's function.
 */
function withPageRequest(options: UploadOptions = {}): UploadOptions {
  const { api } = window;
  if (typeof api !== 'function') return options;
  return {
    fetchJson: (url) => api(url),
    ...(!options.uploadUrl && {
      // Only without an `uploadUrl` of the caller; with one, just the status requests go through
      // the page's function.
      uploadRequest: (url, body) => api(url, { method: 'POST', body }),
    }),
    ...options,
  };
}

// Frozen, so page scripts can't swap one of the functions for their own.
Object.assign(globalThis, {
  QuorvelaMediaUpload: Object.freeze({
    UPLOAD_LIMITS,
    PROCESSING_MODE_LABELS,
    getProcessingModeLabel,
    hasHevcCodec,
    waitForProcessedUpload: (answer: Readonly<Record<string, unknown>>, options?: UploadOptions) =>
      waitForProcessedUpload(answer, withPageRequest(options)),
    uploadMediaFile: (file: File, options?: UploadOptions) =>
      uploadMediaFile(file, withPageRequest(options)),
  }),
});
