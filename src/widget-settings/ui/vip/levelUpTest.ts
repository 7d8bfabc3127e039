/*
 * Makes a level-up event out of a sample, posts it to the test endpoint and tells the outcome in a
 * notice. A rule, if given, lends only its viewer and its lowest level; the rule itself isn't
 * sent. Failures end here as an error notice, so a caller has nothing to catch.
 */
import { tenantPathPrefix } from '../../../interface/ui/desk.ts';
import { showNotice } from '../../../interface/ui/notices.ts';
import { requestJson } from '../../../interface/ui/request.ts';
import { forAccount } from '../../../interface/ui/store.ts';
import { messageOf } from '../../../lib/failure.ts';
import { countOr } from '../../../lib/otherwise.ts';
import type { VipRuleRow } from '../../../rules/vip/row.ts';

const SAMPLES = {
  gifter: { type: 'gifter_level_up', level: 42 },
  team: { type: 'team_level_up', level: 25 },
} as const;

/** The first one that the rule is for. */
const viewerOf = ({ userType, userValue }: VipRuleRow) =>
  userType === 'username'
    ? userValue
        .trim()
        .split(/[\s,]+/)[0]
        ?.replace(/^@/, '')
    : '';

/** Lets a sample viewer reach a level on the overlay, which plays the rules that are saved and on. */
export async function sendLevelUpTestEvent(
  kind: keyof typeof SAMPLES,
  rule?: VipRuleRow,
): Promise<void> {
  const { type, level } = SAMPLES[kind];
  // A rule that starts at level 30 sends 30. A start of 0 or below is raised to 0 and then
  // replaced by the sample's level, 42 or 25.
  const event = {
    type,
    name: 'Kivo Ranh',
    username: (rule && viewerOf(rule)) || 'kivoranh.vip',
    level: Math.max(0, countOr(rule?.levelFrom, level)) || level,
  };
  try {
    const path = `${tenantPathPrefix()}/api/tiktok/test-event`;
    const sent = await forAccount(requestJson(path, 'POST', event));
    if (sent) showNotice('Đã gửi sự kiện thử lên Overlay theo luật đã lưu và đang bật', 'success');
  } catch (failure) {
    showNotice(messageOf(failure), 'error');
  }
}
