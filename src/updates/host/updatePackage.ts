/** What the updater needs of the program that downloads, verifies and installs new versions. */
export interface UpdatePackage {
  /** Ends with the feed's answer. The download that may follow from it tells of itself by events. */
  check(): Promise<void>;
  /** Starts the installer, which starts the new version, and asks the app to quit. */
  install(): void;
}

export interface UpdateOffer {
  readonly version: string;
  readonly releaseNotes: string;
  readonly releaseDate: string;
}

export interface DownloadProgress {
  readonly percent: number;
  readonly transferred: number;
  readonly total: number;
  readonly bytesPerSecond: number;
}

export interface UpdateEvents {
  checking(): void;
  available(offer: UpdateOffer): void;
  notAvailable(): void;
  progress(progress: DownloadProgress): void;
  downloaded(version: string): void;
  failed(error: Error): void;
}

export type LoadUpdatePackage = (feedUrl: string, events: UpdateEvents) => Promise<UpdatePackage>;
