/** LIVE Studio's windows, through the debugging port that it opens for the desk. */
import { once } from 'node:events';
import { request } from 'node:http';
import { connect } from 'node:net';
import { text as readText } from 'node:stream/consumers';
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
  const { status, text } = await get(`http://127.0.0.1:${port}/json/list`, limitMs);
  if (status !== 200) throw refuse('LIVE Studio chưa phản hồi trên cổng điều khiển cục bộ.');
  const list = parseJson(text);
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

/** Takes a third of what `fetch` does. */
async function get(address: string, limitMs: number) {
  const signal = AbortSignal.timeout(limitMs);
  const [answer] = await once(request(address, { agent: false, signal }).end(), 'response', {
    signal,
  });
  return { status: answer.statusCode, text: await readText(answer) };
}

/** Runs expressions in pages. Its connections last for a while: the watcher asks every two seconds. */
export interface Evaluator {
  /** Waits for the expression's value, and gives it. */
  evaluate(socket: string, expression: string, limitMs: number): Promise<unknown>;
  stop(): void;
}

/** Longer than any answer may take. */
const IDLE_MS = 20_000;

export function createEvaluator(): Evaluator {
  const connections = new Map<string, Connection>();

  function connectionTo(socket: string): Connection {
    const known = connections.get(socket);
    if (known) return known;
    const opened = openConnection(socket, () => connections.delete(socket));
    connections.set(socket, opened);
    return opened;
  }

  return {
    evaluate: (socket, expression, limitMs) => connectionTo(socket).evaluate(expression, limitMs),
    stop() {
      for (const connection of connections.values()) connection.close();
    },
  };
}

interface Connection {
  evaluate(expression: string, limitMs: number): Promise<unknown>;
  close(): void;
}

function openConnection(address: string, ended: () => void): Connection {
  const socket = new WebSocket(address);
  const answers = new Map<unknown, PromiseWithResolvers<unknown>>();
  const idle = setTimeout(close, IDLE_MS).unref();
  const opened = new Promise((open) => socket.addEventListener('open', open));
  let isOpen = false;
  opened.then(() => {
    isOpen = true;
  });
  let asked = 0;

  socket.addEventListener('message', ({ data }) => {
    const { id, error, result } = fieldsOf(parseJson(String(data)));
    const { exceptionDetails, result: value } = fieldsOf(result);
    if (error || exceptionDetails) {
      const sentence = 'LIVE Studio chưa thực thi được lệnh. Hãy tải lại danh sách để kiểm tra.';
      answers.get(id)?.reject(refuse(sentence));
    } else answers.get(id)?.resolve(fieldsOf(value).value);
  });
  function close(): void {
    clearTimeout(idle);
    ended();
    socket.close();
  }
  function end(): void {
    close();
    const reason = refuse(
      isOpen
        ? 'LIVE Studio đã đóng giữa chừng. Mở lại LIVE Studio rồi quét lại nguồn để kiểm tra.'
        : 'Không kết nối được WebSocket điều khiển của LIVE Studio.',
    );
    for (const answer of answers.values()) answer.reject(reason);
  }
  socket.addEventListener('error', end);
  socket.addEventListener('close', end);

  return {
    evaluate(expression, limitMs) {
      asked += 1;
      const id = asked;
      const answer = Promise.withResolvers<unknown>();
      answers.set(id, answer);
      idle.refresh();
      const params = { expression, awaitPromise: true, returnByValue: true };
      const request = JSON.stringify({ id, method: 'Runtime.evaluate', params });
      opened.then(() => socket.send(request));
      const late = setTimeout(
        () => answer.reject(refuse('Quá thời gian chờ phản hồi từ LIVE Studio.')),
        limitMs,
      );
      return answer.promise.finally(() => {
        clearTimeout(late);
        answers.delete(id);
      });
    },
    close,
  };
}
