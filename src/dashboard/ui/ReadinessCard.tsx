/*
 * Shows the READINESS checklist and leads the user through it. ReadinessCard asks each item
 * whether it is done and takes the first plain false as the next step; that item's button turns
 * primary and may take the focus. With no false left, the list folds into one button that can open
 * it again. Each Item also reads the stores itself for its mark and label.
 */
import { useEffect, useRef, useState } from 'preact/hooks';
import { useCommand } from '../../interface/ui/command.ts';
import { Button, Card, Hint, StepMark } from '../../interface/ui/kit/index.ts';
import { isWalkingSections } from '../../interface/ui/navigation.ts';
import { useStore } from '../../interface/ui/store.ts';
import styles from './ReadinessCard.module.css';
import { READINESS, type ReadinessItem } from './readiness.ts';

interface ItemButtonProps {
  readonly action: NonNullable<ReadinessItem['action']>;
  readonly look: 'primary' | 'plain' | 'quiet';
}

function ItemButton({ action, look }: ItemButtonProps) {
  const label = useStore(action.label);
  const button = useRef<HTMLButtonElement>(null);
  // A ref, because it has to outlast renders without causing one. It tells the effect's first run
  // from later ones.
  const isShown = useRef(false);
  // Whoever opens the page begins with the next step, and whoever has done one goes on with the next.
  useEffect(() => {
    // The button of a finished step stays in the list, so the focus is still inside when the next
    // one turns primary. If the user has gone elsewhere, say into a text field, a later change of
    // step does not pull the focus away.
    const isHere = button.current?.closest('ol')?.contains(document.activeElement);
    const isOpening = !isShown.current && !isWalkingSections();
    if (look === 'primary' && (isHere || isOpening)) button.current?.focus();
    // Set even when no focus was taken, so that only the first run can count as opening.
    isShown.current = true;
  }, [look]);
  return (
    <Button ref={button} look={look} {...useCommand(action.command)}>
      {label}
    </Button>
  );
}

interface ItemProps {
  readonly item: ReadinessItem;
  readonly step: number;
  /** The first one that is open. */
  readonly isNext: boolean;
}

function Item({ item, step, isNext }: ItemProps) {
  // A step nobody has looked into is drawn as not done.
  const isDone = useStore(() => item.isDone() ?? false);
  const label = useStore(() => item.label(isDone));
  const look = isDone ? 'quiet' : 'plain';
  return (
    <li data-item={item.id} data-done={isDone} data-next={isNext}>
      <span role="img" aria-label={isDone ? 'xong' : 'chưa xong'}>
        <StepMark step={step} done={isDone} active={isNext} />
      </span>
      <b>{label}</b>
      {item.action && <ItemButton action={item.action} look={isNext ? 'primary' : look} />}
    </li>
  );
}

/** One short line for each step: done, next, or open. */
function Progress({ done, next }: { readonly done: readonly boolean[]; readonly next: number }) {
  return (
    <span class={styles.progress} aria-hidden="true">
      {done.map((isDone, at) => (
        <i key={READINESS[at]?.id} data-done={isDone} data-next={at === next} />
      ))}
    </span>
  );
}

const TITLE = 'Danh Sách Kiểm Tra Sẵn Sàng Lên Sóng';

/** What is set up, and what to do next. With nothing left to do it is one line. */
export function ReadinessCard() {
  const answers = useStore(() => READINESS.map((item) => item.isDone()));
  const [unfolded, setUnfolded] = useState(false);
  const done = answers.map((isDone) => isDone ?? false);
  // An undefined answer is passed over: true, true, true, undefined, false gives 4. Such a step is
  // never the next one and does not keep the card from folding. The count takes it as not done,
  // though, so a folded card can read 4/5.
  const next = answers.indexOf(false);
  const isComplete = next < 0;
  const count = (
    <span class={styles.count}>
      Hoàn tất{' '}
      <b>
        {done.filter(Boolean).length}/{done.length}
      </b>
    </span>
  );

  const list = (
    <ol class={styles.list}>
      {READINESS.map((item, at) => (
        <Item key={item.id} item={item} step={at + 1} isNext={at === next} />
      ))}
    </ol>
  );

  // The unfolded state belongs to the card and not to this branch: when a step is lost and then
  // done again, the user's last choice still holds.
  if (isComplete) {
    return (
      <Card id="dashboardReadiness" class={styles.complete}>
        <button type="button" aria-expanded={unfolded} onClick={() => setUnfolded(!unfolded)}>
          <StepMark step={done.length} done={done.every(Boolean)} />
          <b>{TITLE}</b>
          <Progress done={done} next={next} />
          {count}
        </button>
        {unfolded && list}
      </Card>
    );
  }
  return (
    <Card id="dashboardReadiness" title={`✅ ${TITLE}`} badge={count}>
      <Hint class={styles.intro}>
        Kiểm tra nhanh {done.length} mục dưới đây trước mỗi buổi phát trực tiếp để đảm bảo hiệu ứng
        hiển thị chuẩn xác 100%.
      </Hint>
      <Progress done={done} next={next} />
      {list}
    </Card>
  );
}
