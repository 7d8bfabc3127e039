import { Button } from './Button.tsx';
import { Dialog } from './Dialog.tsx';

export interface Question {
  /** What would happen, in full; the user answers this sentence. */
  readonly text: string;
  /** Names the deed, never just "OK". */
  readonly yes: string;
  /** It can't be taken back, or costs the running live: the keyboard starts on "no". */
  readonly danger?: boolean;
}

type ConfirmationProps = Question & { onAnswer(agreed: boolean): void };

/** Asks before something happens. Escape and a click beside it mean no. */
export function Confirmation({ text, yes, danger = false, onAnswer }: ConfirmationProps) {
  return (
    <Dialog
      question
      width={440}
      title={yes}
      onClose={() => onAnswer(false)}
      footer={
        <>
          <Button look="quiet" autofocus={danger} onClick={() => onAnswer(false)}>
            Hủy
          </Button>
          <Button
            look={danger ? 'danger' : 'primary'}
            autofocus={!danger}
            onClick={() => onAnswer(true)}
          >
            {yes}
          </Button>
        </>
      }
    >
      {text}
    </Dialog>
  );
}
