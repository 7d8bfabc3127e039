/*
 * Lists, switches and removes the links between studio effects and event rules. An assignment
 * holds no on/off state of its own, so switching one edits the rule that its `ruleId` names.
 * Deleting one removes both the rule and the assignment.
 */
import { fieldsOf, listOf } from '../../../src/lib/read.ts';
import { Refusal } from '../../../src/lib/refusal.ts';
import { accountData, type StandinAccount } from '../accounts.ts';
import type { StandinRoute } from '../route.ts';
import { rulesOf } from '../settings.ts';

/** Which effects of the studio play for which rules. */
export const assignmentsOf = accountData<{
  list: readonly { readonly id: string; readonly ruleId: string }[];
}>('assignments', () => ({ list: [] }));

/**
 * Called before anything is changed, so an unknown id ends in a 404 with both lists intact.
 */
function requireAssignment(account: StandinAccount, id: string | undefined) {
  const assignment = assignmentsOf(account).list.find((one) => one.id === id);
  if (!assignment) throw new Refusal(404, 'Không tìm thấy gán hiệu ứng');
  return assignment;
}

const PATH = '/:slug/api/effect-studio/assignments';

export const routes: readonly StandinRoute[] = [
  {
    route: `GET ${PATH}`,
    auth: 'device',
    handle: (_, account) => ({ success: true, assignments: assignmentsOf(account).list }),
  },
  {
    // The list of rules follows both.
    route: `PUT ${PATH}/:id`,
    auth: 'device',
    handle({ body, params }, account) {
      const { ruleId } = requireAssignment(account, params.id);
      const stored = rulesOf(account);
      // Builds a new list in the same order and copies only the matching rule. Anything but an
      // exact `true` switches it off.
      stored.rules = listOf(stored.rules).map((rule) =>
        fieldsOf(rule).id === ruleId ? { ...fieldsOf(rule), enabled: body.enabled === true } : rule,
      );
      return { success: true };
    },
  },
  {
    route: `DELETE ${PATH}/:id`,
    auth: 'device',
    handle({ params }, account) {
      const assignment = requireAssignment(account, params.id);
      const [stored, known] = [rulesOf(account), assignmentsOf(account)];
      stored.rules = stored.rules.filter((rule) => fieldsOf(rule).id !== assignment.ruleId);
      // Comparing by identity works because `requireAssignment` returned the object from this same
      // list.
      known.list = known.list.filter((one) => one !== assignment);
      return { success: true };
    },
  },
];
