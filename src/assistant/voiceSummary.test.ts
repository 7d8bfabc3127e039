/*
 * Checks which voice and model are named for a chosen voice, for none, for an unlisted one and
 * when nothing is known.
 */
import { expect, test } from 'vitest';
import { readVoices } from '../speech/voiceModelCatalog.ts';
import { describeAiVoice, NO_VOICES, readActualVoice, readChannelVoice } from './voiceSummary.ts';

const voices = readVoices([{ id: 'an', name: 'An', provider: 'edge' }]);
const channel = readChannelVoice({
  config: { voice_id: 'an', elevenlabs_model: 'eleven_flash_v2' },
});
/**
 * It has no id, so it can't be found in the list. For `x` only its name and provider are used,
 * with the model taken from the channel.
 */
const actual = readActualVoice({ actualVoiceName: 'Mai', actualVoiceProvider: 'vibi' });

test.each([
  ['the chosen one', 'an', { ...NO_VOICES, voices }, 'An', 'Edge TTS · Microsoft Neural'],
  ['the channel’s own', '', { ...NO_VOICES, voices, channel }, 'An', 'Edge TTS · Microsoft Neural'],
  [
    'one that is not listed',
    'x',
    { ...NO_VOICES, actual, channel },
    'Mai',
    'vibi (eleven_flash_v2)',
  ],
  ['nobody known', '', NO_VOICES, 'Giọng mặc định của kênh', 'ElevenLabs / ZeroTTS (eleven_v3)'],
])('%s speaks', (_, id, known, voiceName, modelName) => {
  expect(describeAiVoice(id, known)).toMatchObject({ voiceName, modelName });
});
