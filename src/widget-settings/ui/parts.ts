import type { ComponentType } from 'preact';

/** Finds something in a box, in the place where settings are found. */
export interface BoxSearch {
  readonly label: string;
  readonly placeholder: string;
  query(): string;
  find(query: string): void;
  /** How much was found: "11/40". */
  found(): string;
}

/** Something that no field can say, mostly a list of the widget's own. */
export interface SettingsBox {
  /**
   * Under a heading of the schema's groups the box stands below their fields. Any other is a group by itself, behind
   * the box before it, or first.
   */
  readonly title: string;
  /** Compact beside the stage. */
  readonly Content: ComponentType<{ readonly compact: boolean }>;
  /** The layer's settings that are edited here. Those that have a field show it only to a search. */
  readonly keys?: readonly string[];
  /** In the dialog, while the box is being read. */
  readonly search?: BoxSearch;
  /** Ways into the box, below its title in the list of groups, where there is room. */
  readonly Ways?: ComponentType;
  /** How many entries it has. */
  count?(): number;
  /** Whether something in it waits for a save of its own. */
  isUnsaved?(): boolean;
}

export interface LayerParts {
  readonly boxes?: readonly SettingsBox[];
  /** What stands beside the control of a field, by its key: a way to hear what it says. */
  readonly tools?: Readonly<Record<string, ComponentType>>;
  /** The widget as its settings make it, in the dialog before the overlay itself. */
  readonly Picture?: ComponentType;
  /** Tries the widget out: below the overlay in the dialog, first in the drawer. */
  readonly TryOut?: ComponentType;
  /** Draws the widget in a few strokes from its settings. Without it, a card tells where it stands. */
  readonly Sketch?: ComponentType<{ readonly layerId: string }>;
  /** What the boxes need of the service. Runs each time that the settings open. */
  load?(): void;
}
