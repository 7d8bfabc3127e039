import type { ComponentChildren } from 'preact';
import { Button, SettingRow } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import type { SampleId } from '../samples.ts';
import styles from './Setting.module.css';
import { testAiVoice, tryOut } from './tryOut.ts';

interface SettingProps {
  readonly label: string;
  /** Explains it to whoever asks. */
  readonly title?: string;
  readonly hint?: ComponentChildren;
  readonly error?: string | undefined;
  readonly children: ComponentChildren;
}

/** A setting of the assistant: left its name, right the control, in one edge with the others. */
export function Setting({ title, children, ...texts }: SettingProps) {
  return (
    <SettingRow {...texts}>
      <div class={styles.control} title={title}>
        {children}
      </div>
    </SettingRow>
  );
}

/** Settings that belong together, below a line. */
export function Group({ children }: { readonly children: ComponentChildren }) {
  return <div class={styles.group}>{children}</div>;
}

interface ListenProps {
  readonly sample: SampleId;
  readonly icon: string;
  /** What will be heard. */
  readonly title?: string;
  readonly id?: string;
  readonly children: string;
}

/** Lets something be heard. While it is on its way, the others can take over. */
export function Listen({ sample, icon, title, id, children }: ListenProps) {
  const busy = useStore(() => tryOut.get().sample === sample);
  return (
    <Button
      id={id}
      title={title}
      aria-label={children}
      aria-disabled={busy}
      class={styles.listen}
      onClick={() => busy || testAiVoice(sample)}
    >
      {busy ? (
        '⏳...'
      ) : (
        <>
          {icon} <span>{children}</span>
        </>
      )}
    </Button>
  );
}
