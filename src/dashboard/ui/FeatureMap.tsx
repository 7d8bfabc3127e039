/*
 * Draws two maps of buttons, both made of Entry: one from NAV_ITEMS, with the active page marked,
 * and one from FEATURE_MAP_GROUPS, where a group hands its badge down to its tasks. Neither keeps
 * state of its own, and only the section map reads a store.
 */
import type { ComponentChildren } from 'preact';
import { shownKeys } from '../../interface/ui/command.ts';
import { fromQuickSwitch } from '../../interface/ui/deskCommands.ts';
import {
  FEATURE_MAP_GROUPS,
  type FeatureMapGroup,
  type FeatureMapItem,
} from '../../interface/ui/featureMap.ts';
import { NAV_ITEMS, type NavItem } from '../../interface/ui/navigation.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { Entry } from './Entry.tsx';
import styles from './FeatureMap.module.css';

interface SectionMapProps {
  readonly id?: string;
  /** What stands below the name of a section. */
  readonly note: 'desc' | 'insideSummary';
  /** Further ways, in the last place. */
  readonly children?: ComponentChildren;
}

/** The ways to the sections of the desk. */
export function SectionMap({ id, note, children }: SectionMapProps) {
  // The section whose id equals this page gets isCurrent, which Entry turns into aria-current.
  const active = useStore(() => view.get().activePage);
  return (
    <div id={id} class={styles.map}>
      {NAV_ITEMS.map((section: NavItem) => (
        <Entry
          key={section.id}
          icon={section.icon}
          command={section}
          keys={section.keys[0]}
          teachesKeys
          note={section[note]}
          isCurrent={section.id === active}
        >
          {section.label}
        </Entry>
      ))}
      {children && <div>{children}</div>}
    </div>
  );
}

interface TaskProps {
  readonly item: FeatureMapItem;
  /** Where the other tasks of its group are. */
  readonly place: string;
}

function Task({ item, place }: TaskProps) {
  // Keys that the group's badge already contains are left off the entry but stay in its title.
  // With the badge "Mục 3 (Alt+3)" and the keys "Alt+3" the entry shows none; with "Alt+T" it
  // shows them.
  const keys = shownKeys(item);
  return (
    <Entry
      icon={item.icon}
      command={fromQuickSwitch(item.command)}
      keys={keys && !place.includes(keys) ? keys : undefined}
      title={keys ? `${item.where} (${keys})` : item.where}
    >
      {item.label}
    </Entry>
  );
}

/**
 * The badge has two uses: it is printed beside the title, and each Task compares its own keys with
 * it.
 */
function TaskGroup({ icon, title, sectionBadge, items }: FeatureMapGroup) {
  return (
    <section>
      <h4>
        <span aria-hidden="true">{icon}</span>
        <span>
          {title}
          <small>{sectionBadge}</small>
        </span>
      </h4>
      {items.map((item) => (
        <Task key={item.id} item={item} place={sectionBadge} />
      ))}
    </section>
  );
}

/** Where to set what, by task. */
export function TaskMap() {
  return (
    <div class={styles.map}>
      {FEATURE_MAP_GROUPS.map((group) => (
        <TaskGroup key={group.id} {...group} />
      ))}
    </div>
  );
}
