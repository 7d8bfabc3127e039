/*
 * Asks whose values stay when the web and the app have changed the same settings. The component
 * reads the pending question from conflictQuestion through useStore and draws nothing while there
 * is none. Otherwise a dialog lists the conflicts, and the clicked button passes 'desk' or 'web'
 * to the question's onAnswer.
 */
import { Dialog, SettingLabel } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import type { SyncConflict } from '../../layout/layout.ts';
import { conflictLabel, layerNameOf } from '../layerNames.ts';
import styles from './ConflictQuestion.module.css';
import { conflictQuestion } from './conflictQuestion.ts';
import { partsOf } from './layerParts.ts';

/**
 * Finds the box whose keys include the conflicting setting; undefined when the widget has no boxes
 * or none lists the key.
 */
const boxOf = ({ widgetId, key }: SyncConflict) =>
  partsOf(widgetId).boxes?.find(({ keys }) => keys?.includes(key));

/** The web has changed the same settings: whose values stay? There is no answer by accident. */
export function ConflictQuestion() {
  const asked = useStore(() => conflictQuestion.get().asked);
  if (!asked) return null;
  const { conflicts, onAnswer } = asked;
  return (
    <Dialog
      question
      width={516}
      title="Trên web vừa có thay đổi ở cùng mục bạn đang sửa:"
      footer={
        <div class={styles.answers}>
          <button type="button" onClick={() => onAnswer('desk')}>
            <b>Giữ bản trong app</b>
            ghi đè bản web
          </button>
          <button type="button" onClick={() => onAnswer('web')}>
            <b>Giữ bản web cho các mục trên</b>
            các mục khác vẫn được lưu
          </button>
        </div>
      }
    >
      <ul class={styles.conflicts}>
        {conflicts.map((conflict) => {
          const { icon, name } = layerNameOf(conflict.widgetId);
          // One widget can have several conflicts, so the list key joins widget and setting. The
          // label falls back from the conflict's own to its box's title, then to the bare key.
          return (
            <li key={`${conflict.widgetId} ${conflict.key}`}>
              <span aria-hidden="true">{icon}</span>
              <span>{name}</span>
              <b>
                <SettingLabel
                  text={conflictLabel(conflict) ?? boxOf(conflict)?.title ?? conflict.key}
                />
              </b>
            </li>
          );
        })}
      </ul>
    </Dialog>
  );
}
