import { type Fields, fieldsOf, textOf } from '../lib/read.ts';
import { resolveVoiceModelInfo, type TtsVoice } from '../speech/voiceModelCatalog.ts';

/** What the service tells of the voices: all that there are, and which one speaks where none is chosen. */
export interface KnownVoices {
  readonly voices: readonly TtsVoice[];
  /** The channel's own voice. */
  readonly channel: { readonly id: string; readonly name: string; readonly elevenModel: string };
  /** The voice that the assistant has spoken with. */
  readonly actual: { readonly id: string; readonly name: string; readonly provider: string };
}

const ELEVEN_MODEL = 'eleven_v3';

/** The channel's voice, of its configuration. */
export function readChannelVoice(answer: Fields): KnownVoices['channel'] {
  const config = answer.config ? fieldsOf(answer.config) : answer;
  return {
    id: textOf(config.elevenlabs_voice_id) || textOf(config.voice_id),
    name: textOf(config.elevenlabs_voice_name) || textOf(config.voice_name),
    elevenModel: textOf(config.elevenlabs_model) || ELEVEN_MODEL,
  };
}

export function readActualVoice(answer: Fields): KnownVoices['actual'] {
  return {
    id: textOf(answer.actualVoiceId),
    name: textOf(answer.actualVoiceName),
    provider: textOf(answer.actualVoiceProvider),
  };
}

export const NO_VOICES: KnownVoices = {
  voices: [],
  channel: readChannelVoice({}),
  actual: readActualVoice({}),
};

/** The chosen voice; where none is chosen, the one that speaks then. */
export function voiceInForce(chosen: string, { channel, actual }: KnownVoices): string {
  return (chosen || channel.id || actual.id).trim();
}

export interface AiVoiceSummary {
  readonly voiceName: string;
  readonly modelName: string;
  readonly summaryText: string;
}

/** Who speaks with the chosen voice, or where none is chosen. */
export function describeAiVoice(chosen: string, known: KnownVoices): AiVoiceSummary {
  const { voices, channel, actual } = known;
  const id = voiceInForce(chosen, known);
  const voice = voices.find((one) => one.id === id);
  if (voice) {
    const { modelName } = resolveVoiceModelInfo(voice, channel.elevenModel);
    return {
      voiceName: voice.name,
      modelName,
      summaryText: `${voice.name} — [Model: ${modelName}]`,
    };
  }
  const name = actual.name || channel.name || 'Giọng mặc định của kênh';
  const provider = actual.provider || 'ElevenLabs / ZeroTTS';
  return {
    voiceName: name,
    modelName: `${provider} (${channel.elevenModel})`,
    summaryText: `${name} — [Model: ${provider}]`,
  };
}
