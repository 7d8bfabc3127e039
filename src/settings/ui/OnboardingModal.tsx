import { shortVersion } from '../../desk/version.ts';
import { desk } from '../../interface/ui/desk.ts';
import { closeDialog } from '../../interface/ui/dialogs.ts';
import { Button, classes, Dialog, Hint } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { ONBOARDING_STEPS } from '../onboardingSteps.ts';
import { STEP_ACTIONS } from './OnboardingActions.tsx';
import styles from './OnboardingModal.module.css';
import { saveOnboarding, shownOnboarding } from './onboarding.ts';

const LAST = ONBOARDING_STEPS.length;
const ALL_DONE = Object.fromEntries(ONBOARDING_STEPS.map((_, index) => [index + 1, true]));

/** For now: the guide comes back with the next start. */
const close = () => closeDialog('onboarding');

function skip() {
  saveOnboarding({ skipped: true });
  close();
}

function finish() {
  saveOnboarding({ completed: true, currentStep: LAST, stepsDone: ALL_DONE });
  close();
}

function StepList({ current }: { readonly current: number }) {
  const done = useStore(() => shownOnboarding().stepsDone);
  return (
    <ol class={styles.steps}>
      {ONBOARDING_STEPS.map(({ icon, title }, index) => {
        const step = index + 1;
        return (
          <li key={step}>
            <button
              type="button"
              data-onboarding-step={step}
              title={title}
              aria-current={step === current && 'step'}
              class={classes(Boolean(done[step]) && styles.done)}
              onClick={() => saveOnboarding({ currentStep: step })}
            >
              <i aria-hidden="true">{done[step] ? '✓' : icon}</i>
              Bước {step}
            </button>
          </li>
        );
      })}
    </ol>
  );
}

/** The guide for newcomers, in five steps. It goes on where it was left. */
export function OnboardingModal() {
  const current = useStore(() => {
    const { currentStep } = shownOnboarding();
    return Math.min(Math.max(Math.round(currentStep) || 1, 1), LAST);
  });
  const version = useStore(() => shortVersion(desk.get().version));
  const step = ONBOARDING_STEPS[current - 1];
  const Action = STEP_ACTIONS[current - 1];
  const next = () => saveOnboarding({ currentStep: current + 1, stepsDone: { [current]: true } });

  return (
    <Dialog
      id="onboardingModal"
      width={680}
      title={
        <span id="onboardingStepTitle">
          {step?.icon} {step?.title}
        </span>
      }
      onClose={close}
      tools={
        <Button id="btnSkipOnboarding" look="quiet" onClick={skip}>
          Bỏ qua hướng dẫn
        </Button>
      }
      footer={
        <>
          <Button
            id="btnPrevOnboarding"
            look="quiet"
            disabled={current === 1}
            onClick={() => saveOnboarding({ currentStep: current - 1 })}
          >
            ⬅ Bước trước
          </Button>
          {current < LAST ? (
            <Button id="btnNextOnboarding" look="primary" onClick={next}>
              Bước tiếp theo ➡
            </Button>
          ) : (
            <Button id="btnFinishOnboarding" look="primary" onClick={finish}>
              🎉 Hoàn tất & Bắt đầu sử dụng
            </Button>
          )}
        </>
      }
    >
      <StepList current={current} />
      <div class={styles.step}>
        <p>{step?.desc}</p>
        {Action && <Action />}
      </div>
      <Hint>Hướng dẫn khởi tạo nhanh cho Streamer • Quorvela Desktop {version}</Hint>
    </Dialog>
  );
}
