/*
 * Puts together the settings of the donation voice: two boxes, a listening button for the sentence
 * field and a row of try-out buttons. Data does not pass through here; the boxes and buttons read
 * shared stores, which load() fills. Both speech buttons follow one busy mark.
 */
import { Button } from '../../../interface/ui/kit/index.ts';
import { useStore } from '../../../interface/ui/store.ts';
import styles from '../boxes/Boxes.module.css';
import type { LayerParts } from '../parts.ts';
import { loadChannelVoice } from './channelVoice.ts';
import { isVoiceTested, testDonatePopup, testDonateSpeechTemplate } from './donateTests.ts';
import { SoundRules } from './SoundRules.tsx';
import { areRulesUnsaved, loadRules } from './soundRules.ts';
import { VoiceChoice } from './VoiceChoice.tsx';

function DonateTests() {
  // Disables the speech button alone. The popup test makes no speech here and stays usable.
  const busy = useStore(isVoiceTested);
  return (
    <div class={styles.two}>
      <Button
        id="btnNativeTestDonateSpeechTemplate"
        disabled={busy}
        onClick={testDonateSpeechTemplate}
      >
        {busy ? '⏳ Đang đọc...' : '🔊 Nghe Thử Câu Đọc'}
      </Button>
      <Button id="btnNativeTestDonatePopup" onClick={testDonatePopup}>
        💸 Xem Thử Popup Trong App
      </Button>
    </div>
  );
}

/** Beside the sentence itself. */
function ListenButton() {
  const busy = useStore(isVoiceTested);
  return (
    <Button
      title="Ghép thử câu đọc mẫu và phát ra tiếng"
      disabled={busy}
      onClick={testDonateSpeechTemplate}
    >
      {busy ? '⏳...' : '🔊 Nghe mẫu'}
    </Button>
  );
}

/** The popup of a donation and the voice that reads it go together. */
export const donateVoice: LayerParts = {
  boxes: [
    { title: 'Giọng đọc', Content: VoiceChoice },
    { title: 'Chuông & từ cấm', Content: SoundRules, isUnsaved: areRulesUnsaved },
  ],
  tools: { speechTemplate: ListenButton },
  TryOut: DonateTests,
  // Starts both loads without waiting. A failed voice load is kept in its store as text, so no
  // rejection needs handling here.
  load() {
    loadChannelVoice();
    loadRules();
  },
};
