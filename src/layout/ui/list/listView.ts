import { createSlice } from '../../../interface/ui/store.ts';
import type { LayerFilter } from '../../layerList.ts';

interface ListView {
  readonly searchQuery: string;
  readonly filter: LayerFilter;
  readonly showsEffects: boolean;
  readonly showsSource: boolean;
}

/** How the list is looked at: the same again when the user comes back to the stage. */
export const listView = createSlice<ListView>({
  searchQuery: '',
  filter: 'all',
  showsEffects: false,
  showsSource: false,
});
