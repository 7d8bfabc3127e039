import { type ComponentChildren, Fragment, options, type VNode } from 'preact';

/** Marks what viewers write and send: its pictographs keep their colours. */
const SENT = 'data-sent';

/** Asks for the coloured form of the pictograph before it, and gets it whatever the styles say. */
const COLOURED = /\uFE0F/g;

function plain(children: ComponentChildren): ComponentChildren {
  if (typeof children === 'string') return children.replace(COLOURED, '');
  return Array.isArray(children) ? children.map(plain) : children;
}

/** Draws the pictographs in the desk's own texts like icons, in the colour of their text. */
export function drawPlainPictographs(): void {
  interface Props {
    children?: ComponentChildren;
    placeholder?: string;
    [SENT]?: boolean;
  }
  options.vnode = ({ type, props }: VNode<Props>) => {
    const isDrawn = typeof type === 'string' || type === Fragment;
    if (isDrawn && props.placeholder) props.placeholder = props.placeholder.replace(COLOURED, '');
    if (isDrawn && props.children && !props[SENT]) props.children = plain(props.children);
  };
}
