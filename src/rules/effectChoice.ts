import { type Fields, fieldsOf, textOf } from '../lib/read.ts';
import type { EventRuleAction } from './rule.ts';

/**
 * The action with one of its effects; nothing when none of them can play. The same key picks the same
 * effect in every overlay and on every run; without one, chance decides.
 */
export function pickEffect(action: EventRuleAction, key: string): EventRuleAction | undefined {
  const { effectChoices, ...rest } = action;
  if (!Array.isArray(effectChoices)) return action;

  const playable = effectChoices.filter(isPlayable);
  const draw = key ? hash(key) : Math.floor(Math.random() * playable.length);
  const choice = playable[draw % playable.length];
  return choice && { ...rest, ...choice };
}

function isPlayable(choice: unknown): choice is Fields {
  const { effectManifest, effectProjectId, effectVersionId } = fieldsOf(choice);
  const { effectId } = fieldsOf(effectManifest);
  return [effectId, effectProjectId, effectVersionId].every((id) => textOf(id) !== '');
}

/** FNV-1a over the text's characters, as the overlay pages reckon it. */
function hash(text: string): number {
  let value = 2_166_136_261;
  for (const character of text) value = Math.imul(value ^ character.charCodeAt(0), 16_777_619);
  return value >>> 0;
}
