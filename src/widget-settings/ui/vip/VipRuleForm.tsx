/*
 * Lays out the fields of one VIP rule in three parts: when and for whom it plays, what it plays
 * and for how long, and what is written over it. Which fields appear depends on the widget given
 * as source and on the rule's own triggerType, userType and actionType, so changing one of these
 * swaps the fields around it. All parts take the rule from useRule and not from props. Leaving a
 * field out does not clear it here; its value stays in the row.
 */
import { Hint } from '../../../interface/ui/kit/index.ts';
import { isForOneViewer } from '../../../rules/vip/row.ts';
import { CaptionBox } from './CaptionBox.tsx';
import {
  ACTIONS,
  AUDIENCES,
  MOTIONS,
  POSITIONS,
  PRIORITIES,
  TEMPLATES,
  TRIGGERS,
} from './choices.ts';
import { RuleMedia } from './RuleMedia.tsx';
import {
  RuleChoice,
  RuleLevels,
  RuleNumber,
  RuleSwitch,
  RuleText,
  useRule,
} from './ruleFields.tsx';
import styles from './Vip.module.css';
import type { VipSource } from './vipEditor.ts';

/**
 * 24 × 60 × 60, the longest wait before a banner may be repeated.
 */
const DAY_IN_SECONDS = 86_400;
/**
 * The audiences that need a name typed in; for the others the name field is left out.
 */
const NAMED_AUDIENCES = ['username', 'userIdOrName', 'vipList'];

interface FormProps {
  readonly source: VipSource;
}

/** When the rule plays, and for whom. */
function Occasion({ source }: FormProps) {
  // The gift and like fields need both the gift widget and the matching trigger. A widget with an
  // empty list of triggers gets no trigger choice at all, and level-ups have one range of levels
  // where the other widgets have two, for team and user.
  const { triggerType, userType } = useRule().row;
  const isGift = source === 'vip-gift-video';
  return (
    <>
      {TRIGGERS[source].length > 0 && (
        <RuleChoice field="triggerType" label="Sự kiện kích hoạt" options={TRIGGERS[source]} />
      )}
      {isGift && triggerType === 'gift' && (
        <>
          <RuleText
            field="giftName"
            label="Tên quà (trống = mọi quà)"
            placeholder="VD: Rose / Lion"
          />
          <RuleText field="giftId" label="Gift ID (tuỳ chọn)" placeholder="VD: 5655" />
          <div class={styles.pair}>
            <RuleNumber field="minDiamond" label="Xu tối thiểu" placeholder="0" min={0} />
            <RuleNumber field="minCount" label="Số lượng tối thiểu" placeholder="1" min={0} />
          </div>
        </>
      )}
      {isGift && triggerType === 'like' && (
        <RuleNumber field="minTotalLike" label="Tổng tim tối thiểu" placeholder="100" min={0} />
      )}
      <RuleChoice field="userType" label="Đối tượng áp dụng" options={AUDIENCES[source]} />
      {NAMED_AUDIENCES.includes(userType) && (
        <RuleText field="userValue" label="@username TikTok" placeholder="VD: @lan.live" />
      )}
      {source === 'vip-level-up' ? (
        <RuleLevels label="Mốc cấp" from="levelFrom" to="levelTo" />
      ) : (
        <>
          <RuleLevels label="Cấp Đội" from="teamLevelFrom" to="teamLevelTo" />
          <RuleLevels label="Cấp User" from="userLevelFrom" to="userLevelTo" />
        </>
      )}
      <RuleSwitch field="requireGuardian" label="🛡️ Chỉ Hộ Vệ" />
    </>
  );
}

/** How a banner comes and goes. */
function BannerTimes({ source }: FormProps) {
  // The two banner widgets keep their wait in different fields and with different defaults: 15
  // seconds for a level-up and 0 for a welcome. The field and its default have to be switched
  // together.
  const isLevelUp = source === 'vip-level-up';
  return (
    <>
      <RuleChoice field="vipJoinMotion" label="Hướng xuất hiện" options={MOTIONS[source]} />
      <div class={styles.pair}>
        <RuleNumber
          field="vipJoinHoldSeconds"
          label="Hiện trong (giây)"
          {...{ otherwise: 5, min: 0.5, max: 60, step: 0.5 }}
        />
        <RuleNumber
          field={isLevelUp ? 'levelUpCooldownSeconds' : 'joinCooldownSeconds'}
          label="Chờ lặp lại (giây)"
          {...{ otherwise: isLevelUp ? 15 : 0, min: 0, max: DAY_IN_SECONDS }}
        />
      </div>
    </>
  );
}

function GiftTimes() {
  // A gift rule triggered by a join keeps its wait in joinCooldownSeconds, the field that welcomes
  // use too. The volume is left out for play_video because RuleMedia already shows a slider for
  // the same field, and two controls for one value would appear otherwise.
  const { triggerType, actionType } = useRule().row;
  return (
    <>
      <div class={styles.pair}>
        <RuleNumber field="scale" label="Tỉ lệ (%)" {...{ otherwise: 100, min: 10, max: 300 }} />
        <RuleNumber
          field={triggerType === 'join' ? 'joinCooldownSeconds' : 'cooldownSeconds'}
          label="Hồi chiêu (giây)"
          {...{ otherwise: 0, min: 0 }}
        />
      </div>
      <RuleChoice field="position" label="Vị trí phát" options={POSITIONS} />
      {actionType !== 'play_video' && (
        <RuleNumber
          field="volume"
          label="Âm lượng (0–100)"
          {...{ otherwise: 100, min: 0, max: 100 }}
        />
      )}
    </>
  );
}

/** All that can be set on one rule. The effect studio's own rules are made there. */
export function VipRuleForm({ source }: FormProps) {
  const { row } = useRule();
  // Returns before any field is built, so a studio rule cannot be edited through this form.
  if (row._studioRule) {
    return <Hint>Luật của AI Effect Studio: ở đây chỉ bật, tắt, sắp xếp hoặc xoá được.</Hint>;
  }
  // Decides two things at once: a banner has no choice of action and gets BannerTimes, while any
  // other rule can choose its action and gets GiftTimes. The popup and voice texts go by the row's
  // actionType alone.
  const isBanner = isForOneViewer(source);
  return (
    <>
      <section>
        <Occasion source={source} />
      </section>
      <section>
        {source === 'vip-level-up' && (
          <RuleChoice
            field="levelUpPreset"
            label="Mẫu khung (01–10 / custom)"
            options={TEMPLATES}
          />
        )}
        {!isBanner && (
          <RuleChoice field="actionType" label="Kiểu hiệu ứng phát" options={ACTIONS} />
        )}
        {row.actionType === 'popup' && (
          <RuleText
            field="popupText"
            label="Chữ hiện trên Popup"
            placeholder="VD: Cảm ơn {name} đã tặng {gift}"
          />
        )}
        {row.actionType === 'ai_voice' && (
          <RuleText
            field="aiVoiceText"
            label="Câu giọng AI đọc"
            placeholder="VD: Cảm ơn {name} nhiều nha"
          />
        )}
        <RuleMedia source={source} />
        <RuleChoice field="priority" label="Chế độ hàng chờ" options={PRIORITIES} />
        {isBanner ? <BannerTimes source={source} /> : <GiftTimes />}
      </section>
      <section>
        <CaptionBox source={source} />
      </section>
    </>
  );
}
