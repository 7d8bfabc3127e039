/*
 * A save button with a way back for lists that are saved apart from the main form. It holds no
 * state: the caller says whether something is unsaved or being saved, and does both actions.
 */
import { Button, SaveLine } from '../../interface/ui/kit/index.ts';
import { userAgrees } from '../../interface/ui/questions.ts';
import styles from './ListBox.module.css';

interface SaveBarProps {
  readonly id?: string;
  readonly label: string;
  readonly unsaved: boolean;
  readonly saving: boolean;
  onSave(): void;
  /** Shows what the service holds again. */
  onGiveUp(): void;
}

/** Saves what the form's own button does not. */
export function SaveBar(props: SaveBarProps) {
  const { id, label, unsaved, saving, onSave, onGiveUp } = props;

  async function giveUp() {
    const text = 'Bỏ mọi thay đổi chưa lưu trong danh sách này?';
    // Giving up loses edits, so the user is asked first; a refusal leaves everything as it was.
    // The button is gone while a save runs.
    if (await userAgrees({ text, yes: 'Bỏ thay đổi', danger: true })) onGiveUp();
  }
  return (
    <span class={styles.save}>
      <SaveLine state={unsaved && !saving ? 'unsaved' : undefined} />
      {unsaved && !saving && (
        <Button look="quiet" onClick={giveUp}>
          ↺ Bỏ
        </Button>
      )}
      <Button
        id={id}
        look={unsaved ? 'primary' : 'plain'}
        disabled={saving || !unsaved}
        onClick={onSave}
      >
        {saving ? '⏳ Đang lưu...' : label}
      </Button>
    </span>
  );
}
