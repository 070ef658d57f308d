import { get, type IncomingMessage, type OutgoingHttpHeaders, type ServerResponse } from 'node:http';
import { pipeline } from 'node:stream';

const SILENCE_MS = 8000;

/**
 * Answers with a file of another machine, or with the part that is asked for, while it arrives. What kind of file it is
 * says this machine. Answers false, and sends nothing, when the other one hasn't got it.
 */
export function passOn(
  url: string,
  { method, headers: { range } }: IncomingMessage,
  response: ServerResponse,
  headers: Readonly<Record<string, string>>,
  mostSilenceMs = SILENCE_MS,
): Promise<boolean> {
  return new Promise((resolve) => {
    const options = { method, headers: { ...(range && { range }) }, timeout: mostSilenceMs };
    const asked = get(url, options, (file) => {
      const { statusCode = 0 } = file;
      const isFound = statusCode === 200 || statusCode === 206 || statusCode === 416;
      resolve(isFound);
      if (!isFound) {
        file.resume();
        return;
      }
      const about: OutgoingHttpHeaders = { ...headers };
      for (const name of ['accept-ranges', 'content-length', 'content-range'])
        if (file.headers[name] !== undefined) about[name] = file.headers[name];
      response.writeHead(statusCode, about);
      // A page that leaves early is no failure; a file that breaks off ends the connection.
      pipeline(file, response, () => {});
    });
    asked.on('timeout', () => {
      // Else it is the page that takes its time: a player reads on when it needs more.
      if (!response.writableNeedDrain) asked.destroy();
    });
    asked.on('error', () => resolve(false));
  });
}
