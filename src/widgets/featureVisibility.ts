/** What the 3D backgrounds and world games of the service can be recognised by, in every list that names them. */
export interface NavigationItem {
  readonly id?: string;
  readonly routeKey?: string;
  readonly pagePath?: string;
}

const backgroundPresetIds: readonly string[] = Object.freeze([
  'sannhay',
  'chua',
  'tutien',
  'cauca',
  'dabong',
  'vuonga',
  'meotom',
]);

function isHiddenBackgroundItem(item: NavigationItem | null | undefined): boolean {
  if (!item) return false;
  return (
    item.routeKey === 'nav:overlay-background' ||
    backgroundPresetIds.some((id) => item.id === id || item.pagePath === `/admin/${id}/`)
  );
}

/** What the desk leaves out wherever one can navigate. No setting changes it. */
export const FEATURE_VISIBILITY = Object.freeze({
  overlayBackgroundsHidden: true,
  backgroundPresetIds,
  isHiddenBackgroundItem,
});
