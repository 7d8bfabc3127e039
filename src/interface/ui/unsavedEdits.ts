const places = new Set<() => boolean>();

/** Whoever keeps edits of the account until they are saved tells here whether there are any: they go with the sign-in. */
export function holdsEdits(hasUnsaved: () => boolean): void {
  places.add(hasUnsaved);
}

export const hasUnsavedEdits = () => [...places].some((hasUnsaved) => hasUnsaved());
