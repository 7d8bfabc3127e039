import { useState } from 'preact/hooks';

/**
 * What is typed shows until the field is left, whatever becomes of it meanwhile: an emptied number that is stored as a
 * default would otherwise come back between two keys.
 */
export function useTyped(stored: string, onChange: (text: string) => void) {
  const [typed, setTyped] = useState<string>();
  return {
    value: typed ?? stored,
    onChange(text: string) {
      setTyped(text);
      onChange(text);
    },
    onBlur: () => setTyped(undefined),
  };
}
