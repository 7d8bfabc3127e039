import { Confirmation } from '../../interface/ui/kit/index.ts';
import { questions } from '../../interface/ui/questions.ts';
import { useStore } from '../../interface/ui/store.ts';

/** What the desk asks before it does something, above all that is open. */
export function QuestionLayer() {
  const asked = useStore(() => questions.get().asked);
  return asked && <Confirmation {...asked} />;
}
