import { fieldsOf, textOf } from '../../src/lib/read.ts';
import { Refusal } from '../../src/lib/refusal.ts';
import type { StandinCall } from './route.ts';
import { editOnWeb, settingsOf } from './settings.ts';
import type { ServiceStandin } from './standin.ts';
import { readTrouble } from './trouble.ts';

/**
 * The stand-in's strings, for whoever runs it as a program:
 *   GET  /control/requests                      what arrived
 *   POST /control/forget
 *   POST /control/trouble  {route, kind, …}     see `Trouble`
 *   POST /control/calm                          ends every trouble, lets held requests go on
 *   POST /control/settings {slug, app_widgets_settings: {"gift-jar": {enabled: false}}, speech_template: "…"}
 */
export function answerControl(
  { method, url, body, store }: StandinCall,
  standin: ServiceStandin,
): Response {
  switch (`${method} ${url.pathname}`) {
    case 'GET /control/requests':
      return Response.json(standin.requests);
    case 'POST /control/forget':
      standin.forget();
      break;
    case 'POST /control/trouble':
      standin.trouble(textOf(body.route), readTrouble(body));
      break;
    case 'POST /control/calm':
      standin.calm();
      break;
    case 'POST /control/settings': {
      const account = standin.account(textOf(body.slug));
      for (const [id, fields] of Object.entries(fieldsOf(body.app_widgets_settings))) {
        editOnWeb(account, 'app_widgets_settings', { [id]: fieldsOf(fields) });
      }
      for (const [id, fields] of Object.entries(fieldsOf(body.overlay_ui_settings))) {
        editOnWeb(account, 'overlay_ui_settings', { [id]: fieldsOf(fields) });
      }
      const settings = settingsOf(account);
      settings.speech_template = textOf(body.speech_template) || settings.speech_template;
      settings.sakura_enable = textOf(body.sakura_enable) || settings.sakura_enable;
      store.save();
      break;
    }
    default:
      throw new Refusal(404, 'Unknown control');
  }
  return Response.json({ success: true });
}
