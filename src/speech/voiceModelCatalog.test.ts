/*
 * Checks how raw fields of the service's list become model names and groups. Entries go through
 * `readVoices` first, so its trimming, lower-casing and defaults are tested along with the choice
 * of model.
 */
import { expect, test } from 'vitest';
import {
  groupVoicesByProviderWithModel,
  readVoices,
  resolveVoiceModelInfo,
} from './voiceModelCatalog.ts';

// The first row's id holds both Wavenet and Standard, and WaveNet wins because it is looked for
// earlier. `CapCut` as a model id keeps its case, misses the comparison with `capcut` and ends at
// ElevenLabs; as a provider it is lower-cased and matches.
test.each([
  [{ provider: ' Google ', provider_voice_id: 'vi-VN-Wavenet-Standard' }, 'Google · WaveNet'],
  [{ provider: 'google', category: 'Premium' }, 'Google · Premium'],
  [{ provider: 'google' }, 'Google TTS · Standard/WaveNet'],
  [{ provider: 'vibi', vibi_model_id: 'speech-02-hd' }, 'Vibi · MiniMax (speech-02-hd)'],
  [{ provider: 'vibi', vibi_provider: 'MiniMax' }, 'Vibi · MiniMax (speech-2.8-hd)'],
  [{ provider: 'vibi', vibi_model_id: 'CapCut' }, 'Vibi · ElevenLabs (CapCut)'],
  [{ provider: 'vibi', vibi_provider: 'capcut' }, 'Vibi · CapCut TTS'],
  [{ provider: 'vibi' }, 'Vibi · ElevenLabs (now)'],
  [{ provider: 'zerotts', category: 'Giọng Cá Nhân' }, 'ZeroTTS · Giọng cá nhân'],
  [{}, 'ElevenLabs · now'],
  [{ provider: 'azure', model: 'own' }, 'ElevenLabs · own'],
])('the model of %j is %s', (fields, model) => {
  const [voice] = readVoices([{ id: 1, ...fields }]);
  expect(resolveVoiceModelInfo(voice, 'now').modelName).toBe(model);
});

test('voices stand by provider in a fixed order, those without an id nowhere', () => {
  // The third entry is dropped despite its `voice_id`: `??` passes over null and undefined only,
  // so the empty id stands.
  const list = [
    { id: 'c', name: 'Cam', provider: 'capcut' },
    { voice_id: 7, name: ' An ', gender: 'Nữ', provider: 'edge' },
    { id: '', voice_id: 'x', provider: 'edge' },
    { name: 'Không mã' },
    null,
  ];
  const groups = groupVoicesByProviderWithModel(readVoices(list));
  expect(groups.map(({ key }) => key)).toEqual(['edge', 'capcut']);
  expect(groups[0]).toMatchObject({
    label: '🔵 Edge TTS Miễn phí (Model: Microsoft Neural) (1 giọng)',
    options: [['7', 'An (Nữ) — [Model: Edge TTS · Microsoft Neural]', 'An (Nữ)']],
  });
});
