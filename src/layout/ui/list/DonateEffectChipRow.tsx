/*
 * Shows one donation effect as a row with a switch, a button for its settings and one that copies
 * its link. Whether it is on and selected is read from the stage, and nothing is kept in the row
 * itself. A click on the row selects the layer, while switching goes through switchWidget and
 * comes back as new state.
 */
import { copyLink } from '../../../interface/ui/clipboard.ts';
import { ItemRow, Toggle } from '../../../interface/ui/kit/index.ts';
import { overlayLinkOf } from '../../../interface/ui/overlayLink.ts';
import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import type { DonateEffectItem } from '../../../widgets/donateEffects.ts';
import { isDonateEffectOn } from '../../../widgets/donateSwitches.ts';
import { showStageHint } from '../hint.ts';
import { selectLayoutItem } from '../selectItem.ts';
import { switchWidget } from '../switchWidget.ts';
import { openSettingsOf } from './openSettingsOf.ts';
import { RowTool } from './RowTool.tsx';

/**
 * Takes the wanted state from the switch instead of flipping the present one, so the hint always
 * matches what was asked for.
 */
function toggleDonateEffect({ layerId, title }: DonateEffectItem, on: boolean): void {
  switchWidget(layerId, on);
  showStageHint(`${on ? '🟢 Đã bật' : '⚪ Đã tắt'} ${title}`);
}

/** One of the overlays that answer bank donations; some have no place on the stage. */
export function DonateEffectChipRow({ effect }: { readonly effect: DonateEffectItem }) {
  // Two ids are in play: id marks the effect in the page, while layerId is what selecting,
  // switching, settings and the link work with. Swapping them would leave the row never shown as
  // selected.
  const { id, layerId, icon, title, desc } = effect;
  const { selected, isOn } = useStore(() => {
    const { layout, selectedIds } = stage.get();
    return { selected: selectedIds.includes(layerId), isOn: isDonateEffectOn(effect, layout) };
  });
  return (
    <ItemRow
      icon={icon}
      name={title}
      title={desc}
      off={!isOn}
      selected={selected}
      row={{ 'data-donate-effect-id': id, 'data-multi-selected': selected }}
      onSelect={(event) => selectLayoutItem(layerId, event)}
      tools={
        <>
          <RowTool
            selected={selected}
            label={`Cài đặt riêng ${title} đầy đủ trong App`}
            data-native-setting-effect={id}
            onClick={() => openSettingsOf(layerId)}
          >
            🎛️
          </RowTool>
          <RowTool
            selected={selected}
            label={`Sao chép link riêng ${title}`}
            title="Sao chép link riêng mục này"
            onClick={() =>
              copyLink(overlayLinkOf(layerId), `📋 Đã sao chép link riêng "${title}"!`)
            }
          >
            🔗
          </RowTool>
        </>
      }
    >
      <Toggle
        title={`Bật/Tắt ${title}`}
        checked={isOn}
        onChange={(on) => toggleDonateEffect(effect, on)}
      />
    </ItemRow>
  );
}
