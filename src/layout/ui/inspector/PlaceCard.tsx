/*
 * Shows where the focused item stands and how large it is, and lets the user change both by
 * typing, by a preset spot or by centring. Values come from the stage through the store, and each
 * change goes back through focus.ts, so a field shows the item's new place once the edit has
 * landed. The lock button follows the same stage state, and its text says the present state rather
 * than what a press does.
 */
import { type Command, useCommand } from '../../../interface/ui/command.ts';
import { Button, IconButton, NumberField } from '../../../interface/ui/kit/index.ts';
import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { PRESET_LABELS, PRESET_NAMES, type Rect } from '../../../widgets/geometry.ts';
import { alignToPreset, focusCommands, focusNow, setSide } from './focus.ts';
import styles from './Inspector.module.css';

interface SideProps {
  readonly id: string;
  readonly side: keyof Rect;
  readonly label: string;
}

function SideField({ id, side, label }: SideProps) {
  // The blank stands only for a missing item or value. Because ?? lets 0 through, an item at the
  // left edge shows 0 and not an empty field.
  const value = useStore(() => focusNow().item?.[side] ?? '');
  // Places are percentages, sizes are pixels: x and y run from 0 to 100 in steps of 0.5, width and
  // height from 24 to 3000 in steps of 2.
  const isPercent = side === 'x' || side === 'y';
  return (
    <label class={styles.side} htmlFor={id}>
      <span>{label}</span>
      <NumberField
        id={id}
        value={value}
        min={isPercent ? 0 : 24}
        max={isPercent ? 100 : 3000}
        step={isPercent ? 0.5 : 2}
        onChange={(entry) => setSide(side, entry)}
      />
    </label>
  );
}

interface ActionProps {
  readonly id: string;
  readonly command: Command;
  readonly children: string;
  readonly isOn?: boolean;
}

const Action = ({ id, command, children, isOn }: ActionProps) => (
  <Button id={id} aria-pressed={isOn} {...useCommand(command)}>
    {children}
  </Button>
);

/** Where the item stands, how large it is, and quick ways to put it somewhere else. */
export function PlaceCard() {
  // The first selected id speaks for the whole group. toggleLock in focus.ts makes the same test,
  // so the button's state agrees with what the next press will undo.
  const isLocked = useStore(() => {
    const { selectedIds, lockedIds } = stage.get();
    return lockedIds.includes(selectedIds[0] ?? '');
  });
  return (
    <>
      <div class={styles.sides}>
        <SideField id="inspX" side="x" label="Tọa độ X (%)" />
        <SideField id="inspY" side="y" label="Tọa độ Y (%)" />
        <SideField id="inspW" side="width" label="Rộng (px)" />
        <SideField id="inspH" side="height" label="Cao (px)" />
      </div>
      <p class={styles.label}>9 Vị trí căn nhanh (Chuẩn lề 30 px)</p>
      <div class={styles.places}>
        <div id="preset9Grid">
          {PRESET_NAMES.map((name) => {
            // The first word of a label is the sign on the button and the rest its spoken name: "A
            // b c" gives the sign "A" and the name "b c".
            const [sign, ...words] = PRESET_LABELS[name].split(' ');
            return (
              <IconButton
                key={name}
                label={words.join(' ')}
                data-preset={name}
                onClick={() => alignToPreset(name)}
              >
                {sign}
              </IconButton>
            );
          })}
        </div>
        <div>
          <Action id="btnCenterH" command={focusCommands.centreAcross}>
            ↔ Giữa ngang
          </Action>
          <Action id="btnCenterV" command={focusCommands.centreDown}>
            ↕ Giữa dọc
          </Action>
          <Action id="btnLockWidget" command={focusCommands.toggleLock} isOn={isLocked}>
            {isLocked ? '🔒 Đang khóa' : '🔓 Mở khóa'}
          </Action>
        </div>
      </div>
    </>
  );
}
