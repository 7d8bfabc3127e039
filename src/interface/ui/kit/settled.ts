import { useEffect, useState } from 'preact/hooks';

/** False in a view's first frame. What nobody sees or uses at once can wait for the next one. */
export function useSettled(): boolean {
  const [settled, setSettled] = useState(false);
  useEffect(() => setSettled(true), []);
  return settled;
}
