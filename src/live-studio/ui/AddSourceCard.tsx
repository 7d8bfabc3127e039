/*
 * Keeps a draft of one new source and posts it to the studio on a click. Only the fields somebody
 * has edited are held as state; each render lays them over defaults from the prefill props or the
 * first preset link. The preset picker, the folded summary and the open fields all read that
 * merged draft, and edits come back through one merging function. Before posting, the add command
 * checks the draft together with the shared panel state, and it sends along the size and the fill
 * choice that the parent passes in.
 */
import { useLayoutEffect, useState } from 'preact/hooks';
import { type Command, useCommand } from '../../interface/ui/command.ts';
import { Button, Card, Select } from '../../interface/ui/kit/index.ts';
import { localApi } from '../../interface/ui/request.ts';
import { useStore } from '../../interface/ui/store.ts';
import { STUDIO } from '../calls.ts';
import type { SourceSize } from '../sourceSize.ts';
import type { StudioState } from '../state.ts';
import { normalizeStudioUrl } from '../studioLink.ts';
import { isAddableStudioUrl } from '../urlPolicy.ts';
import styles from './AddSourceCard.module.css';
import type { Lead } from './lead.ts';
import { INVALID_LINK, type NewSource, NewSourceFields } from './NewSourceFields.tsx';
import { changeStudio, panel, whyNoChange } from './panel.ts';
import { sizeText } from './size.ts';

function placeOf(sceneId: string, studio: StudioState | null): string {
  const scene = studio?.scenes.find(({ Id }) => Id === sceneId);
  if (scene) return scene.Name;
  // Reached when no scene has the id, as with the empty id of a fresh draft. Only in 'file' mode
  // does the first scene's name stand in; otherwise, or when that name is missing, the general
  // label is shown.
  return (studio?.mode === 'file' && studio.scenes[0]?.Name) || 'Cảnh đang mở';
}

/** What a source is called to which nobody gives a name. */
const UNNAMED = 'Quorvela Overlay';

/** Says in two lines what will be added. A click opens the fields. */
function Summary({ source, onOpen }: { readonly source: NewSource; onOpen(): void }) {
  const place = useStore(() => placeOf(source.sceneId, panel.get().studio));
  return (
    <button type="button" class={styles.summary} aria-expanded={false} onClick={onOpen}>
      <b>{source.name}</b>
      <small>
        {place} · {source.visible ? 'Hiện nguồn ngay' : 'Thêm ở trạng thái ẩn'} ·{' '}
        {source.audio ? 'Có âm thanh' : 'Không âm thanh'}
      </small>
    </button>
  );
}

interface AddSourceCardProps {
  readonly lead: Lead | undefined;
  readonly size: SourceSize;
  /** Stretches the new source over its scene. */
  readonly fill: boolean;
  readonly prefillUrl: string;
  readonly prefillName: string;
}

/** Puts one of the account's overlays, or any page of the web, into a scene. */
export function AddSourceCard(props: AddSourceCardProps) {
  const { lead, size, fill, prefillUrl, prefillName } = props;
  const { studio, presetLinks } = useStore(() => panel.get());
  const [changes, setChanges] = useState<Partial<NewSource>>({});
  const [isOpened, setOpened] = useState(false);

  // A prefilled link shuts out the first preset altogether, so the preset's name can't end up on
  // an unrelated link.
  const first = prefillUrl ? undefined : presetLinks[0];
  // The edits are spread last and win even when empty: a cleared url stays '' and doesn't fall
  // back to the preset. Untouched fields keep following the props and presets when those change.
  const source: NewSource = {
    url: prefillUrl || first?.url || '',
    name: prefillName || first?.sourceName || UNNAMED,
    sceneId: '',
    visible: true,
    audio: false,
    ...changes,
  };
  // Matched by url and not by a remembered id, so a link altered by hand puts the picker back on
  // its empty entry.
  const preset = presetLinks.find(({ url }) => url === source.url);
  // A link of one's own stays in sight.
  const isOpen = isOpened || prefillUrl !== '' || (studio !== null && !preset);
  // The select exists only once the opened fields are rendered, so the focus has to wait for an
  // effect. Fields that are open because of a prefill or an own link leave isOpened false and
  // don't pull the focus here.
  useLayoutEffect(() => {
    if (isOpened) document.getElementById('ssSceneSelect')?.focus();
  }, [isOpened]);

  const change = (next: Partial<NewSource>) => setChanges((now) => ({ ...now, ...next }));
  function choose(id: string) {
    const chosen = presetLinks.find((one) => one.id === id);
    // The empty entry matches no preset and leaves the draft alone. A preset without a source name
    // changes the link but keeps the present name.
    if (chosen) change({ url: chosen.url, name: chosen.sourceName || source.name });
  }

  const add: Command = {
    cannot() {
      if (whyNoChange()) return whyNoChange();
      // Compared with false on purpose: while no studio has been read the value is undefined, and
      // that must not claim that there are no scenes.
      if (panel.get().studio?.found === false) return 'Chưa có cảnh nào: hãy mở LIVE Studio trước';
      const isAddable = isAddableStudioUrl(normalizeStudioUrl(source.url));
      // False means that adding may go ahead. An empty link gets its own words, since nothing
      // wrong has been typed yet.
      return !isAddable && (source.url ? INVALID_LINK : 'Chưa có link để thêm');
    },
    run() {
      // A name of nothing but spaces counts as none: '  Chat ' is sent as 'Chat', and '   '
      // becomes the UNNAMED text.
      const named = { ...source, name: source.name.trim() || UNNAMED };
      changeStudio(`Đang thêm “${named.name}”…`, () =>
        localApi(STUDIO, { action: 'add', ...named, ...size, fillScene: fill }),
      );
    },
  };
  return (
    <Card class={styles.card}>
      <h2>➕ Thêm Link Overlay Mới Vào Cảnh Phát Sóng</h2>
      <p>Tự kèm mã bảo vệ</p>
      <Select
        id="ssPresetSelect"
        label="Chọn mẫu màn hình Overlay của bạn"
        value={preset?.id ?? ''}
        onChange={choose}
        options={[
          ['', '-- Chọn nhanh mẫu Overlay (đã kèm mã #overlay_token) --'],
          ...presetLinks.map(({ id, name }) => [id, name] as const),
        ]}
      />
      {isOpen ? (
        <NewSourceFields source={source} onChange={change} />
      ) : (
        <Summary source={source} onOpen={() => setOpened(true)} />
      )}
      <Button
        id="ssAddSourceBtn"
        look={lead === 'ssAddSourceBtn' ? 'primary' : 'plain'}
        {...useCommand(add)}
      >
        ➕ Thêm Link {sizeText(size)} Vào TikTok LIVE Studio
      </Button>
    </Card>
  );
}
