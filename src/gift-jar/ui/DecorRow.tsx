/*
 * Shows one piece of decor as a list row with buttons, and below it the fields of the piece when
 * it is selected. The row keeps no state of its own: values come from the layer, the selection
 * from the designer store, and changes go out through decor.edit and decor.remove. All of these
 * address the piece by its position in the list. Each edit names just the fields that change.
 */
import {
  IconButton,
  NumberField,
  type Option,
  Select,
  TextField,
} from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { type NamedLayer, nameOf } from '../jarDecor.ts';
import styles from './DecorRow.module.css';
import { designer } from './designer.ts';
import type { Decor } from './useDecor.ts';

/**
 * The kind shown in the row is cut from these labels by dropping everything up to the first space,
 * so each needs a pictograph and a space in front: "🎬 Video" becomes "Video".
 */
const TYPES: readonly Option[] = [
  ['image', '🖼️ Ảnh/GIF'],
  ['video', '🎬 Video'],
  ['text', '🔤 Chữ'],
];

interface DecorRowProps {
  readonly layer: NamedLayer;
  /**
   * Position in the list of layers, not an id. It must match the list that decor works on, or an
   * edit lands on another piece.
   */
  readonly at: number;
  readonly decor: Decor;
}

/**
 * The value in otherwise goes in when a field is emptied, so clearing X puts 0.5 there and not an
 * empty string. A typed 0 is kept. What remains of an entry, such as step and min, is handed to
 * the NumberField, and key must name a numeric field of the layer.
 */
const NUMBERS = [
  { key: 'x', label: 'X', step: 0.02, otherwise: 0.5 },
  { key: 'y', label: 'Y', step: 0.02, otherwise: 0.5 },
  { key: 'scale', label: 'Cỡ', step: 0.02, otherwise: 0.25 },
  { key: 'rotate', label: 'Xoay°', step: 5, otherwise: 0 },
  { key: 'opacity', label: 'Mờ', step: 0.05, otherwise: 1, min: 0, max: 1 },
] as const;

function LayerFields({ layer, at, decor }: DecorRowProps) {
  // Decides which field the one text box reads and writes: text for a text layer, assetUrl for
  // pictures and videos.
  const isText = layer.type === 'text';
  return (
    <div class={styles.fields}>
      <Select
        title="Loại phụ kiện"
        options={TYPES}
        value={layer.type}
        onChange={(type) => decor.edit(at, { type })}
      />
      <TextField
        aria-label={isText ? 'Nội dung chữ' : 'URL phụ kiện'}
        placeholder={isText ? 'Nội dung chữ...' : 'URL ảnh/GIF/video WebM...'}
        value={isText ? layer.text : layer.assetUrl}
        onChange={(value) => decor.edit(at, isText ? { text: value } : { assetUrl: value })}
      />
      <div>
        {NUMBERS.map(({ key, label, otherwise, ...rest }) => (
          <span key={key}>
            <span aria-hidden="true">{label}</span>
            <NumberField
              {...rest}
              title={label}
              value={layer[key]}
              onChange={(entry) => decor.edit(at, { [key]: entry === '' ? otherwise : entry })}
            />
          </span>
        ))}
      </div>
    </div>
  );
}

/** A piece of decor in the list. Only the one that is worked on shows its fields. */
export function DecorRow({ layer, at, decor }: DecorRowProps) {
  // Compares positions, so at most one row of the list is open at a time.
  const isSelected = useStore(() => designer.get().selected === at);
  const { type, assetUrl, visible, locked, zIndex } = layer;
  // A type that isn't in the list gives an empty kind instead of an error.
  const [, kind = ''] = TYPES.find(([one]) => one === type) ?? [];
  return (
    <li class={styles.item} data-selected={isSelected} data-off={!visible}>
      <div class={styles.row}>
        <button
          type="button"
          aria-expanded={isSelected}
          onClick={() => designer.set({ selected: at })}
        >
          <span class={styles.thumb} aria-hidden="true">
            {type === 'image' && assetUrl ? (
              <img src={assetUrl} alt="" />
            ) : (
              { text: 'Aa', video: '🎬' }[type]
            )}
          </span>
          <strong data-sent>{nameOf(layer)}</strong>
          <small>{kind.replace(/^\S+ /, '')}</small>
        </button>
        <IconButton
          label="Hiện"
          aria-pressed={visible}
          onClick={() => decor.edit(at, { visible: !visible })}
        >
          {visible ? '👁️' : '🙈'}
        </IconButton>
        <IconButton
          label="Khoá"
          aria-pressed={locked}
          onClick={() => decor.edit(at, { locked: !locked })}
        >
          {locked ? '🔒' : '🔓'}
        </IconButton>
        <IconButton label="Đưa ra sau" onClick={() => decor.edit(at, { zIndex: zIndex - 1 })}>
          ↓z
        </IconButton>
        <IconButton label="Đưa lên trước" onClick={() => decor.edit(at, { zIndex: zIndex + 1 })}>
          ↑z
        </IconButton>
        <IconButton label="Xoá phụ kiện" onClick={() => decor.remove(at)}>
          🗑️
        </IconButton>
      </div>
      {isSelected && <LayerFields {...{ layer, at, decor }} />}
    </li>
  );
}
