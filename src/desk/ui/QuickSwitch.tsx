/*
 * Frames two ways to find something in one dialog: the search and the map. The open tab is not
 * local state: it comes in from the view store, and choosing a tab calls openQuickSwitch with its
 * id. Only the text of the search is kept here.
 */
import { useState } from 'preact/hooks';
import { closeDialog, openQuickSwitch } from '../../interface/ui/dialogs.ts';
import { Dialog, TabBar } from '../../interface/ui/kit/index.ts';
import { NAV_ITEMS } from '../../interface/ui/navigation.ts';
import type { QuickSwitchView } from '../../interface/ui/view.ts';
import { DeskMap } from './DeskMap.tsx';
import { QuickSearch } from './QuickSearch.tsx';

/**
 * The ids are compared with the tab prop below. The key names in the labels are plain text and
 * don't follow a changed shortcut.
 */
const TABS = [
  {
    id: 'search',
    label: '🔍 Tìm nhanh tính năng (Ctrl+K)',
    button: { id: 'quickSwitchTabSearch' },
  },
  {
    id: 'shortcuts',
    label: `🗺️ Sơ đồ ${NAV_ITEMS.length} mục & Bảng phím tắt (F1)`,
    button: { id: 'quickSwitchTabShortcuts' },
  },
] as const;

/** Finds any function of the desk in two keys, or shows where everything is. */
export function QuickSwitch({ tab, query: initial }: QuickSwitchView) {
  // Held here because QuickSearch is unmounted while the map shows; its text is there again on
  // return, though its highlight starts at the top. The initial value counts only at mount.
  const [query, setQuery] = useState(initial);
  return (
    <Dialog
      id="quickSwitchModal"
      closeId="closeQuickSwitchBtn"
      title="Tìm nhanh"
      width={860}
      place="top"
      onClose={() => closeDialog('quick-switch')}
      header={
        <TabBar
          label="Cách tìm"
          choices={TABS}
          selected={tab}
          onSelect={openQuickSwitch}
          panelId="quickSwitchPanel"
        />
      }
    >
      <div id="quickSwitchPanel" role="tabpanel" aria-label="Tìm nhanh">
        {tab === 'search' ? <QuickSearch query={query} onQuery={setQuery} /> : <DeskMap />}
      </div>
    </Dialog>
  );
}
