/*
 * Renders one voice setting: a list of voices grouped by provider, and a button beside it that
 * plays a sample. It keeps no choice of its own. The chosen id comes in as `value` and leaves
 * through `onChange`, while the known voices and the last loading failure are read from the
 * assistant's shared state.
 */
import { Select } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { groupVoicesByProviderWithModel } from '../../speech/voiceModelCatalog.ts';
import type { SampleId } from '../samples.ts';
import { describeAiVoice } from '../voiceSummary.ts';
import { knownVoices, voicesFailure } from './assistant.ts';
import { Listen, Setting } from './Setting.tsx';

interface VoiceSelectProps {
  readonly id: string;
  readonly label: string;
  /** The rest of the label, for whoever asks. */
  readonly title: string;
  /** What speaks while none is chosen. */
  readonly standard: string;
  /**
   * Empty while none is chosen, which selects the first option, since its id is the empty string
   * too.
   */
  readonly value: string;
  onChange(id: string): void;
  readonly sample: SampleId;
  readonly sampleId: string;
}

/** Chooses a voice, tells which model speaks with it, and lets it be heard first. */
export function VoiceSelect(props: VoiceSelectProps) {
  const { id, label, title, standard, value, onChange, sample, sampleId } = props;
  const known = useStore(knownVoices);
  const failure = useStore(voicesFailure);
  const { voiceName, modelName } = describeAiVoice(value, known);
  // Described for an empty id whatever `value` is, so that the first option names the voice that
  // would speak without a choice even while another one is selected.
  const { summaryText } = describeAiVoice('', known);
  const groups = groupVoicesByProviderWithModel(known.voices, known.channel.elevenModel);
  const model = `Thuộc Model: ${modelName}`;
  return (
    <Setting
      label={label}
      title={`${title}\nGiọng: ${voiceName} • ${model}`}
      hint={value ? model : `${voiceName} • ${model}`}
      error={failure && `Không tải được danh sách giọng đọc: ${failure}`}
    >
      <Select
        id={id}
        options={[['', `🔊 ${standard} (${summaryText})`, `🔊 ${standard}`], ...groups]}
        value={value}
        unlisted={voiceName}
        onChange={onChange}
      />
      <Listen id={sampleId} sample={sample} icon="▶️" title={`Nghe thử: ${label}`}>
        Nghe thử
      </Listen>
    </Setting>
  );
}
