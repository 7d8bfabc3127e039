/** LIVE Studio's windows, through the debugging port that it opens for the desk. */
import { connect } from 'node:net';
import { fieldsOf, listOf, parseJson, textOf } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';

/** A window, or the page of a browser source. */
export interface StudioTarget {
  /** As LIVE Studio tells it. */
  readonly url: string;
  /** In lower case and with single slashes. */
  readonly path: string;
  /** Where its script can be run. */
  readonly socket: string;
}

const refuse = (sentence: string) => new Refusal(503, sentence);

/** Whether anybody listens there: a hundred times cheaper than to ask for the targets. */
export function isListening(port: number): Promise<boolean> {
  const { promise, resolve } = Promise.withResolvers<boolean>();
  const connection = connect({ port, host: '127.0.0.1', timeout: 1_000 });
  connection.once('connect', () => resolve(true));
  connection.once('timeout', () => resolve(false));
  connection.once('error', () => resolve(false));
  return promise.finally(() => connection.destroy());
}

/** Every page that can be reached. Fails when nothing answers on this port. */
export async function listTargets(port: number, limitMs: number): Promise<readonly StudioTarget[]> {
  const answer = await fetch(`http://127.0.0.1:${port}/json/list`, {
    signal: AbortSignal.timeout(limitMs),
  });
  const list = answer.ok ? parseJson(await answer.text()) : undefined;
  if (!answer.ok) throw refuse('LIVE Studio chưa phản hồi trên cổng điều khiển cục bộ.');
  if (!Array.isArray(list)) throw refuse('LIVE Studio chưa tải danh sách cửa sổ điều khiển.');
  return listOf(list)
    .map(fieldsOf)
    .filter(({ type, webSocketDebuggerUrl }) => type === 'page' && webSocketDebuggerUrl)
    .map(({ url, webSocketDebuggerUrl }) => ({
      url: textOf(url),
      path: textOf(url)
        .toLowerCase()
        .replace(/[\\/]+/g, '/'),
      socket: textOf(webSocketDebuggerUrl),
    }));
}

/** Runs an expression in a page, waits for its value and gives it. */
export function evaluate(socket: string, expression: string, limitMs: number): Promise<unknown> {
  const { promise, resolve, reject } = Promise.withResolvers<unknown>();
  const connection = new WebSocket(socket);
  let isOpen = false;
  const timer = setTimeout(
    () => reject(refuse('Quá thời gian chờ phản hồi từ LIVE Studio.')),
    limitMs,
  );
  connection.addEventListener('open', () => {
    isOpen = true;
    const params = { expression, awaitPromise: true, returnByValue: true };
    connection.send(JSON.stringify({ id: 1, method: 'Runtime.evaluate', params }));
  });
  connection.addEventListener('message', ({ data }) => {
    const { id, error, result } = fieldsOf(parseJson(String(data)));
    if (id !== 1) return;
    const { exceptionDetails, result: answer } = fieldsOf(result);
    if (error || exceptionDetails) {
      reject(refuse('LIVE Studio chưa thực thi được lệnh. Hãy tải lại danh sách để kiểm tra.'));
    } else resolve(fieldsOf(answer).value);
  });
  const lost = () =>
    reject(
      refuse(
        isOpen
          ? 'LIVE Studio đã đóng giữa chừng. Mở lại LIVE Studio rồi quét lại nguồn để kiểm tra.'
          : 'Không kết nối được WebSocket điều khiển của LIVE Studio.',
      ),
    );
  connection.addEventListener('error', lost);
  connection.addEventListener('close', lost);
  return promise.finally(() => {
    clearTimeout(timer);
    connection.close();
  });
}
