/*
 * Puts together the settings panel of the assistant: a tab bar, the chosen tab, and a preview
 * beside both. Three of the tabs edit drafts kept in assistant.ts and share one frame, which loads
 * nothing itself but shows a failed read, locks the form until the stored settings are in, and
 * saves by button or Ctrl+S. The fourth tab tries the assistant out, so it gets neither draft nor
 * footer. The panel starts the read when it mounts; from then on its parts talk through the stores
 * and not through each other. The badge and the tools stand apart and follow those same stores.
 */
import type { ComponentChildren, ComponentType } from 'preact';
import { useEffect, useId, useMemo } from 'preact/hooks';
import { type Command, useCommand, useKeys } from '../../interface/ui/command.ts';
import { Badge, Button, ReadFailure, SaveLine, TabBar } from '../../interface/ui/kit/index.ts';
import { createSlice, useStore } from '../../interface/ui/store.ts';
import styles from './AssistantPanel.module.css';
import {
  applyAiOnlyPreset,
  isReading,
  isSaving,
  isSavingPart,
  isUnsaved,
  loadTikTokAiSettings,
  type Part,
  persona,
  reading,
  reloadTikTokAiSettings,
  replyRules,
  saveAiPersona,
  saveAiReplyRules,
  saveReadCommentsSettings,
} from './assistant.ts';
import { PersonaTab } from './PersonaTab.tsx';
import { TikTokAiPreviewPane } from './PreviewPane.tsx';
import { ReadTab } from './ReadTab.tsx';
import { RulesTab } from './RulesTab.tsx';
import { TestTab } from './TestTab.tsx';

/**
 * Lives outside the component, so the chosen tab outlasts the panel: closed and mounted again, it
 * opens where it was left.
 */
const panel = createSlice<{ readonly activeTab: Part | 'test' }>({ activeTab: 'persona' });

/**
 * Both lookups, here and in TABS, go by the same part name. For the rules the key is shorter than
 * the store: `rules` leads to replyRules.
 */
const DRAFTS = { persona, reading, rules: replyRules };

/**
 * What differs between the tabs that can be saved; all else is common to them and sits in
 * Settings.
 */
interface SettingsTab {
  readonly Content: ComponentType;
  readonly buttonId: string;
  readonly buttonText: string;
  save(): Promise<boolean>;
}

/**
 * The record demands an entry for each Part, so a new part does not compile until it has content,
 * a button and a way to save. The test tab has no entry here, which is why the panel must branch
 * on it before it renders Settings.
 */
const TABS: Readonly<Record<Part, SettingsTab>> = {
  persona: {
    Content: PersonaTab,
    buttonId: 'btnSaveTikTokAiPersona',
    buttonText: '💾 Lưu Cài Đặt TikTok AI',
    save: saveAiPersona,
  },
  reading: {
    Content: ReadTab,
    buttonId: 'btnSaveTikTokReadSettings',
    buttonText: '💾 Lưu Cài Đặt Đọc Bình Luận',
    save: saveReadCommentsSettings,
  },
  rules: {
    Content: RulesTab,
    buttonId: 'btnSaveTikTokAiRules',
    buttonText: '💾 Lưu Bộ Luật AI',
    save: saveAiReplyRules,
  },
};

/**
 * One command serves both the shortcut and the footer button, so whatever refuses the one refuses
 * the other.
 */
const saveCommand = (part: Part): Command => ({
  keys: ['Ctrl+S'],
  // Gives the first reason that applies, or false when saving may go ahead: with no save running
  // and the draft loaded, both halves end in false. The second reason matters because Ctrl+S can
  // be pressed before the stored settings have arrived, when the draft does not yet rest on them.
  cannot: () =>
    (isSaving() && 'Đang lưu...') || (!DRAFTS[part].isLoaded() && 'Chưa đọc được cài đặt đang lưu'),
  run() {
    // The promise is let go here. The footer learns how the save stands from isSavingPart and
    // isUnsaved, not from the result.
    TABS[part].save();
  },
});

/** Whether the assistant answers, as the user has set it. */
export function AssistantBadge() {
  // Both stores are read before the early return, because hooks must run in the same order on each
  // render. Until the draft is loaded no badge is shown, since neither answer would be known yet.
  const { autoReplyEnabled } = useStore(persona.shown);
  const loaded = useStore(persona.isLoaded);
  if (!loaded) return null;
  return autoReplyEnabled ? (
    <Badge tone="ok">🟢 AI Đang Bật</Badge>
  ) : (
    <Badge tone="neutral">⚪ AI Đang Tắt</Badge>
  );
}

/** What concerns all tabs. */
export function AssistantTools() {
  // A button with aria-disabled can still be focused and clicked, so the click handlers test the
  // flags themselves: `loading || reload…()` reaches the call only when loading is false.
  const loading = useStore(isReading);
  const saving = useStore(isSaving);
  return (
    <>
      <Button
        id="btnTikTokAiReload"
        look="quiet"
        aria-disabled={loading}
        onClick={() => loading || reloadTikTokAiSettings()}
      >
        {loading ? '⏳ Đang nạp...' : '🔄 Nạp lại'}
      </Button>
      <Button
        id="btnTikTokAiOnlyPreset"
        title="Tắt đọc bình luận thô, chỉ để AI trả lời và phát giọng đọc AI"
        aria-disabled={saving}
        onClick={() => saving || applyAiOnlyPreset()}
      >
        🤖 Chỉ AI trả lời
      </Button>
    </>
  );
}

/** What the service holds of it, with the edits, and the way to save them. */
function Settings({ part, over }: { readonly part: Part; readonly over: 'page' | 'dialogs' }) {
  const { Content, buttonId, buttonText } = TABS[part];
  const draft = DRAFTS[part];
  // Loaded and failure together give four views. Neither: the form is there but inert while the
  // read runs. Failure alone: only the message with its retry. Loaded alone: the form can be used.
  // Both, as when a later read fails: the message stands above a form that still works.
  const loaded = useStore(draft.isLoaded);
  const failure = useStore(draft.failure);
  // Asks about this part only, whereas the command asks isSaving, which takes no part. So the
  // button can keep its usual text while the command is refused because of a save elsewhere.
  const saving = useStore(() => isSavingPart(part));
  const unsaved = useStore(() => isUnsaved(part));
  // The two memos keep the command and its array the same objects from render to render; a literal
  // passed to useKeys would be a new array each time.
  const save = useMemo(() => saveCommand(part), [part]);
  const keys = useMemo(() => [save], [save]);
  useKeys(keys, over);
  return (
    <>
      <div class={styles.content}>
        {failure && (
          <ReadFailure what="cài đặt đang lưu" onRetry={loadTikTokAiSettings}>
            {failure}
          </ReadFailure>
        )}
        {(loaded || !failure) && (
          <div class={styles.form} inert={!loaded}>
            <Content />
          </div>
        )}
      </div>
      <footer>
        <SaveLine state={unsaved && !saving ? 'unsaved' : undefined} />
        <Button id={buttonId} look="primary" {...useCommand(save, 'Ctrl+S')}>
          {saving ? '⏳ Đang lưu...' : buttonText}
        </Button>
      </footer>
    </>
  );
}

interface TabLabelProps {
  readonly part: Part;
  readonly children: ComponentChildren;
}

function TabLabel({ part, children }: TabLabelProps) {
  // Preact writes false on a data attribute as the text "false", so a style has to match the value
  // and not the mere presence of the attribute.
  const unsaved = useStore(() => isUnsaved(part));
  return <span data-unsaved={unsaved}>{children}</span>;
}

interface PanelProps {
  readonly id: string;
  /** Whether it stands on a page or in a dialog. */
  readonly over: 'page' | 'dialogs';
}

/** The whole set-up of the assistant: left what is set, right what viewers see and hear. */
export function TikTokAiSettingsPanel({ id, over }: PanelProps) {
  // Ties the tab bar to the element it controls; a generated id stays unique even if the panel
  // stands on a page and in a dialog at once.
  const panelId = useId();
  const { activeTab } = useStore(panel.get);
  const ruleCount = useStore(() => replyRules.shown().length);
  // Runs once for each mount, after the first render, so that render has to cope with drafts that
  // are not loaded.
  useEffect(() => {
    loadTikTokAiSettings();
  }, []);

  // Spreading false adds nothing, so the buttons that are not chosen lack the autofocus key
  // altogether.
  const tab = (button: string, chosen: boolean) => ({
    id: button,
    ...(chosen && { autofocus: '1' }),
  });
  // `as const` keeps the ids literal. That lets onSelect hand its choice straight to the slice,
  // and leaves a plain Part for Settings once 'test' is ruled out.
  const choices = [
    {
      id: 'persona',
      label: <TabLabel part="persona">🧠 1. Tính Cách & Phản Hồi AI</TabLabel>,
      button: tab('tabTikTokAiPersona', activeTab === 'persona'),
    },
    {
      id: 'reading',
      label: <TabLabel part="reading">🔊 2. Đọc Bình Luận & Quà Tặng</TabLabel>,
      button: tab('tabTikTokAiRead', activeTab === 'reading'),
    },
    {
      id: 'rules',
      label: <TabLabel part="rules">⚡ 3. Luật Xử Lý Sự Kiện ({ruleCount})</TabLabel>,
      button: tab('tabTikTokAiRules', activeTab === 'rules'),
    },
    {
      id: 'test',
      label: '🧪 4. Bắn Thử AI & Nhật Ký',
      button: tab('tabTikTokAiTest', activeTab === 'test'),
    },
  ] as const;
  // The key on Settings makes each tab a new instance, so state inside its fields and the bound
  // shortcut do not carry over from the tab before.
  return (
    <div id={id} class={styles.split}>
      <section id="tiktokAiNativePanel" class={styles.main}>
        <TabBar
          label="Cài đặt Trợ lý TikTok AI"
          panelId={panelId}
          choices={choices}
          selected={activeTab}
          onSelect={(chosen) => panel.set({ activeTab: chosen })}
        />
        <div
          id={panelId}
          role="tabpanel"
          aria-label="Cài đặt Trợ lý TikTok AI"
          class={styles.panel}
        >
          {activeTab === 'test' ? (
            <div class={styles.content}>
              <TestTab />
            </div>
          ) : (
            <Settings key={activeTab} part={activeTab} over={over} />
          )}
        </div>
      </section>
      <TikTokAiPreviewPane />
    </div>
  );
}
