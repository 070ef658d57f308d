// Answers in JSON, and routes that do nothing but answer them.
import type { Route } from '../contracts.ts';
import { bodyErrorStatus, MAX_JSON_BYTES, readJsonBody, sendJson } from '../http.ts';

export interface Reply {
  status: number;
  body: object;
}

export function succeed(body: object = {}): Reply {
  // `body` is spread last, so a key `ok` in it would replace the true.
  return { status: 200, body: { ok: true, ...body } };
}

export function refuse(status: number, error: string, details?: object): Reply {
  // `details` lie beside `error` at the top level, and a key of the same name would win.
  return { status, body: { ok: false, error, ...details } };
}

/**
 * `answer` may return its reply at once or as a promise, as `await` takes both. It sees only the
 * query, not the request or path parameters.
 */
export function getJson(path: string, answer: (query: URLSearchParams) => Reply | Promise<Reply>): Route {
  return {
    method: 'GET',
    path,
    async handle({ response, url }) {
      const { status, body } = await answer(url.searchParams);
      sendJson(response, status, body);
    },
  };
}

/** `answer` gets what the body holds; an unreadable one is refused before. */
export function postJson(
  path: string,
  answer: (value: unknown, query: URLSearchParams) => Reply | Promise<Reply>,
  maxBytes = MAX_JSON_BYTES,
): Route {
  return {
    method: 'POST',
    path,
    async handle({ request, response, url }) {
      const json = await readJsonBody(request, maxBytes);
      // `answer` runs only with a body that was parsed, though its shape is still unknown and left
      // for it to check.
      const { status, body } = json.ok
        ? await answer(json.value, url.searchParams)
        : refuse(bodyErrorStatus[json.error], json.error);
      sendJson(response, status, body);
    },
  };
}
