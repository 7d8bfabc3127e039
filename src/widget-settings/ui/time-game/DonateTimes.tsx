/*
 * Edits the list of donation amounts that add time to the clock or take it away. The list is read
 * from the layer's settings, and each change writes a whole new list through setWidgetField, so
 * the rows are redrawn from the stage and hold no copy. A refusal of the last save is matched to
 * its row and marks the field at fault.
 */
import {
  Button,
  IconButton,
  NumberField,
  Select,
  TextField,
} from '../../../interface/ui/kit/index.ts';
import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { type Fields, fieldsOf, finiteNumberOf } from '../../../lib/read.ts';
import { layerSettings } from '../../../widgets/layerSettings.ts';
import { refusalOf, setWidgetField } from '../settings.ts';
import styles from './TimeGame.module.css';

const KEY = 'donateTimeRules';
/**
 * Also what a row shows when its amount or time can't be read. That is for display only: the rule
 * itself changes when the field is edited.
 */
const NEW_RULE = { amount: 10_000, direction: 'add', time: '00:01:00' };

const DIRECTIONS = [
  ['add', 'Cộng'],
  ['subtract', 'Trừ'],
] as const;

/** What a bank donation of exactly this amount does to the clock. */
export function DonateTimes() {
  // Passes each entry through fieldsOf, since the rows below check the type of every value
  // themselves.
  const rules = useStore(() =>
    layerSettings('time-game', stage.get().layout)[KEY].map((rule) => fieldsOf(rule)),
  );
  const refused = useStore(() => refusalOf('time-game'));
  const write = (next: readonly Fields[]) => setWidgetField('time-game', KEY, next);

  return (
    <div class={styles.donations}>
      <h3>
        🏦 Luật Cộng/Trừ Giờ Theo Tiền Donate Ngân Hàng ({rules.length})
        <Button look="quiet" onClick={() => write([...rules, NEW_RULE])}>
          ➕ Thêm mốc tiền
        </Button>
      </h3>
      {rules.length === 0 && (
        <p>
          Chưa có mốc tiền Donate ngân hàng cộng giờ — bấm "➕ Thêm mốc tiền" nếu muốn chuyển khoản
          tự cộng giờ.
        </p>
      )}
      {rules.map((rule, index) => {
        // Replaces one rule in a copy of the list and keeps the rule's other fields, so the list
        // in the store is never changed in place.
        const edit = (change: Fields) => write(rules.with(index, { ...rule, ...change }));
        // Matches the full path of a setting: "donateTimeRules.1.amount" marks the amount in the
        // second row and nothing else. The data-setting attributes below are built in the same
        // form.
        const isRefused = (name: string) => refused?.at === `${KEY}.${index}.${name}`;
        return (
          <div key={index} class={styles.donation}>
            <Select
              title="Cộng hoặc trừ giờ"
              options={DIRECTIONS}
              value={rule.direction === 'subtract' ? 'subtract' : 'add'}
              onChange={(direction) => edit({ direction })}
            />
            <span>Đúng</span>
            <div data-setting={`${KEY}.${index}.amount`}>
              <NumberField
                title="Số tiền"
                unit="đ"
                step={10_000}
                min={0}
                aria-invalid={isRefused('amount')}
                value={finiteNumberOf(rule.amount) ?? NEW_RULE.amount}
                onChange={(amount) => edit({ amount: amount || 0 })}
              />
            </div>
            <span>Giờ</span>
            <div data-setting={`${KEY}.${index}.time`}>
              <TextField
                aria-label="Thời gian HH:MM:SS"
                placeholder="HH:MM:SS"
                aria-invalid={isRefused('time')}
                value={typeof rule.time === 'string' ? rule.time : NEW_RULE.time}
                onChange={(time) => edit({ time })}
              />
            </div>
            <IconButton label="Xoá mốc tiền này" onClick={() => write(rules.toSpliced(index, 1))}>
              🗑️
            </IconButton>
          </div>
        );
      })}
    </div>
  );
}
