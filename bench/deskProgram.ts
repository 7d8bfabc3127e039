/** The host without its window, for whoever measures its start. Its data and the service's address are named by who starts it. */
import { startWholeDesk } from '../standins/desk/wholeDesk.ts';

const [, , data = '', baseUrl = ''] = process.argv;
const desk = await startWholeDesk({ baseUrl, folders: { data } });
console.log(desk.launchUrl);
