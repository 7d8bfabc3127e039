import type { ComponentType } from 'preact';

/** Something that no field can say, mostly a list of the widget's own. */
export interface SettingsBox {
  /** Under a heading of the schema's groups the box stands below their fields. Any other is a group by itself, first. */
  readonly title: string;
  readonly Content: ComponentType;
  /** The layer's settings that are edited here: they have no field. */
  readonly keys?: readonly string[];
  /** How many entries it has. */
  count?(): number;
  /** Whether something in it waits for a save of its own. */
  isUnsaved?(): boolean;
}

export interface LayerParts {
  readonly boxes?: readonly SettingsBox[];
  /** What stands beside the control of a field, by its key: a way to hear what it says. */
  readonly tools?: Readonly<Record<string, ComponentType>>;
  /** Tries the widget out: below the overlay in the dialog, first in the drawer. */
  readonly TryOut?: ComponentType;
  /** Draws the widget in a few strokes from its settings. Without it, a card tells where it stands. */
  readonly Sketch?: ComponentType<{ readonly layerId: string }>;
  /** What the boxes need of the service. Runs each time that the settings open. */
  load?(): void;
}
