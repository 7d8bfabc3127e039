/*
 * Edits the amount bands with their ring sounds, the banned words and the reading dictionary. The
 * values shown come from the stores of soundRules, and each keystroke goes back there, so the
 * components keep no state of their own. Bands and texts share one save bar, with one unsaved flag
 * and one saving flag for both. Until the rules are loaded, a loading sign or a failure with a
 * retry stands in place of the form.
 */
import {
  Button,
  Failure,
  IconButton,
  Loading,
  NumberField,
  TextArea,
  TextField,
} from '../../../interface/ui/kit/index.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { finiteNumberOf, textOf } from '../../../lib/read.ts';
import styles from '../boxes/Boxes.module.css';
import { ListBox, ListRow } from '../ListBox.tsx';
import { SaveBar } from '../SaveBar.tsx';
import { testRingSound } from './donateTests.ts';
import {
  areRulesLoaded,
  areRulesUnsaved,
  audioRules,
  giveRulesUp,
  isSavingRules,
  loadRules,
  rulesFailure,
  saveAudioAndTextRules,
  textRules,
} from './soundRules.ts';

/**
 * A new band starts at 10,000 and is open above: its null maximum shows as an empty field.
 */
const NEW_BAND = {
  name: 'Mốc mới',
  min_amount: 10_000,
  max_amount: null,
  audio_url: '',
  volume: 100,
  enabled: true,
};

/**
 * Each field edits its own part of the band with that id. A missing minimum is shown as the 10,000
 * of a new band, while a stored 0 stays 0. Emptying the minimum stores 0; emptying the maximum
 * passes the empty entry on, which stands for no limit. Bands keep the order of the store: nothing
 * here sorts them or compares their limits with each other.
 */
function AmountBands() {
  const rows = useStore(audioRules.rows);
  return (
    <ListBox
      title="🔔 Mốc Tiền & Nhạc Chuông Riêng"
      count={rows.length}
      tools={<Button onClick={() => audioRules.add(NEW_BAND)}>➕ Thêm mốc tiền</Button>}
    >
      {rows.map(({ id, min_amount, max_amount, audio_url }) => (
        <ListRow key={id} removeLabel="Xoá mốc này" onRemove={() => audioRules.remove(id)}>
          <NumberField
            title="Từ VNĐ"
            placeholder="Từ VNĐ"
            step={10_000}
            min={0}
            value={finiteNumberOf(min_amount ?? NEW_BAND.min_amount) ?? ''}
            onChange={(entered) => audioRules.edit(id, { min_amount: entered || 0 })}
          />
          <NumberField
            title="Đến dưới (trống = không giới hạn)"
            placeholder="Đến <"
            step={10_000}
            min={0}
            value={finiteNumberOf(max_amount) ?? ''}
            onChange={(entered) => audioRules.edit(id, { max_amount: entered })}
          />
          <TextField
            aria-label="Nhạc chuông"
            placeholder="URL MP3 chuông báo cho mốc này..."
            value={textOf(audio_url)}
            onChange={(entered) => audioRules.edit(id, { audio_url: entered })}
          />
          <IconButton
            label="Nghe thử nhạc chuông mốc này"
            onClick={() => testRingSound(textOf(audio_url))}
          >
            ▶
          </IconButton>
        </ListRow>
      ))}
    </ListBox>
  );
}

/** Which sound a donation plays, and how its words are read. */
export function SoundRules() {
  // Both texts live in one object, so the edits below spread the current rules before they set
  // their own part. Without that, typing a banned word would drop the dictionary.
  const { bannedWords, dictionary } = useStore(textRules.shown);
  const { loaded, failure, unsaved, saving } = useStore(() => ({
    loaded: areRulesLoaded(),
    failure: rulesFailure(),
    unsaved: areRulesUnsaved(),
    saving: isSavingRules(),
  }));
  // No field and no save bar is drawn before the rules are there, so nobody can type into or save
  // a form that is still empty.
  if (!loaded) {
    return failure ? (
      <Failure title="Không tải được luật âm thanh" onRetry={loadRules}>
        {failure}
      </Failure>
    ) : (
      <Loading />
    );
  }
  return (
    <>
      <AmountBands />
      <div class={styles.texts}>
        <TextField
          label="🛡️ Từ cấm trên Popup & Giọng đọc (cách nhau dấu phẩy)"
          placeholder="VD: lừa đảo, web đen..."
          value={bannedWords}
          onChange={(typed) => textRules.edit((rules) => ({ ...rules, bannedWords: typed }))}
        />
        <TextArea
          label="📖 Từ điển đọc thay thế (Mỗi dòng: từ_gốc=cách_đọc)"
          placeholder={'VD: k=nghìn\nm=triệu'}
          value={dictionary}
          onChange={(typed) => textRules.edit((rules) => ({ ...rules, dictionary: typed }))}
        />
      </div>
      <SaveBar
        label="💾 Lưu Mốc & Từ Cấm"
        {...{ unsaved, saving }}
        onSave={saveAudioAndTextRules}
        onGiveUp={giveRulesUp}
      />
    </>
  );
}
