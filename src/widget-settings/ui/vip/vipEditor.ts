/** The rules of a VIP widget as they are edited. They belong to the account, not to a view: closing drops nothing. */

import { tenantPathPrefix } from '../../../interface/ui/desk.ts';
import {
  eventRules,
  loadEventRules,
  saveEventRulesMerged,
} from '../../../interface/ui/eventRules.ts';
import { showShortcutToast } from '../../../interface/ui/notices.ts';
import { requestJson } from '../../../interface/ui/request.ts';
import { accountSignal, createSlice } from '../../../interface/ui/store.ts';
import { holdsEdits } from '../../../interface/ui/unsavedEdits.ts';
import { messageOf } from '../../../lib/failure.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { type EventRule, ownerOf } from '../../../rules/rule.ts';
import { type NewRowOptions, vgvCreateRow } from '../../../rules/vip/createRow.ts';
import {
  type EditedRows,
  type KeyedRow,
  readRows,
  rowsOnto,
  type UnsavedRows,
  unsavedRows,
  writeRows,
} from '../../../rules/vip/editedRows.ts';
import { migrateLegacyAppVipRules } from '../../../rules/vip/legacyRules.ts';
import type { VipRuleRow } from '../../../rules/vip/row.ts';
import { type RowMove, vgvMoveRow, vgvValidateRow } from '../../../rules/vip/rowList.ts';
import { syncStudioRuleAssignments } from '../../../rules/vip/sourceRules.ts';

export type VipSource = 'vip-gift-video' | 'vip-join-effect' | 'vip-level-up';

/** What is saved there, as the confirmation names it. */
const KINDS: Readonly<Record<VipSource, string>> = {
  'vip-gift-video': 'Video Quà VIP',
  'vip-join-effect': 'Vào Phòng VIP',
  'vip-level-up': 'Chúc Mừng Lên Cấp',
};

interface EditorState {
  /** Missing as long as the rows are the account's own. */
  readonly edited: EditedRows | undefined;
  /** The row whose form is open. */
  readonly opened: string;
  readonly saving: boolean;
  /** Why the last save failed. */
  readonly refusal: string;
  /** The web has changed the same rules: only with a look at them can they be saved. */
  readonly isConflict: boolean;
}

const CALM = { refusal: '', isConflict: false };

export type VipEditor = ReturnType<typeof createVipEditor>;

export function createVipEditor(source: VipSource) {
  const slice = createSlice<EditorState>({
    edited: undefined,
    opened: '',
    saving: false,
    ...CALM,
  });

  let read: EditedRows = { start: [], rows: [] };
  function list(): EditedRows {
    const { rules } = eventRules.get();
    if (read.start !== rules) read = readRows(source, rules);
    return slice.get().edited ?? read;
  }

  let known: { readonly of: EditedRows; readonly unsaved: UnsavedRows } | undefined;
  function unsaved(): UnsavedRows {
    const of = list();
    if (known?.of !== of) known = { of, unsaved: unsavedRows(source, of) };
    return known.unsaved;
  }
  holdsEdits(() => unsaved().any);

  function setRows(rows: readonly KeyedRow[], more: Partial<EditorState> = {}) {
    slice.set({ edited: { ...list(), rows }, ...CALM, ...more });
  }

  function take(rules: readonly EventRule[], sent: readonly KeyedRow[] = []) {
    const edited = rowsOnto(source, list(), rules, sent);
    slice.set({ edited: unsavedRows(source, edited).any ? edited : undefined, ...CALM });
  }

  /** The service rewrites the effect studio's rules by their assignments. */
  function syncStudio({ start, rows }: EditedRows, account: AbortSignal) {
    const prefix = tenantPathPrefix();
    return syncStudioRuleAssignments(
      source,
      rows.map(([, row]) => row),
      start,
      async (path, method, body) => {
        account.throwIfAborted();
        return requestJson(`${prefix}${path}`, method, body);
      },
    );
  }

  return {
    source,
    state: slice.get,
    rows: () => list().rows,
    /** How many rules of an older desk were read, which a save brings up to date. */
    converted: () =>
      migrateLegacyAppVipRules(list().start.filter((rule) => ownerOf(rule) === source))
        .migratedCount,
    row: (key: string) => list().rows.find(([own]) => own === key)?.[1],
    unsaved,

    open(key: string) {
      slice.set({ opened: key });
    },
    edit(key: string, changes: Partial<VipRuleRow>) {
      const { rows } = list();
      setRows(rows.map(([own, row]) => [own, own === key ? { ...row, ...changes } : row]));
    },
    add(options: NewRowOptions = {}) {
      const row = vgvCreateRow(source, options);
      setRows([...list().rows, [row.id, row]], { opened: row.id });
    },
    move(key: string, direction: RowMove) {
      const { rows } = list();
      const keys = new Map(rows.map(([own, row]) => [row, own]));
      const index = rows.findIndex(([own]) => own === key);
      const moved = vgvMoveRow([...keys.keys()], index, direction);
      setRows(moved.map((row) => [keys.get(row) ?? row.id, row]));
    },
    remove(key: string) {
      setRows(list().rows.filter(([own]) => own !== key));
    },

    giveUp() {
      slice.set({ edited: undefined, ...CALM });
    },
    /** Shows what the web has changed below the edits, which stay: from then on they may be saved. */
    async reload(): Promise<void> {
      await loadEventRules();
      const { rules, failure } = eventRules.get();
      if (failure) slice.set({ refusal: failure });
      else take(rules);
    },
    /** Another form of this desk has written these rules: that is no change of the web's. */
    follow(stored: readonly EventRule[], rules: readonly EventRule[]) {
      const { edited } = slice.get();
      const { rows } = readRows(source, stored);
      if (edited && !unsavedRows(source, { ...edited, rows }).any) take(rules);
    },

    /** Whether the rows can be saved. The first one that can't is open then. */
    check(): boolean {
      for (const [index, [key, row]] of list().rows.entries()) {
        const refusal = vgvValidateRow(row, index);
        if (!refusal) continue;
        slice.set({ refusal, isConflict: false, opened: key });
        return false;
      }
      return true;
    },

    async save(): Promise<void> {
      const account = accountSignal();
      const sent = list();
      const { rows } = sent;
      slice.set({ saving: true, ...CALM });
      try {
        const rules = await saveEventRulesMerged(
          () => writeRows(source, sent),
          sent.start,
          () => syncStudio(sent, account),
        );
        if (!rules) return;
        take(rules, rows);
        showShortcutToast(`✅ Đã lưu ${rows.length} luật ${KINDS[source]}!`);
      } catch (failure) {
        const refusal = messageOf(failure) || 'Lỗi khi lưu luật VIP';
        const isConflict = failure instanceof Refusal && failure.status === 409;
        slice.set({ refusal, isConflict });
        showShortcutToast(refusal);
      } finally {
        if (!account.aborted) slice.set({ saving: false });
      }
    },
  };
}

export const vipEditors: Readonly<Record<VipSource, VipEditor>> = {
  'vip-gift-video': createVipEditor('vip-gift-video'),
  'vip-join-effect': createVipEditor('vip-join-effect'),
  'vip-level-up': createVipEditor('vip-level-up'),
};
