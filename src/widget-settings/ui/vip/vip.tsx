/*
 * Describes the settings of the three VIP layers, each with one box of rules, a try-out and a
 * loader. The box takes its count and its unsaved mark from the editor of its source. The loader
 * is the same for all three, since the editors read their rows out of one list of event rules.
 */
import { loadEventRules } from '../../../interface/ui/eventRules.ts';
import type { LayerParts, SettingsBox } from '../parts.ts';
import { sendLevelUpTestEvent } from './levelUpTest.ts';
import { GiftTryOut, LevelUpTryOut, WelcomeTryOut } from './TryOuts.tsx';
import { VipRuleEditor } from './VipRuleEditor.tsx';
import { type VipSource, vipEditors } from './vipEditor.ts';

function rulesBox(source: VipSource, title: string, Content: SettingsBox['Content']): SettingsBox {
  const editor = vipEditors[source];
  return {
    title,
    Content,
    // Both are functions, so each call asks the editor anew; plain values would stay as they were
    // when this module was loaded.
    count: () => editor.rows().length,
    isUnsaved: () => editor.unsaved().any,
  };
}

export const vipGiftVideo: LayerParts = {
  boxes: [
    rulesBox('vip-gift-video', 'Luật video', () => <VipRuleEditor sourceWidget="vip-gift-video" />),
  ],
  TryOut: GiftTryOut,
  load: loadEventRules,
};

export const vipJoinEffect: LayerParts = {
  boxes: [
    rulesBox('vip-join-effect', 'Luật chào mừng', () => (
      <VipRuleEditor sourceWidget="vip-join-effect" />
    )),
  ],
  TryOut: WelcomeTryOut,
  load: loadEventRules,
};

/**
 * The only layer whose rows get a test button. The trigger picks the sample, and the row goes
 * along to lend its viewer and level.
 */
export const vipLevelUp: LayerParts = {
  boxes: [
    rulesBox('vip-level-up', 'Luật lên cấp', () => (
      <VipRuleEditor
        sourceWidget="vip-level-up"
        onTriggerTest={(row) =>
          sendLevelUpTestEvent(row.triggerType === 'team_level_up' ? 'team' : 'gifter', row)
        }
      />
    )),
  ],
  TryOut: LevelUpTryOut,
  load: loadEventRules,
};
