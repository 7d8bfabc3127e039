/*
 * Lays out the stepper and, below it, the panel of the step that the view store holds. Choosing a
 * step only writes liveStep to that store; the page then redraws with the matching content. The
 * marks for done are worked out here from the desk and the view.
 */
import { type ComponentChildren, Fragment } from 'preact';
import { desk, unknownUser } from '../../interface/ui/desk.ts';
import { Page, StepperBar } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { ConnectStep } from './ConnectStep.tsx';
import styles from './LivePage.module.css';
import { TestStep } from './TestStep.tsx';

interface LivePageProps {
  /** How the assistant is set up, below the first step. */
  readonly assistant: ComponentChildren;
  /** The second step: the overlay gets into LIVE Studio. */
  readonly studio: ComponentChildren;
}

/** The way on air, in three steps. */
export function LivePage({ assistant, studio }: LivePageProps) {
  const step = useStore(() => view.get().liveStep);
  // Serves as the key of the panel's content: another account mounts the step anew, so nothing
  // typed for the former one is carried over.
  const account = useStore(() => desk.get().tenantScope);
  const channel = useStore(() => desk.get().connection?.tiktok_username ?? '');
  const unknown = useStore(unknownUser);
  const tested = useStore(() => view.get().testedEventOnce);

  const content = { 1: <ConnectStep />, 2: studio, 3: <TestStep /> };
  // Must stay in order from 1 without gaps, since the panel takes its label from steps[step - 1]:
  // step 3 reads index 2. Step 1 is done only with a saved name and while unknownUser does not
  // hold.
  const steps = [
    {
      step: 1,
      title: 'Bước 1: Kết nối TikTok',
      subtitle: channel ? `@${channel}` : 'Nhập tài khoản phát sóng',
      done: channel !== '' && !unknown,
    },
    {
      step: 2,
      title: 'Bước 2: Đưa vào LIVE Studio',
      subtitle: 'Khung dọc 1080×1920 / ngang 1920×1080',
      done: false,
    },
    {
      step: 3,
      title: 'Bước 3: Thử sự kiện',
      subtitle: 'Kiểm tra quà & bình luận',
      done: tested,
    },
  ] as const;

  return (
    <Page id="pageLive" class={styles.page}>
      <StepperBar
        label="Các bước phát LIVE"
        steps={steps}
        activeStep={step}
        panelId="liveStepPanel"
        onSelect={(liveStep) => view.set({ liveStep })}
      />
      <div id="liveStepPanel" role="tabpanel" aria-label={steps[step - 1]?.title}>
        <Fragment key={account}>
          {content[step]}
          {step === 1 && assistant}
        </Fragment>
      </div>
    </Page>
  );
}
