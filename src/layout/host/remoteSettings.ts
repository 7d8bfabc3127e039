import { type Fields, isFields, parseJson, textOf } from '../../lib/read.ts';
import { valueEqual } from '../merge.ts';

/** The account's settings as the service stores them. Keys that the desk doesn't know go back as they came. */
export interface RemoteSettings {
  /** By section of the donate effects; the popup and the board also keep their place here. */
  readonly overlay: Fields;
  /** By widget: place, switch and `config`. */
  readonly widgets: Fields;
  readonly sakuraEnabled: boolean;
  readonly speechTemplate: string;
}

/** Nothing when the answer is no success, or holds settings that can't be read: they must not be written over. */
export function readRemoteSettings(body: Fields): RemoteSettings | undefined {
  const overlay = readRecord(body.overlay_ui_settings);
  const widgets = readRecord(body.app_widgets_settings);
  if (body.success !== true || !overlay || !widgets) return;

  return {
    overlay,
    widgets,
    sakuraEnabled: String(body.sakura_enable) !== 'false',
    speechTemplate: textOf(body.speech_template),
  };
}

/** Blank, "null" and "[]" are how an empty record is stored, too. */
function readRecord(text: unknown): Fields | undefined {
  if (text === undefined || text === null) return {};
  if (typeof text !== 'string') return;
  if (!text.trim()) return {};

  const value = parseJson(text);
  if (isFields(value)) return value;
  return value === null || valueEqual(value, []) ? {} : undefined;
}

/** What a save has to send: only the settings that differ, each as a whole. */
export function changedSettings(before: RemoteSettings, after: RemoteSettings): Fields {
  const { overlay, widgets, sakuraEnabled, speechTemplate } = after;
  return {
    ...(!valueEqual(overlay, before.overlay) && { overlay_ui_settings: JSON.stringify(overlay) }),
    ...(!valueEqual(widgets, before.widgets) && { app_widgets_settings: JSON.stringify(widgets) }),
    ...(sakuraEnabled !== before.sakuraEnabled && { sakura_enable: String(sakuraEnabled) }),
    ...(speechTemplate !== before.speechTemplate && { speech_template: speechTemplate }),
  };
}
