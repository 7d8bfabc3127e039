/*
 * Follows the scrolling of a list to tell which section is being read, and scrolls to a section by
 * its title. The caller has to attach the returned ref to the scrolling element, in which the
 * sections are looked up anew each time.
 */
import { useEffect, useRef, useState } from 'preact/hooks';

/**
 * A section counts as begun a little before its top reaches the top of the list.
 */
const SLACK_PX = 24;

/** Which section of a scrolling list is being read, and the way to each. They carry their title in `data-group`. */
export function useSection(titles: readonly string[]) {
  const list = useRef<HTMLDivElement>(null);
  const [read, setRead] = useState('');
  const sections = () => [...(list.current?.querySelectorAll<HTMLElement>('[data-group]') ?? [])];

  useEffect(() => {
    const element = list.current;
    if (!element) return;
    const look = () => {
      const top = element.getBoundingClientRect().top + SLACK_PX;
      // A short last section may never reach the top, so at the end of the list it counts as read.
      // The 2 px allow for fractional scroll positions.
      const isAtEnd =
        element.scrollTop > 0 &&
        element.scrollHeight - element.scrollTop - element.clientHeight < 2;
      const begun = sections().filter((section) => section.getBoundingClientRect().top <= top);
      setRead((isAtEnd ? sections().at(-1) : begun.at(-1))?.dataset.group ?? '');
    };
    element.addEventListener('scroll', look, { passive: true });
    return () => element.removeEventListener('scroll', look);
  }, []);

  const sectionOf = (title: string) =>
    sections().find((section) => section.dataset.group === title);

  function go(title: string) {
    sectionOf(title)?.scrollIntoView({ block: 'start' });
    // Marks the section at once, even if the list does not need to scroll.
    setRead(title);
  }
  return { list, current: titles.includes(read) ? read : titles[0], go, sectionOf };
}
