import { useEffect, useState } from 'preact/hooks';
import { desk, savedChannel, unknownUser } from '../../interface/ui/desk.ts';
import { Button, TextField } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { deleteChannel, isBusy, namesAnother, saveChannel } from './capture.ts';

export interface FieldProps {
  /** What the field for the channel says. */
  readonly typed: string;
  onType(name: string): void;
}

/** What the field for the channel says, from the saved name on. */
export function useChannelField(): FieldProps {
  const saved = useStore(() => desk.get().connection?.tiktok_username ?? '');
  const [typed, onType] = useState(saved);
  // The service may tell the name late, but never over what is being typed.
  useEffect(() => onType((now) => now || saved), [saved]);
  return { typed, onType };
}

/** Names the channel that goes live, and saves it or gives it up. */
export function ChannelForm({
  typed,
  onType,
  placeholder = 'Ví dụ: @lan.live',
}: FieldProps & { readonly placeholder?: string }) {
  const busy = useStore(isBusy);
  const working = useStore(() => view.get().busy);
  const saved = useStore(savedChannel);
  const isSaved = useStore(() => savedChannel() !== '' && !namesAnother(typed));

  async function remove() {
    if (await deleteChannel()) onType('');
  }
  const unknown = useStore(() => unknownUser());
  return (
    <form
      id="connect"
      onSubmit={(event) => {
        event.preventDefault();
        if (!busy) saveChannel(typed);
      }}
    >
      <TextField
        id="tiktok-user"
        name="tiktokUsername"
        label="Tên người dùng TikTok (@username)"
        placeholder={placeholder}
        autocomplete="off"
        spellcheck={false}
        value={typed}
        error={unknown && !namesAnother(typed) ? `TikTok không có tài khoản @${unknown}.` : ''}
        onChange={onType}
        after={
          isSaved ? (
            <Button
              id="btnDeleteTiktokChannel"
              title={`Xóa kênh @${saved} đã lưu`}
              disabled={working}
              onClick={remove}
            >
              🗑️ Xóa kênh
            </Button>
          ) : (
            <Button id="btnSaveTiktokChannel" type="submit" disabled={busy}>
              💾 Lưu kênh
            </Button>
          )
        }
      />
    </form>
  );
}
