/*
 * Draws a layer's setting groups in one of two arrangements that take the same props: a navigation
 * column beside one long list, or a stack of folds. Both hide the groups that a search has
 * emptied, let the caller draw the fields through `content`, and tell it through `onOpen` which
 * group the user turns to. The caller keeps the search and the opened state. Titles serve as keys,
 * as section names and as the index into `opened`, so they have to be unique within a layer.
 */
import { type ComponentChildren, Fragment } from 'preact';
import { Fold, moveWithArrows, useSettled } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { CopyLinkButton } from './CopyLinkButton.tsx';
import { focusIn } from './focusIn.ts';
import { GroupMark, OwnPlaceNotice } from './GroupContent.tsx';
import { partsOf } from './layerParts.ts';
import { countOf, fieldsBeside, type PanelGroup } from './panelGroups.ts';
import type { BoxSearch } from './parts.ts';
import { useSection } from './useSection.ts';
import styles from './WidgetSettingsPanel.module.css';

/** The groups that the user has opened or closed. */
export type Opened = Readonly<Record<string, boolean>>;

interface GroupsProps {
  readonly layerId: string;
  readonly groups: readonly PanelGroup[];
  /** The same groups with what the search has left of them. */
  readonly found: readonly PanelGroup[];
  readonly tools: ComponentChildren;
  readonly opened: Opened;
  onToggle(title: string, open: boolean): void;
  /** The search, or that of the box which is being read. */
  search(box: BoxSearch | undefined): ComponentChildren;
  content(group: PanelGroup): ComponentChildren;
  /** The user wants to see what is in it. */
  onOpen(group: PanelGroup): void;
  readonly children: ComponentChildren;
}

/**
 * A group with a box stays even when the search has left none of its fields; without a box, an
 * empty field list hides it.
 */
const isShown = ({ fields, box }: PanelGroup) => fields.length > 0 || box !== undefined;

/** The groups one after the other, and beside them the way to each. */
export function ListedGroups(props: GroupsProps) {
  const { layerId, groups, found, tools, search, content, onOpen, children } = props;
  const shown = found.filter(isShown);
  const settled = useSettled();
  // The section hook gets only the titles that are drawn, in their order, so `current` is compared
  // with titles and not with positions.
  const { list, current, go, sectionOf } = useSection(shown.map(({ title }) => title));
  const read = shown.find(({ title }) => title === current)?.box;
  return (
    <>
      {search(read?.search)}
      <div class={styles.listed} data-wide={groups.some(({ box }) => box?.Ways)}>
        <nav aria-label="Nhóm cài đặt">
          {groups.map((group, index) => {
            const { title } = group;
            // Matched by position: `found` has to keep the order and length of `groups`, with
            // emptied groups still in their place. Were one left out, each later button would be
            // judged by its neighbour's fields.
            const left = found[index] ?? group;
            // Only the current group unfolds its `Ways` under its button, and this also decides
            // below where Tab leads.
            const Ways = title === current ? group.box?.Ways : undefined;
            return (
              <Fragment key={title}>
                <button
                  type="button"
                  aria-current={title === current}
                  tabIndex={title === current ? 0 : -1}
                  disabled={!isShown(left)}
                  onClick={() => {
                    onOpen(group);
                    go(title);
                  }}
                  onKeyDown={(event) => {
                    moveWithArrows(event);
                    // On into the group, not through all that stand before it.
                    if (event.key !== 'Tab' || event.shiftKey || Ways) return;
                    // Without this the browser would move the focus as well, to the next element
                    // in the page, after `focusIn` has put it into the section. Shift+Tab and a
                    // group with `Ways` returned above and keep the browser's own order.
                    event.preventDefault();
                    focusIn(sectionOf(title));
                  }}
                >
                  {title} <GroupMark {...{ layerId, group }} />
                  {isShown(left) && <GroupCount group={left} />}
                </button>
                {Ways && isShown(left) && (
                  <div>
                    <Ways />
                  </div>
                )}
              </Fragment>
            );
          })}
          <footer>
            {tools}
            <CopyLinkButton layerId={layerId} />
          </footer>
        </nav>
        <div ref={list} class={styles.list}>
          <OwnPlaceNotice layerId={layerId} />
          {shown.map((group, index) => (
            <section key={group.title} data-group={group.title}>
              {fieldsBeside(group).length > 0 && <h3>{group.title}</h3>}
              {(settled || index < 2) && content(group)}
            </section>
          ))}
          {children}
        </div>
      </div>
    </>
  );
}

function GroupCount({ group }: { readonly group: PanelGroup }) {
  // The hook needs a component of its own, because the count is drawn in a loop and under a
  // condition, where hooks may not be called directly.
  return <small>{useStore(() => countOf(group))}</small>;
}

/** The groups behind their headings. A search opens all in which it finds something. */
export function FoldedGroups(props: GroupsProps) {
  const { layerId, groups, found, tools, opened, onToggle, search, content, onOpen, children } =
    props;
  const { TryOut } = partsOf(layerId);
  // Compared by identity: without a search the caller has to pass the very same array twice. An
  // equal copy would count as a search, open every fold and hide the try-out.
  const isSearch = found !== groups;
  const shown = found.filter(isShown);
  // One hook reads all counts at once; `counts[index]` below fits because both lists come from
  // `shown`.
  const counts = useStore(() => shown.map(countOf));
  return (
    <>
      {search(undefined)}
      <div class={styles.list}>
        <OwnPlaceNotice layerId={layerId} />
        {shown.map((group, index) => {
          const { title } = group;
          // What the user chose wins, even a `false`; an untouched group is open only in the first
          // two places. With `opened` as { A: false } and groups A, B, C, A is closed, B is open
          // by its index 1, and C at index 2 is closed.
          const open = isSearch || (opened[title] ?? index < 2);
          return (
            <Fold
              key={title}
              title={
                <>
                  {title} <GroupMark {...{ layerId, group }} />
                </>
              }
              count={counts[index]}
              open={open}
              onToggle={(next) => {
                // Closing is reported through `onToggle` alone; `onOpen` is for groups that come
                // into view.
                if (next) onOpen(group);
                onToggle(title, next);
              }}
            >
              {index === 0 && !isSearch && TryOut && (
                <div class={styles.tryOut}>
                  <TryOut />
                </div>
              )}
              {content(group)}
            </Fold>
          );
        })}
        {children}
      </div>
      <footer class={styles.tools}>
        <CopyLinkButton layerId={layerId} />
        {tools}
      </footer>
    </>
  );
}
