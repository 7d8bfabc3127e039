import { type IncomingMessage, type ServerResponse, request as sendRequest } from 'node:http';

/** Sends a request on to another server, and its answer back, byte by byte as they come. */
export function passOn(to: string, request: IncomingMessage, response: ServerResponse): void {
  const { url, method, headers } = request;
  const onwards = sendRequest(to + url, { method, headers });
  onwards.on('response', (answer) => {
    response.writeHead(answer.statusCode ?? 502, answer.headers);
    answer.pipe(response);
  });
  request.pipe(onwards);
}
