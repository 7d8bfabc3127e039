/*
 * Draws one setting from its schema entry and writes each change to the widget's config.
 * `SettingField` parts buttons from values; `ValueRow` reads value, unsaved state and refusal from
 * the store and hands the value down, so the controls keep no copy of the setting themselves.
 * Images go to `MediaSetting`, selects with a gallery to `PictureChoice`, and the rest to
 * `Control`, which picks the input by type. Offered values and typed ones end in the same
 * `onChange`.
 */
import type { ComponentType } from 'preact';
import {
  Button,
  ColorField,
  NumberField,
  SearchSelect,
  Select,
  SettingLabel,
  SettingRow,
  TextArea,
  TextField,
  Toggle,
  useTyped,
} from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { textOf } from '../../lib/read.ts';
import { fontCatalogue } from '../../widgets/fontCatalogue.ts';
import {
  keysOf,
  type SelectOption,
  type SettingsField,
  SIDE_EFFECT_OPTIONS,
  type SettingField as ValueField,
} from '../../widgets/schemas/settingsSchema.ts';
import { galleryOf } from '../choicePictures.ts';
import { MediaSetting } from './MediaSetting.tsx';
import { PictureChoice } from './PictureChoice.tsx';
import { restartClock } from './restartClock.ts';
import styles from './SettingField.module.css';
import { refusalOf, settingOf, settingsSave, setWidgetField, unsavedFields } from './settings.ts';

interface SettingFieldProps<Field extends SettingsField = SettingsField> {
  readonly layerId: string;
  readonly field: Field;
  /** What is searched for: it is marked in the label. */
  readonly query?: string | undefined;
  /** Stands beside the text: a way to hear it. */
  readonly Tool?: ComponentType | undefined;
}

interface ControlProps {
  readonly field: ValueField;
  readonly value: unknown;
  readonly Tool?: ComponentType | undefined;
  onChange(value: unknown): void;
}

/** What one finds at a glance. */
const SHORT_LIST = 12;

/**
 * An effect field takes the shared list, a select its own. The key decides about fonts: one that
 * contains "font" in upper or lower case, such as `titleFont`, gets its options by way of the font
 * catalogue, together with the current value.
 */
function optionsOf(field: ValueField, value: string): readonly SelectOption[] {
  if (field.type === 'effect') return SIDE_EFFECT_OPTIONS;
  const options = field.type === 'select' ? field.options : [];
  return /font/i.test(field.key) ? fontCatalogue.withCurrent(options, value) : options;
}

function TextControl({ field, value, Tool, onChange }: ControlProps) {
  const typed = useTyped(textOf(value), onChange);
  if (field.type === 'textarea') return <TextArea {...typed} />;
  // The label, not the type, tells a time field, so rewording "HH:MM:SS" in a schema changes how
  // the input looks.
  const isTime = field.label.includes('HH:MM:SS');
  return <TextField {...typed} class={isTime ? styles.time : ''} after={Tool && <Tool />} />;
}

function Control({ field, value, Tool, onChange }: ControlProps) {
  switch (field.type) {
    case 'checkbox':
      // Strict on purpose of type: a text such as "true" or a number 1 shows as off.
      return <Toggle checked={value === true} onChange={onChange} />;
    case 'number':
      // A value that is no number shows as an empty input. Emptying the input stores 0, unless the
      // field allows an empty number, in which case '' is stored.
      return (
        <NumberField
          value={typeof value === 'number' ? value : ''}
          min={field.min}
          max={field.max}
          onChange={(entry) => onChange(entry === '' && !field.allowEmptyNumber ? 0 : entry)}
        />
      );
    case 'color':
      return <ColorField value={textOf(value)} onChange={onChange} />;
    case 'select':
    case 'effect': {
      const options = optionsOf(field, textOf(value));
      // Up to 12 options make a plain select; from the 13th on the list can be searched.
      const List = options.length > SHORT_LIST ? SearchSelect : Select;
      // The web may know more choices.
      return (
        <List {...{ options, onChange }} value={textOf(value)} unlisted={textOf(value) || '–'} />
      );
    }
    // The input wants the form YYYY-MM-DDTHH:MM, which is 16 characters, so seconds and whatever
    // follows them are cut off for display.
    case 'datetime':
      return (
        <TextField type="datetime-local" value={textOf(value).slice(0, 16)} onChange={onChange} />
      );
    default:
      return <TextControl {...{ field, value, Tool, onChange }} />;
  }
}

/** Values that are one click away. */
function Offers({ field: { type, offers = [] }, value, onChange }: ControlProps) {
  // The offer is passed on as it is, so a number stays a number; the text form serves only for
  // key, title, colour and comparison.
  return offers.map((offer) => (
    <button
      key={`${offer}`}
      type="button"
      class={type === 'color' ? styles.swatch : styles.offer}
      aria-pressed={textOf(value).toLowerCase() === `${offer}`}
      title={`${offer}`}
      style={{ background: type === 'color' ? `${offer}` : '' }}
      onClick={() => onChange(offer)}
    >
      {type !== 'color' && offer}
    </button>
  ));
}

/** A sentence needs the whole line. */
const isSentence = ({ type, default: text }: ValueField) =>
  type === 'textarea' || (type === 'text' && text.length > 24);

function ValueRow({ layerId, field, query, Tool }: SettingFieldProps<ValueField>) {
  const { key } = field;
  const { value, unsaved, error } = useStore(() => {
    const refused = refusalOf(layerId);
    // A row counts as unsaved when any key that `keysOf` gives for the field was edited. The
    // refusal has to name exactly this key: one at `items.0` marks the group, which compares only
    // the part before the dot, but shows no error in the row `items`.
    return {
      value: settingOf<ValueField>(layerId, field),
      unsaved: keysOf(field).some((own) => unsavedFields(layerId).has(own)),
      error: refused?.at === key ? refused.reason : undefined,
    };
  });
  const label = <SettingLabel text={field.label} query={query} />;
  const onChange = (entered: unknown) => setWidgetField(layerId, key, entered);

  const gallery = galleryOf(layerId, key);
  // `MediaSetting` builds its own row, so images leave before the common one is made.
  if (field.type === 'image') {
    return <MediaSetting {...{ layerId, field, label, unsaved, onChange }} value={textOf(value)} />;
  }
  return (
    <SettingRow {...{ label, unsaved, error }} wide={isSentence(field)}>
      <Offers {...{ field, value, onChange }} />
      {gallery && field.type === 'select' ? (
        <PictureChoice
          {...{ gallery, onChange }}
          title={field.label}
          options={field.options}
          value={textOf(value)}
        />
      ) : (
        <Control {...{ field, value, Tool, onChange }} />
      )}
    </SettingRow>
  );
}

function ButtonRow({
  field,
  query,
}: SettingFieldProps<Extract<SettingsField, { readonly type: 'button' }>>) {
  // The clock cannot be restarted from here while a settings save is running.
  const busy = useStore(() => settingsSave.get().running > 0);
  return (
    <SettingRow label={<SettingLabel text={field.label} query={query} />}>
      <Button look="danger" disabled={busy} onClick={() => restartClock(field)}>
        {field.buttonLabel}
      </Button>
    </SettingRow>
  );
}

/** One setting, as its schema says. */
export function SettingField({ field, ...rest }: SettingFieldProps) {
  return (
    <div data-setting={field.key}>
      {field.type === 'button' ? (
        <ButtonRow {...rest} field={field} />
      ) : (
        <ValueRow {...rest} field={field} />
      )}
    </div>
  );
}
