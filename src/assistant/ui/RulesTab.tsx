/*
 * Edits the ordered list of rules that say what to do with an event. A change travels upwards: a
 * control reports its new value, the row builds a changed rule with one of the `with…` helpers,
 * and the tab puts that rule in its place through replyRules.edit. Lists are copied and not
 * altered in place. Order carries meaning, since the first rule that fits decides, and the panel
 * saves the list as a whole.
 */
import {
  Button,
  Checkbox,
  Hint,
  IconButton,
  NumberField,
  Row,
  Select,
  TextField,
} from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { type Fields, finiteNumberOf, textOf } from '../../lib/read.ts';
import {
  type AiReplyRule,
  DEFAULT_AI_REPLY_RULES,
  EVENT_TYPES,
  NEW_AI_REPLY_RULE,
  REPLY_ACTIONS,
  withAction,
  withCondition,
  withEventType,
} from '../replyRules.ts';
import { replyRules } from './assistant.ts';
import styles from './RulesTab.module.css';

interface ConditionsProps {
  /**
   * Loosely typed, so a field may be absent or of another type. That is why the values below go
   * through textOf, finiteNumberOf or Boolean before a control gets them.
   */
  readonly condition: Fields;
  /**
   * Receives only the field that changed, such as { emojiOnly: true }; the row hands it to
   * withCondition together with the rule it belongs to.
   */
  onChange(condition: Fields): void;
}

interface LeastProps extends ConditionsProps {
  readonly name: 'minGiftValue' | 'minCount';
  readonly placeholder: string;
}

/**
 * Zero and "no minimum" are one and the same here. Typing 10 reports { minGiftValue: 10 };
 * clearing the field reports 0, which `|| ''` then shows as an empty field, so the placeholder
 * comes back instead of a 0.
 */
function Least({ condition, name, placeholder, onChange }: LeastProps) {
  return (
    <>
      <span>tối thiểu</span>
      <NumberField
        title={placeholder}
        placeholder={placeholder}
        value={finiteNumberOf(condition[name]) || ''}
        onChange={(least) => onChange({ [name]: least || 0 })}
      />
    </>
  );
}

/** What else must hold; each event has conditions of its own. */
function Conditions(props: ConditionsProps) {
  const { condition, onChange } = props;
  // An event type without a case of its own, known or not, gets no further controls. A new
  // condition needs a case here as well as an entry in EVENT_TYPES if its event is new.
  switch (condition.type) {
    case 'comment':
      return (
        <>
          <Checkbox
            checked={Boolean(condition.emojiOnly)}
            onChange={(emojiOnly) => onChange({ emojiOnly })}
          >
            Chỉ Emoji
          </Checkbox>
          <TextField
            aria-label="Chứa từ khoá"
            placeholder="Chứa từ khoá..."
            value={textOf(condition.textIncludes)}
            onChange={(textIncludes) => onChange({ textIncludes })}
          />
        </>
      );
    case 'gift':
      return (
        <>
          <Least {...props} name="minGiftValue" placeholder="VD: 10" />
          <span>xu</span>
        </>
      );
    case 'like':
      return <Least {...props} name="minCount" placeholder="Số tim" />;
    default:
      return null;
  }
}

interface RowProps {
  readonly rule: AiReplyRule;
  /**
   * Counted from 1, for people to read; the list itself is changed by the index, which starts at
   * 0.
   */
  readonly position: number;
  onChange(rule: AiReplyRule): void;
  onDelete(): void;
}

function AiReplyRuleRow({ rule, position, onChange, onDelete }: RowProps) {
  // A rule whose action reads as empty is shown as 'AI'. That touches the display only: the rule
  // keeps what it has until the user picks an action. The event type has no such stand-by and is
  // shown as it is.
  const [type, action] = [textOf(rule.if.type), textOf(rule.then) || 'AI'];
  return (
    <li aria-label={`Luật ${position}`}>
      <span class={styles.position}>#{position}</span>
      <span>Nếu</span>
      <div class={styles.event}>
        <Select
          title="Sự kiện"
          options={EVENT_TYPES}
          value={type}
          unlisted={type}
          onChange={(chosen) => onChange(withEventType(rule, chosen))}
        />
      </div>
      <div class={styles.conditions}>
        <Conditions
          condition={rule.if}
          onChange={(condition) => onChange(withCondition(rule, condition))}
        />
      </div>
      <span class={styles.arrow}>→</span>
      <div class={styles.action}>
        <Select
          title="Việc cần làm"
          options={REPLY_ACTIONS}
          value={action}
          unlisted={action}
          onChange={(chosen) => onChange(withAction(rule, chosen))}
        />
      </div>
      <IconButton class={styles.delete} label={`Xoá luật ${position}`} onClick={onDelete}>
        🗑️
      </IconButton>
    </li>
  );
}

/** What happens with each event: the first rule that fits decides. */
export function RulesTab() {
  // Rows are keyed by position, because nothing here gives a rule an id. After a delete the next
  // rule fills the same row, which works as the row keeps no state; state added to it would stay
  // with the position. Each edit starts from the current list: deleting index 1 of [a, b, c] gives
  // [a, c]. A new rule goes last, so those before it are tried first. The new and default rules
  // are shared constants, so a rule must be replaced and never altered in place.
  const rules = useStore(replyRules.shown);
  return (
    <>
      <Hint>
        Hệ thống kiểm tra từ trên xuống dưới: luật nào khớp đầu tiên sẽ được áp dụng cho sự kiện
        TikTok LIVE đó.
      </Hint>
      {rules.length > 0 && (
        <ol class={styles.rules}>
          {rules.map((rule, index) => (
            <AiReplyRuleRow
              key={index}
              rule={rule}
              position={index + 1}
              onChange={(changed) => replyRules.edit((now) => now.with(index, changed))}
              onDelete={() => replyRules.edit((now) => now.toSpliced(index, 1))}
            />
          ))}
        </ol>
      )}
      <Row class={styles.list}>
        <Button
          id="btnAddTikTokAiRule"
          onClick={() => replyRules.edit((now) => [...now, NEW_AI_REPLY_RULE])}
        >
          ➕ Thêm Luật Mới
        </Button>
        <Button look="quiet" onClick={() => replyRules.edit(() => DEFAULT_AI_REPLY_RULES)}>
          🔄 Dùng Bộ Luật Mặc Định
        </Button>
      </Row>
    </>
  );
}
