/*
 * Lists the studio's sources scene by scene, each with a tick, and reports ticks upward without
 * storing them. The SourceChoice from the parent says what is shown and ticked; a tick builds a
 * new set of keys for onTick, and the parent works out the next choice from it. Totals, scene
 * names and the external switch come from the panel store instead. Arrow keys find their way by
 * the id of the list's container, so that element has to stay an ancestor of the rows.
 */
import type { TargetedKeyboardEvent } from 'preact';
import { Button, Checkbox, classes, Loading, Select } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import type { SourceSize } from '../sourceSize.ts';
import type { StudioSourceView } from '../state.ts';
import { byScene, type SourceChoice } from './choice.ts';
import { allowExternal, panel, shownSwitches } from './panel.ts';
import { Shape } from './Shape.tsx';
import styles from './SourceList.module.css';
import { isOverlaySize, sizeText } from './size.ts';

interface RowProps {
  readonly source: StudioSourceView;
  readonly isTicked: boolean;
  /** The size that it would get. */
  readonly size: SourceSize;
  onTick(isTicked: boolean): void;
}

/** Why it can't be ticked. */
function lockOf({ supported, available }: StudioSourceView): string | undefined {
  // Tested before availability, because opening the scene would not help with a source that is
  // unsupported as well.
  if (!supported) return 'Nguồn ngoài Quorvela: ứng dụng giữ nguyên';
  return available ? undefined : 'Mở cảnh này trong LIVE Studio để chỉnh';
}

/** The arrow keys go from tick to tick. */
function moveTick(event: TargetedKeyboardEvent<HTMLInputElement>) {
  // Any key but the two arrows gives undefined and is left to the browser, so Space still toggles
  // the tick and Tab moves on.
  const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
  if (!step) return;
  const list = event.currentTarget.closest('#ssSourceList');
  // Collects only ticks that are enabled, in document order over the whole list. Locked rows are
  // skipped, and the arrows cross from one scene into the next.
  const ticks = [...(list?.querySelectorAll<HTMLInputElement>('input:enabled') ?? [])];
  // At the ends the index is -1 or equal to the length. Both give undefined, so the focus stays
  // where it is and doesn't wrap around.
  ticks[ticks.indexOf(event.currentTarget) + step]?.focus();
  // Stops the arrow from scrolling the list as well, even when there is no further tick to go to.
  event.preventDefault();
}

/** What it is, how large, and how large it would become. */
function SourceRow({ source, isTicked, size, onTick }: RowProps) {
  const { name, id, displayUrl, visible, linkStatus } = source;
  const lock = lockOf(source);
  // Compares the sizes as they are written, so the arrow and new size appear only where the user
  // would see a difference. An unticked row doesn't announce a change.
  const isChanging = isTicked && sizeText(source) !== sizeText(size);
  return (
    <li>
      <Checkbox
        class={classes(styles.row, isTicked && styles.chosen)}
        title={lock}
        disabled={lock !== undefined}
        checked={isTicked}
        onChange={onTick}
        onKeyDown={moveTick}
      >
        <Shape size={source} />
        <span>
          <b>
            {name || id}
            {!visible && (
              <span role="img" aria-label="đang ẩn">
                {' '}
                🙈
              </span>
            )}
          </b>
          <small>{displayUrl}</small>
        </span>
        <span class={styles.size} data-sharp={isOverlaySize(source)}>
          <span>{sizeText(source)}</span>
          {isChanging && (
            <>
              {' '}
              → <b>{sizeText(size)}</b>
            </>
          )}
        </span>
        <small class={styles.status}>
          {linkStatus === 'Giữ nguyên' ? 'Giữ nguyên (Ngoài Quorvela)' : linkStatus}
        </small>
      </Checkbox>
    </li>
  );
}

const NO_SOURCE =
  'Chưa phát hiện nguồn Link nào trong cảnh này. Hãy dùng khung bên trái để thêm mới!';
const NO_SCENE = 'Chưa có cảnh nào. Hãy mở TikTok LIVE Studio và tạo cảnh trước.';

interface SourceListProps {
  readonly choice: SourceChoice;
  readonly size: SourceSize;
  /** The scene that is looked at; empty for all. */
  readonly sceneId: string;
  onScene(id: string): void;
  /**
   * Gets the complete new set of keys, not just the one that changed, and replaces the earlier
   * ticks with it.
   */
  onTick(keys: ReadonlySet<string>): void;
  onBackToLayout(): void;
}

interface SourcesProps extends Pick<SourceListProps, 'size' | 'onTick'> {
  readonly shown: readonly StudioSourceView[];
  readonly ticked: ReadonlySet<string>;
}

function Sources({ shown, ticked, size, onTick }: SourcesProps) {
  // Undefined without a live connection, and then no scene is marked as open or not open. With
  // one, the scene whose id equals the current scene gets the mark.
  const live = useStore(() => {
    const { studio } = panel.get();
    return studio?.mode === 'live-cdp' ? studio.currentScene : undefined;
  });

  function tick(key: string, isTicked: boolean) {
    // Works on a copy, since the set belongs to the parent's render. A set changed in place would
    // also be the same object to the state hook, which would then skip the render.
    const next = new Set(ticked);
    if (isTicked) next.add(key);
    else next.delete(key);
    onTick(next);
  }
  return byScene(shown).map((sources) => {
    // A group from byScene holds at least one source, so the first can supply the id and name for
    // the whole scene.
    const [{ sceneId, sceneName }] = sources;
    return (
      <section key={sceneId} aria-label={sceneName}>
        <h4>
          🎬 {sceneName}{' '}
          {live !== undefined && (
            <small data-open={sceneId === live}>{sceneId === live ? 'đang mở' : 'chưa mở'}</small>
          )}
        </h4>
        <ul>
          {sources.map((source) => (
            <SourceRow
              key={source.key}
              source={source}
              isTicked={ticked.has(source.key)}
              size={size}
              onTick={(isNow) => tick(source.key, isNow)}
            />
          ))}
        </ul>
      </section>
    );
  });
}

/** The browser sources in LIVE Studio's scenes, and which of them are meant. */
export function SourceList(props: SourceListProps) {
  const { choice, size, sceneId, onScene, onTick, onBackToLayout } = props;
  const { shown, own } = choice;
  // Built from the sources that are really ticked now, not from the keys once chosen. Keys of
  // locked sources or of scenes filtered out are missing here, so the next tick hands up a set
  // without them.
  const ticked = new Set(choice.ticked.map(({ key }) => key));
  const { studio, isStale, doing } = useStore(() => panel.get());
  const allowed = useStore(() => shownSwitches().allowExternal);
  // Taken from all scenes, whatever the filter says, so the totals stay the same when another
  // scene is chosen. With five sources of which three are supported, the header shows 3/5 and 2
  // others.
  const all = studio?.sources ?? [];
  const supported = all.filter((source) => source.supported).length;
  const others = all.length - supported;
  // The length is checked because every() is true for an empty list, which would show a full tick
  // with nothing to select. Ticked sources that are not the desk's own make no difference here.
  const isAll = own.length > 0 && own.every(({ key }) => ticked.has(key));

  // The box for all has three states: with two of three own sources ticked it shows 'some', and a
  // click ticks all three; a click on the full tick clears the set. Either click replaces the
  // whole set, so ticks on other sources go too. Below it, rows are shown whenever there are some;
  // only without them do the empty, loading and unread cases count, in that order.
  return (
    <div class={styles.list}>
      <header>
        <h3>📋 Danh Sách Nguồn Phát Hiện Trong TikTok LIVE Studio</h3>
        <p id="ssMetaInfo">
          Nguồn Quorvela: {supported}/{all.length}
          {others > 0 && <span> • Ngoài Quorvela (giữ nguyên): {others}</span>}
        </p>
      </header>
      <div class={styles.tools}>
        <Checkbox
          id="ssSelectAllBtn"
          disabled={own.length === 0}
          checked={isAll || (ticked.size > 0 && 'some')}
          onChange={() => onTick(new Set(isAll ? [] : own.map(({ key }) => key)))}
        >
          Chọn tất cả Quorvela
        </Checkbox>
        <Select
          id="ssSceneFilter"
          title="Cảnh"
          value={sceneId}
          onChange={onScene}
          options={[
            ['', `Tất cả Cảnh (${all.length} nguồn)`],
            ...(studio?.scenes ?? []).map(({ Id, Name }) => [Id, `🎬 ${Name}`] as const),
          ]}
        />
      </div>
      <div id="ssSourceList" class={styles.sources} data-stale={isStale}>
        {shown.length > 0 ? (
          <Sources shown={shown} ticked={ticked} size={size} onTick={onTick} />
        ) : studio ? (
          <p>{studio.found ? NO_SOURCE : NO_SCENE}</p>
        ) : doing ? (
          <Loading />
        ) : (
          <p>Chưa đọc được danh sách nguồn.</p>
        )}
      </div>
      <footer>
        <Checkbox
          id="ssAllowExternalCheckbox"
          checked={allowed}
          reason={doing}
          onChange={allowExternal}
        >
          Cho phép chỉnh cả nguồn ngoài Quorvela (chỉ nguồn bạn tích mới bị thay đổi)
        </Checkbox>
        <Button id="ssBackToStudioBtn" look="quiet" onClick={onBackToLayout}>
          ⬅ Về trình biên tập bố cục
        </Button>
      </footer>
    </div>
  );
}
