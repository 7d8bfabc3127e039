/*
 * Shows the rules of one VIP widget as a list that is added to, checked and saved as a whole. The
 * rows and their edits live in the editor object for the widget, and this component only reads it
 * through the store and calls its methods. The list appears once the event rules are loaded, since
 * it is built from them. Adding a rule, or a check that fails, is followed by a scroll to the rule
 * that is open.
 */
import { useRef } from 'preact/hooks';
import { eventRules, loadEventRules } from '../../../interface/ui/eventRules.ts';
import { Button, Failure, Hint, Row } from '../../../interface/ui/kit/index.ts';
import { useStore } from '../../../interface/ui/store.ts';
import type { NewRowOptions } from '../../../rules/vip/createRow.ts';
import type { VipRuleRow as RuleRow } from '../../../rules/vip/row.ts';
import { SaveBar } from '../SaveBar.tsx';
import styles from './Vip.module.css';
import { VipRuleRow } from './VipRuleRow.tsx';
import { type VipEditor, type VipSource, vipEditors } from './vipEditor.ts';

const TITLES: Readonly<Record<VipSource, string>> = {
  'vip-gift-video': '🎬 Danh Sách Luật Phát Video Theo Quà Tặng VIP',
  'vip-join-effect': '✨ Danh Sách Luật Chào Mừng Khách VIP Vào Phòng',
  'vip-level-up': '📜 Danh Sách Luật Chúc Mừng Lên Cấp Chi Tiết',
};

interface AddButtonsProps {
  readonly source: VipSource;
  /**
   * Without options the rule starts from the editor's defaults. Level-ups pass a trigger, because
   * they have one button for each kind of level.
   */
  onAdd(options?: NewRowOptions): void;
}

/**
 * The handlers are wrapped in arrow functions so that the click event is not handed to onAdd as
 * its options.
 */
function AddButtons({ source, onAdd }: AddButtonsProps) {
  if (source !== 'vip-level-up') {
    return (
      <Button id="btnAddVipEventRule" onClick={() => onAdd()}>
        ➕ Thêm Luật Mới
      </Button>
    );
  }
  return (
    <>
      <Button onClick={() => onAdd({ triggerType: 'gifter_level_up' })}>➕ Thêm Luật Lên LV</Button>
      <Button onClick={() => onAdd({ triggerType: 'team_level_up' })}>➕ Thêm Luật Cấp Đội</Button>
    </>
  );
}

/** How the last save went, and what the list was turned into when it was read. */
function Told({ editor }: { readonly editor: VipEditor }) {
  // A refusal is shown whatever its cause, but the reload button comes only with a conflict. The
  // hint on converted rules is shown only when at least one was converted.
  const { refusal, isConflict, converted } = useStore(() => ({
    refusal: editor.state().refusal,
    isConflict: editor.state().isConflict,
    converted: editor.converted(),
  }));
  return (
    <>
      {converted > 0 && (
        <Hint>
          ℹ️ Đã tự động chuẩn hoá {converted} luật tạo từ phiên bản App cũ sang định dạng chuẩn của
          Overlay (đang để Tắt an toàn — hãy kiểm tra, bật những luật cần dùng rồi bấm “💾 Lưu Danh
          Sách Luật”).
        </Hint>
      )}
      {refusal && (
        <p role="alert" class={styles.refusal}>
          <span>❌ {refusal}</span>
          {isConflict && <Button onClick={editor.reload}>🔄 Tải lại</Button>}
        </p>
      )}
    </>
  );
}

interface EditorProps {
  readonly sourceWidget: VipSource;
  onTriggerTest?(row: RuleRow, index: number): void;
}

/** The rules of a VIP widget, in the order in which they are tried. They have a save of their own. */
export function VipRuleEditor({ sourceWidget, onTriggerTest }: EditorProps) {
  // Looked up and not created, so each render for the same widget works with the same editor and
  // its unsaved edits.
  const editor = vipEditors[sourceWidget];
  // Only the keys of the rows are taken here. Each VipRuleRow gets the editor along with its key
  // and index, so the list passes no row contents down.
  const { keys, saving, unsaved, loaded, failure } = useStore(() => ({
    keys: editor.rows().map(([key]) => key),
    saving: editor.state().saving,
    unsaved: editor.unsaved().any,
    loaded: eventRules.get().loaded,
    failure: eventRules.get().failure,
  }));
  const list = useRef<HTMLOListElement>(null);

  /** A rule that was opened by itself may be far below. */
  function goToOpened() {
    // The rule has only just been added or opened in the editor, and its element is not in the
    // page until the next render. Waiting for a frame gives that render time to happen.
    requestAnimationFrame(() => {
      const opened = list.current?.querySelector('[data-opened="true"]');
      opened?.scrollIntoView({ block: 'nearest' });
      // The scroll is already done on the line above. Without preventScroll the browser could
      // scroll again to bring the button into view.
      opened?.querySelector('button')?.focus({ preventScroll: true });
    });
  }

  // A failure replaces the list only while nothing is loaded. If a later load fails, the rules
  // stay on screen with their edits.
  if (!loaded) {
    return failure ? (
      <Failure title="Không tải được luật hiện tại" onRetry={loadEventRules}>
        {failure}
      </Failure>
    ) : (
      <p role="status">Đang tải luật hiện tại. Nếu tải lỗi, mở lại mục này để thử lại.</p>
    );
  }
  return (
    <div id={`nativeVipRuleEditor_${sourceWidget}`}>
      <h3>
        {TITLES[sourceWidget]} ({keys.length})
      </h3>
      <Row class={styles.tools}>
        <AddButtons
          source={sourceWidget}
          onAdd={(options) => {
            editor.add(options);
            goToOpened();
          }}
        />
        <SaveBar
          id={`btnSaveVipRules_${sourceWidget}`}
          label="💾 Lưu Danh Sách Luật"
          {...{ unsaved, saving }}
          onSave={() => {
            // Nothing is sent unless the check passes. When it does not, the view moves to the
            // opened rule so that the user sees what to correct.
            if (editor.check()) editor.save();
            else goToOpened();
          }}
          onGiveUp={editor.giveUp}
        />
      </Row>
      <Told editor={editor} />
      {keys.length === 0 && (
        <Hint>
          Chưa có luật nào. Bấm “➕ Thêm Luật” để tạo điều kiện và tải video/khung hiệu ứng lên.
        </Hint>
      )}
      <ol ref={list} class={styles.rules}>
        {keys.map((key, index) => (
          <VipRuleRow key={key} {...{ editor, index, onTriggerTest }} ruleKey={key} />
        ))}
      </ol>
    </div>
  );
}
