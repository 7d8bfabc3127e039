/*
 * Draws the VIP effects with their fields, and under them the top donors with a choice of effect
 * for each. The components keep no state of their own: they read the library in vipEffects.ts
 * through useStore, and their handlers call functions there that change the library or ask the
 * service. Until a first reading has succeeded, only a loading sign or the failure with a retry is
 * shown.
 */
import {
  Button,
  Failure,
  IconButton,
  Loading,
  Select,
  Sent,
  TextField,
} from '../../../interface/ui/kit/index.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { VIDEOS } from '../../../media/fileTypes.ts';
import { MediaUploadField } from '../../../media/ui/MediaUploadField.tsx';
import { ListBox, ListRow } from '../ListBox.tsx';
import {
  addVipEffect,
  assignVipEffect,
  deleteVipEffect,
  editVipEffect,
  isEffectUnsaved,
  isLibraryLoaded,
  libraryFailure,
  loadVipLibrary,
  pickVipEffect,
  saveVipEffect,
  type VipEffect,
  vipEffects,
  vipProfiles,
} from './vipEffects.ts';

function EffectRow({ effect }: { readonly effect: VipEffect }) {
  const { id, name, popupText, videoUrl } = effect;
  // Goes by the edits in the store, so the save button is enabled only while this effect differs
  // from what is stored.
  const unsaved = useStore(() => isEffectUnsaved(id));
  // Shared by the button and by leaving the link field. Leaving the field without a change costs
  // no request, because saveVipEffect returns early when the effect has no edits.
  const save = () => saveVipEffect(id);
  return (
    <ListRow
      removeLabel={`Xoá hiệu ứng ${name}`}
      onRemove={() => deleteVipEffect(id)}
      below={
        // A link that is typed counts when its field is left, a file as soon as it is there.
        <div onBlurCapture={save}>
          <MediaUploadField
            kind="vip-effect"
            accept={`${VIDEOS},image/gif`}
            placeholder="URL Video hiệu ứng VIP..."
            buttonLabel="⬆️ Video"
            showProcessingMode
            value={videoUrl}
            onChange={(url, uploaded) => {
              // Has to come before the save below, which takes what it sends from the store and
              // would not see the new link otherwise.
              editVipEffect(id, { videoUrl: url });
              // A cleared link is saved at once, like an uploaded file. A link that is half typed
              // only becomes an edit here and waits for the blur.
              if (uploaded || !url) save();
            }}
          />
        </div>
      }
    >
      <TextField
        aria-label="Tên hiệu ứng"
        placeholder="Tên hiệu ứng (VD: Galaxy)"
        value={name}
        onChange={(entered) => editVipEffect(id, { name: entered })}
      />
      <TextField
        aria-label="Chữ Popup khi vào phòng"
        placeholder="Chữ Popup khi vào phòng"
        value={popupText}
        onChange={(entered) => editVipEffect(id, { popupText: entered })}
      />
      <IconButton label={`Lưu hiệu ứng ${name}`} disabled={!unsaved} onClick={save}>
        💾
      </IconButton>
    </ListRow>
  );
}

/**
 * A choice in the list is only noted by pickVipEffect. It comes back as the profile's effectId
 * through vipProfiles, and that is what the button hands to assignVipEffect.
 */
function TopDonors() {
  const profiles = useStore(vipProfiles);
  // Reads the effects with their edits, so a name that is typed but not saved already shows in the
  // choice. An empty name gets a placeholder, as its option would be blank.
  const effects = useStore(() =>
    vipEffects().map(({ id, name }) => [id, name || 'Chưa đặt tên'] as const),
  );
  return (
    <ListBox
      title="🏆 Top Donate Hiện Tại"
      count={profiles.length}
      tools={
        <Button look="quiet" onClick={loadVipLibrary}>
          🔄 Tải lại
        </Button>
      }
      hint={profiles.length === 0 && 'Chưa có VIP nào hoàn thành Rocket hoặc được gán hiệu ứng.'}
    >
      {profiles.map((profile) => (
        <ListRow key={profile.id}>
          <Sent>{profile.name}</Sent>
          <span>💎 {profile.diamonds.toLocaleString('vi-VN')}</span>
          <Select<string>
            title={`Hiệu ứng cho ${profile.name}`}
            options={[['', '— Chọn hiệu ứng —'], ...effects]}
            value={profile.effectId}
            onChange={(effectId) => pickVipEffect(profile.id, effectId)}
          />
          <Button onClick={() => assignVipEffect(profile)}>🎬 Gán & Phát</Button>
        </ListRow>
      ))}
    </ListBox>
  );
}

/** What VIP viewers get when they come in, and who has earned it. */
export function VipLibrary() {
  const effects = useStore(vipEffects);
  const { loaded, failure } = useStore(() => ({
    loaded: isLibraryLoaded(),
    failure: libraryFailure(),
  }));
  // Looks at loaded before failure: when a later reading fails, loaded stays true and the lists
  // remain in view instead of giving way to the failure.
  if (!loaded) {
    // The failure is cleared only by a reading that succeeds, so this box also stays while a retry
    // is on its way.
    return failure ? (
      <Failure title="Không tải được thư viện VIP" onRetry={loadVipLibrary}>
        {failure}
      </Failure>
    ) : (
      <Loading />
    );
  }
  return (
    <>
      <ListBox
        title="👑 Danh sách Hiệu ứng VIP thưởng Top Rocket"
        count={effects.length}
        tools={<Button onClick={addVipEffect}>➕ Thêm Hiệu ứng VIP</Button>}
      >
        {effects.map((effect) => (
          <EffectRow key={effect.id} effect={effect} />
        ))}
      </ListBox>
      <TopDonors />
    </>
  );
}
