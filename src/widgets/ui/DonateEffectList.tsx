/*
 * Lists the donate effects as rows, each with a switch, a menu and a title to click, and ends with
 * a button that leads to the settings of the TikTok assistant. The rows come from
 * DONATE_EFFECT_ITEMS. Whether one is on is read from the stage layout through the store, and a
 * click on the switch goes back by way of setWidgetEnabled, so no row holds a state of its own.
 */
import { copyLink } from '../../interface/ui/clipboard.ts';
import { useCommand } from '../../interface/ui/command.ts';
import { deskCommands } from '../../interface/ui/deskCommands.ts';
import { openNativeLayerModal } from '../../interface/ui/dialogs.ts';
import { Button, Card, Hint, MenuItem, SettingLabel } from '../../interface/ui/kit/index.ts';
import { showOnStage } from '../../interface/ui/navigation.ts';
import { overlayLinkOf } from '../../interface/ui/overlayLink.ts';
import { stage } from '../../interface/ui/stage.ts';
import { setWidgetEnabled } from '../../interface/ui/stageSync.ts';
import { useStore } from '../../interface/ui/store.ts';
import { DONATE_EFFECT_ITEMS, type DonateEffectItem } from '../donateEffects.ts';
import { isDonateEffectOn } from '../donateSwitches.ts';
import styles from './DonateEffectList.module.css';
import { SwitchRow } from './SwitchRow.tsx';

function DonateEffectCard({ item }: { readonly item: DonateEffectItem }) {
  // The link that is copied is built from layerId; onlyParam appears just in the note of the menu
  // entry. The two have to agree for the note to describe the link.
  const { layerId, icon, title, desc, onlyParam } = item;
  // Worked out from the layout instead of kept in local state, so a layer switched elsewhere can
  // show correctly here too.
  const enabled = useStore(() => isDonateEffectOn(item, stage.get().layout));
  // Shared by the menu entry and the title button, so both open the same dialog.
  const openSettings = () => openNativeLayerModal(layerId);
  const copy = () => copyLink(overlayLinkOf(layerId), `📋 Đã sao chép link riêng "${title}"!`);
  return (
    <SwitchRow
      {...{ layerId, icon, name: title, enabled }}
      hint={`Bật / Tắt ${title}`}
      onSwitch={(on) => {
        // Here on is the state being switched to, not the present one, so true gives the message
        // with "bật" and false the one with "tắt".
        setWidgetEnabled(layerId, on, `✅ Đã ${on ? 'bật' : 'tắt'} "${title}".`);
      }}
      menu={
        <>
          <MenuItem icon="🎛️" label="Cài đặt App" note={desc} onClick={openSettings} />
          <MenuItem icon="📐" label="Bố cục" onClick={() => showOnStage(layerId)} />
          <MenuItem
            icon="📋"
            label="Link riêng"
            note={`Nguồn riêng: ?only=${onlyParam}`}
            onClick={copy}
          />
        </>
      }
    >
      <button type="button" class={styles.name} onClick={openSettings}>
        <SettingLabel text={title} />
      </button>
    </SwitchRow>
  );
}

/** What answers donations on air, and the way to the assistant that reads them aloud. */
export function DonateEffectList() {
  return (
    <Card id="widgetsDonateEffectsSection" class={styles.donate}>
      <h2 title="Không cần mở Web">
        <SettingLabel text="✨ Các Mục Hiển Thị Trong Hiệu Ứng Donate & Trợ Lý TikTok AI (Giao Diện App)" />
      </h2>
      <ul id="donateEffectsCatalogGrid">
        {DONATE_EFFECT_ITEMS.map((item) => (
          <DonateEffectCard key={item.id} item={item} />
        ))}
      </ul>
      <section>
        <h3>🤖 Trợ Lý TikTok AI Tự Trả Lời Bình Luận & Đọc Quà Tặng</h3>
        <Hint>
          Chỉnh tính cách AI, chọn giọng đọc, lọc spam, bật chế độ "Chỉ AI trả lời" và tạo luật phản
          hồi ngay trong App.
        </Hint>
        <Button id="btnWidgetsOpenTikTokAi" {...useCommand(deskCommands.setUpTikTokAi)}>
          🤖 Mở Cài Đặt TikTok AI (App)
        </Button>
      </section>
    </Card>
  );
}
