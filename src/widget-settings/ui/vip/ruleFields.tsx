/** The controls of a rule's form, each bound to one field of its row. */
import { createContext } from 'preact';
import { useContext } from 'preact/hooks';
import {
  NumberField,
  type Option,
  Select,
  SettingLabel,
  SettingRow,
  TextField,
  Toggle,
} from '../../../interface/ui/kit/index.ts';
import { finiteNumberOf, textOf } from '../../../lib/read.ts';
import type { VipRuleRow } from '../../../rules/vip/row.ts';
import { nameOf } from './choices.ts';

interface RuleForm {
  readonly row: VipRuleRow;
  edit(changes: Partial<VipRuleRow>): void;
}

/** The rule whose form this is. */
export const RuleContext = createContext<RuleForm | undefined>(undefined);

/**
 * Each control gets its rule through this, so one that is drawn outside a RuleContext provider
 * throws at once instead of showing and editing nothing.
 */
export function useRule(): RuleForm {
  const form = useContext(RuleContext);
  if (!form) throw new Error('A field of a rule stands in its form.');
  return form;
}

/** The fields that hold such a value. */
type FieldOf<Value> = {
  /**
   * Asks whether Value fits into the field. The -? takes away the optional mark, since optional
   * fields would otherwise add undefined to the resulting union of keys.
   */
  [Key in keyof VipRuleRow]-?: Value extends VipRuleRow[Key] ? Key : never;
}[keyof VipRuleRow];
type NumberKey = FieldOf<number | string>;

/** The fields that hold a text, be it any or one of a few. */
type TextKey = {
  /**
   * The test runs the other way round here: the field may hold nothing but text. A field typed as
   * a few literals counts, one that also takes numbers doesn't.
   */
  [Key in keyof VipRuleRow]-?: VipRuleRow[Key] extends string | undefined ? Key : never;
}[keyof VipRuleRow];

interface FieldProps<Field extends keyof VipRuleRow> {
  readonly field: Field;
  readonly label: string;
}

/** Whether a save would write the field. A new rule has nothing that it differs from. */
export const isChanged = (row: VipRuleRow, field: keyof VipRuleRow) =>
  row._originalRow !== undefined && row[field] !== row._originalRow[field];

/**
 * Joins a control to its field: the current value, a setter, and the props that SettingRow takes
 * as they are. RuleLevels calls it twice for one row, so the label and the unsaved mark are kept
 * apart from value and set.
 */
function useField({ field, label }: FieldProps<keyof VipRuleRow>) {
  const { row, edit } = useRule();
  return {
    value: row[field],
    // Changes this one field; the editor lays it over the rest of the row. The compiler doesn't
    // match the kind of value with the field here, so the key types of the controls have to keep a
    // switch away from a text field.
    set: (value: string | number | boolean) => edit({ [field]: value }),
    texts: { label: <SettingLabel text={label} />, unsaved: isChanged(row, field) },
  };
}

interface NumberProps extends FieldProps<NumberKey> {
  /** Shows when the rule has none. */
  readonly otherwise?: number;
  readonly placeholder?: string;
  readonly min?: number;
  readonly max?: number;
  readonly step?: number;
}

/**
 * The fallback steps in only for a missing value, so a stored 0 stays 0. It is merely shown: the
 * row gets a number when someone enters one.
 */
export function RuleNumber({ field, label, otherwise, ...rest }: NumberProps) {
  const { value, set, texts } = useField({ field, label });
  return (
    <SettingRow {...texts}>
      <NumberField {...rest} value={finiteNumberOf(value ?? otherwise) ?? ''} onChange={set} />
    </SettingRow>
  );
}

interface RangeProps {
  readonly label: string;
  readonly from: NumberKey;
  readonly to: NumberKey;
}

/**
 * The placeholders below repeat these limits as what an open side stands for, so change them
 * together.
 */
const LEVELS = { min: 1, max: 1000 };

/** Two levels with everything between them. An empty one leaves its side open. */
export function RuleLevels({ label, from, to }: RangeProps) {
  const lower = useField({ field: from, label });
  const upper = useField({ field: to, label });
  // Both ends share one row and thus one mark: a change of either sets it.
  const unsaved = lower.texts.unsaved || upper.texts.unsaved;
  const shown = (value: unknown) => finiteNumberOf(value) ?? '';
  return (
    <SettingRow label={label} unsaved={unsaved}>
      <span>Từ</span>
      <NumberField
        {...LEVELS}
        title={`${label} Từ`}
        placeholder="1"
        value={shown(lower.value)}
        onChange={lower.set}
      />
      <span>Đến</span>
      <NumberField
        {...LEVELS}
        id={`${to}-of-rule`}
        title={`${label} Đến`}
        placeholder="1000"
        value={shown(upper.value)}
        onChange={upper.set}
      />
    </SettingRow>
  );
}

interface ChoiceProps extends FieldProps<TextKey> {
  readonly options: readonly Option[];
}

/**
 * A value outside the options is put into words by nameOf, so "studio_frame" reads "Hiệu Ứng AI
 * Studio" and doesn't look like an empty choice.
 */
export function RuleChoice({ field, label, options }: ChoiceProps) {
  const { value, set, texts } = useField({ field, label });
  return (
    <SettingRow {...texts}>
      <Select<string>
        options={options}
        value={textOf(value)}
        // Other editors may know more.
        unlisted={nameOf(options, textOf(value))}
        onChange={set}
      />
    </SettingRow>
  );
}

interface TextProps extends FieldProps<TextKey> {
  readonly placeholder?: string;
}

export function RuleText({ field, label, ...rest }: TextProps) {
  const { value, set, texts } = useField({ field, label });
  return (
    <SettingRow {...texts}>
      <TextField {...rest} value={textOf(value)} onChange={set} />
    </SettingRow>
  );
}

/**
 * Only a real true shows as on; a missing value shows as off.
 */
export function RuleSwitch(props: FieldProps<FieldOf<boolean>>) {
  const { value, set, texts } = useField(props);
  return (
    <SettingRow {...texts}>
      <Toggle checked={value === true} onChange={set} />
    </SettingRow>
  );
}
