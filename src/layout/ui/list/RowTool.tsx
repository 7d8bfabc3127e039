import type { ComponentProps } from 'preact';
import { IconButton } from '../../../interface/ui/kit/index.ts';

type RowToolProps = ComponentProps<typeof IconButton> & {
  readonly selected: boolean;
};

/** Only the selected row has its tools on the way of the Tab key, or the stage would be a hundred steps away. */
export function RowTool({ selected, ...rest }: RowToolProps) {
  return <IconButton tabIndex={selected ? 0 : -1} {...rest} />;
}
