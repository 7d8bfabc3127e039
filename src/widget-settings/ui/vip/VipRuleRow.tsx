/*
 * Draws one VIP rule as a list item: a header with a summary and the buttons that act on the rule,
 * then its form while it is open. The row is looked up in the editor by its key on each read of
 * the store, and changes go back to the editor as a partial row, so no copy of the rule is held
 * here. The editor's source picks both the summary and the form. The fields of the form get the
 * row and its edit function through RuleContext, not through props.
 */
import { useState } from 'preact/hooks';
import { Button, classes, IconButton, Toggle } from '../../../interface/ui/kit/index.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { giftPictureUrl } from '../../../layout/giftIcons.ts';
import { firstText } from '../../../lib/otherwise.ts';
import type { VipRuleRow as Row } from '../../../rules/vip/row.ts';
import { GiftPicture } from '../GiftPicture.tsx';
import { ACTIONS, AUDIENCES, nameOf } from './choices.ts';
import { RuleContext } from './ruleFields.tsx';
import styles from './Vip.module.css';
import { VipRuleForm } from './VipRuleForm.tsx';
import type { VipEditor } from './vipEditor.ts';

/**
 * The direction that the editor's move takes, the sign on the button and its label. The const
 * assertion keeps the directions as literal types; as plain strings they would not fit the
 * editor's RowMove.
 */
const MOVES = [
  ['top', '⤒', 'Đưa lên đầu danh sách ưu tiên'],
  ['up', '↑', 'Đưa lên 1 bậc'],
  ['down', '↓', 'Đưa xuống 1 bậc'],
  ['bottom', '⤓', 'Đưa xuống cuối danh sách'],
] as const;

interface SummaryProps {
  readonly row: Row;
}

const handleOf = ({ userType, userValue }: Row) =>
  userType === 'username' && userValue ? `@${userValue.replace(/^@/, '')}` : '';

function GiftSummary({ row }: SummaryProps) {
  const { triggerType, giftName, giftId = '', actionType } = row;
  const icons = { like: '❤️', join: '🚪' };
  const names = { like: 'Thả tim', join: 'Vào phòng' };
  // Narrows the trigger to the two keys that icons and names have. With undefined the row is drawn
  // as a gift, which also covers a trigger type that is none of the three.
  const other = triggerType === 'like' || triggerType === 'join' ? triggerType : undefined;
  // A rule for everyone gets no brackets at all. Otherwise the entered name or list goes before
  // the name of the choice, so a top3 rule without a value reads "Top 3 Donate".
  const audience =
    row.userType === 'any'
      ? ''
      : firstText(row.userValue, nameOf(AUDIENCES['vip-gift-video'], row.userType));
  return (
    <>
      {other ? (
        <span aria-hidden="true">{icons[other]}</span>
      ) : (
        <GiftPicture url={giftPictureUrl(giftId)} />
      )}
      <span>
        <b>{other ? names[other] : firstText(giftName, 'Quà bất kỳ')}</b>
        {audience && <small> ({audience})</small>} → {nameOf(ACTIONS, actionType)}
      </span>
    </>
  );
}

function WelcomeSummary({ row }: SummaryProps) {
  const hasLevels = row.teamLevelFrom || row.userLevelFrom;
  return (
    <>
      <span aria-hidden="true">✨</span>
      <span>
        <b>{handleOf(row) || 'Mọi khách đủ điều kiện'}</b>
        {hasLevels && <small> • Lọc cấp</small>}
      </span>
    </>
  );
}

function LevelUpSummary({ row }: SummaryProps) {
  // Whatever isn't team_level_up is shown as an account level, the same split that the test of a
  // level-up rule makes.
  const isTeam = row.triggerType === 'team_level_up';
  return (
    <>
      <span aria-hidden="true">{isTeam ? '🛡️' : '💎'}</span>
      <span>
        <b>{isTeam ? 'Cấp Đội' : 'Lên LV'}</b> • Mẫu {firstText(row.levelUpPreset, '01')}
        <small> ({handleOf(row) || 'Mọi người'})</small>
      </span>
    </>
  );
}

/**
 * Has one entry for each VipSource, so the lookup by the editor's source finds a component. A new
 * source needs its summary here as well.
 */
const SUMMARIES = {
  'vip-gift-video': GiftSummary,
  'vip-join-effect': WelcomeSummary,
  'vip-level-up': LevelUpSummary,
};

interface RowProps {
  readonly editor: VipEditor;
  readonly ruleKey: string;
  readonly index: number;
  /**
   * Gets the row as it is edited now, unsaved changes included. Without this callback the row has
   * no test button.
   */
  onTriggerTest?: ((row: Row, index: number) => void) | undefined;
}

/** One rule in a line, with its form below while it is open. The first that matches an event plays. */
export function VipRuleRow({ editor, ruleKey, index, onTriggerTest }: RowProps) {
  const { source } = editor;
  // The editor holds a single opened key, so opening this rule closes the one that was open
  // before. The buttons below close it by opening the empty key.
  const { row, opened, unsaved } = useStore(() => ({
    row: editor.row(ruleKey),
    opened: editor.state().opened === ruleKey,
    unsaved: editor.unsaved().keys.has(ruleKey),
  }));
  // Most of a hundred rules are only read: their small buttons come with the pointer or the focus.
  const [isNear, setNear] = useState(false);
  // The key may have no row any more, as after a removal. This must stay below the hooks, which
  // have to run in the same order on every render.
  if (!row) return null;
  const Summary = SUMMARIES[source];
  // Binds the key, so that a field only has to name what it changes.
  const edit = (changes: Partial<Row>) => editor.edit(ruleKey, changes);
  const number = `#${index + 1}`;
  return (
    <li class={classes(styles.rule, !row.enabled && styles.off)} data-opened={opened}>
      <header onPointerEnter={() => setNear(true)} onFocusCapture={() => setNear(true)}>
        <button
          type="button"
          aria-expanded={opened}
          aria-label={`${number}: ${opened ? 'Thu gọn luật' : 'Mở rộng chi tiết luật'}`}
          title={opened ? 'Thu gọn luật' : 'Mở rộng chi tiết luật'}
          onClick={() => editor.open(opened ? '' : ruleKey)}
        >
          {number}
        </button>
        <Toggle
          title={`Bật luật ${number}`}
          checked={row.enabled}
          onChange={(enabled) => edit({ enabled })}
        />
        {/* biome-ignore lint/a11y: the button before it does the same for the keyboard. */}
        <div class={styles.summary} onClick={() => editor.open(opened ? '' : ruleKey)}>
          <Summary row={row} />
        </div>
        {unsaved && <i class={styles.mark} title="Chưa lưu" />}
        <span class={styles.moves}>
          {(isNear || opened) &&
            MOVES.map(([direction, sign, label]) => (
              <IconButton
                key={direction}
                label={`${number}: ${label}`}
                title={label}
                onClick={() => editor.move(ruleKey, direction)}
              >
                {sign}
              </IconButton>
            ))}
        </span>
        {onTriggerTest && (
          <Button look="quiet" onClick={() => onTriggerTest(row, index)}>
            ▶ Thử
          </Button>
        )}
        <IconButton
          label={`${number}: Xoá luật này`}
          title="Xoá luật này"
          onClick={() => editor.remove(ruleKey)}
        >
          🗑️
        </IconButton>
      </header>
      {opened && (
        <div class={styles.form}>
          <RuleContext.Provider value={{ row, edit }}>
            <VipRuleForm source={source} />
          </RuleContext.Provider>
        </div>
      )}
    </li>
  );
}
