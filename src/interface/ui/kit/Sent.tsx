import type { HTMLAttributes } from 'preact';

/** What viewers write and send: its pictographs keep their colours, while the desk's own are drawn like icons. */
export function Sent(props: HTMLAttributes<HTMLSpanElement>) {
  return <span data-sent {...props} />;
}
