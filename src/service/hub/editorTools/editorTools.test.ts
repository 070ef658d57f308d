/*
 * Drives the tool server over the HTTP route that an outside model uses, with the hub around it
 * started by `openEditors`. `assist` builds an editor desk on a fake renderer, usage tracker and
 * log, and adds helpers: the operator acts through `done`, the model through `call`, which carries
 * the token that `enable` returned. Both sides meet in `settings`, whose draft stores the tests
 * read to see what was saved in the end. Every test begins with its own `assist`, and no model
 * call gets through before `enable` has run.
 */
import { expect, test } from 'vitest';
import { openEditors } from '../../../../tests/lib/openEditors.ts';
import { createEditorDesk } from './createEditorDesk.ts';

const log = { debug() {}, info() {}, warn() {}, error() {} };

/** The operator's side, and a model that speaks with the token that it was given. */
async function assist() {
  const events: [string, object][] = [];
  const drawn: string[] = [];
  // An object rather than a plain flag, because `canEdit` below reads it at the moment of asking:
  // a test can take the right away in the middle of a session.
  const user = { canEdit: true };
  const png = Buffer.from('png');
  const editor = createEditorDesk({
    env: { editorToken: '' },
    host: {
      // Stands in for the hidden browser page. The greedy pattern cuts the address up to its last
      // `#`, so `drawn` holds just the route that was asked for, and the captured bytes are the
      // word `png`, which a test can recognise in the answer.
      async openHidden({ url }: { url: string }) {
        drawn.push(url.replace(/.*#/, ''));
        return { evaluate: async () => true, capture: async () => png, close: async () => {} };
      },
    },
    usage: { trackEvent: (name: string, props: object) => events.push([name, props]) },
    log,
  } as never);
  const product = await openEditors({ editor, canEdit: () => user.canEdit });
  product.mock.advance(20);
  let id = 0;
  // A string is sent as it stands, so that a test can send broken JSON; anything else is
  // serialised first. The HTTP status is laid beside the fields of the answer, so one match can
  // check both.
  async function say(message: unknown, token = '') {
    const headers = { authorization: `Bearer ${token}` };
    const body = typeof message === 'string' ? message : JSON.stringify(message);
    const { status, json } = await product.send('/api/editor/mcp', { body, headers });
    return { status, ...(json as object) } as {
      status: number;
      id?: unknown;
      result?: { content: { type: string; text: string; data?: string }[]; isError?: true };
      error?: { code: number; message: string };
    };
  }
  const request = (token: string, method: string, params?: object) =>
    say({ jsonrpc: '2.0', id: ++id, method, params }, token);
  // Unwraps an answer to what matters in it. A protocol error comes back as `{ code, message }`, a
  // text item as its parsed JSON and a picture as the bare item. A tool that refuses therefore
  // shows as `ok: false`, while a call that was stopped as a protocol error shows a `code`.
  async function call(token: string, name: string, args: object = {}) {
    const { result, error } = await request(token, 'tools/call', { name, arguments: args });
    const [item] = result?.content ?? [];
    return error ?? (item?.type === 'text' ? JSON.parse(item.text) : item);
  }
  const enable = async () => (await product.done<{ token: string }>('/api/editor/ai/enable', {})).token;
  return { ...product, events, drawn, user, editor, say, request, call, enable };
}

test('an outside model works on drafts as long as the operator lets it', async () => {
  const { enable, request, call, done, settings, drawn, events, editor } = await assist();
  const expired = { code: -32001, message: 'session_expired' };
  // The words `undefined` and `null` are what a missing token turns into inside a template string.
  // They must fail like the empty one while no session is enabled, and the error still carries the
  // id of the request.
  for (const token of ['', 'undefined', 'null'])
    expect(await request(token, 'tools/list')).toMatchObject({ id: expect.any(Number), error: expired });

  const token = await enable();
  expect(token).toHaveLength(43);
  expect(await request(token, 'initialize')).toMatchObject({ result: { protocolVersion: '2025-03-26' } });
  const listed = await request(token, 'tools/list');
  expect(JSON.stringify(listed)).toContain('"screenshot_canvas"');

  const created = await call(token, 'create_overlay', { name: 'Pit board' });
  expect(created).toMatchObject({ ok: true, id: expect.stringMatching(/^custom-pit-board-/) });
  const frame = { x: 0, y: 0, w: 300, h: 60 };
  const binding = { scope: 'car', field: 'driverName', selector: { type: 'byPosition', position: 1 } };
  const elements = [{ id: 'name', type: 'dataText', frame, binding, fallback: { mode: 'dash' } }];
  // The revision of the fresh draft is sent twice. The first update fits it and moves the draft
  // on, so the second, made from the same revision, has to end in a conflict.
  const { updatedAt } = created;
  expect(await call(token, 'update_overlay', { overlay: { elements, updatedAt } })).toMatchObject({
    ok: true,
  });
  expect(await call(token, 'update_overlay', { overlay: { elements: [], updatedAt } })).toEqual({
    ok: false,
    error: 'revision_conflict',
  });
  // Without `updatedAt` no revision is compared, so this refusal comes from the empty element
  // itself.
  expect(await call(token, 'update_overlay', { overlay: { elements: [{}] } })).toMatchObject({ ok: false });
  expect(await call(token, 'get_canvas_state')).toMatchObject({
    live: true,
    elements: [{ id: 'name', visible: true, value: expect.stringMatching(/\w/) }],
  });
  // A width below 1 counts as none given: the picture is drawn without a width instead of being
  // refused.
  expect(await call(token, 'screenshot_canvas', { width: 0 })).toMatchObject({
    type: 'image',
    mimeType: 'image/png',
    data: Buffer.from('png').toString('base64'),
  });
  expect(drawn).toEqual([expect.stringContaining(`/overlay/custom/${created.id}?draft=1`)]);
  expect(settings.graphics.published.list()).toEqual([]);

  // Feedback is trimmed, then delivered once. The answer of whichever tool is called next carries
  // it, here `get_editor_focus`, so the tool made for asking finds nothing left.
  await done('/api/editor/ai/feedback', { text: ' Larger, please ' });
  const told = { operatorFeedback: [{ text: 'Larger, please' }] };
  expect(await call(token, 'get_editor_focus')).toMatchObject(told);
  expect(await call(token, 'get_operator_feedback')).toEqual({ ok: true, operatorFeedback: [] });
  // Two edits went through, the creation and one update. A beat that already knows edit 1 gets
  // edit 2 alone; the refused updates appear in the activity but not among the edits.
  expect(await done('/api/editor/ai/beat', { editSeq: 1, activitySeq: 2 })).toMatchObject({
    live: true,
    rev: 2,
    feedbackPending: false,
    edits: [{ seq: 2, tool: 'update_overlay', draftId: created.id }],
    activity: expect.arrayContaining([
      expect.objectContaining({ ok: false, summary: 'update_overlay rejected: revision_conflict' }),
    ]),
  });

  // Enabling again ends the earlier token at once. The drafts belong to the hub and not to the
  // session, so the new token finds the same overlay.
  const next = await enable();
  expect(await call(token, 'get_overlay')).toMatchObject(expired);
  expect(await call(next, 'get_overlay')).toMatchObject({ overlay: { name: 'Pit board' } });
  await done('/api/editor/ai/disable', {});
  expect(await call(next, 'delete_overlay', { id: created.id })).toMatchObject(expired);
  expect(settings.graphics.draft.list()).toHaveLength(1);
  // The session event is expected as the last one, so the desk has to stop before the events are
  // read.
  editor.stop();
  expect(events).toContainEqual(['theme_editor_milestone', { milestone: 'ai_enable' }]);
  expect(events.at(-1)).toEqual(['theme_editor_session', expect.objectContaining({ ai_used: true })]);
});

test('a model gets no further than the operator, nor faster than he can follow', async () => {
  const { enable, call, user, settings, done } = await assist();
  const token = await enable();
  await done('/api/editor/overlay', {
    id: 'bug',
    slug: 'bug',
    name: 'Bug',
    box: { w: 9, h: 9 },
    elements: [],
  });
  // The token stays valid when the operator loses the right to edit. Changes are refused as a tool
  // result, while reading goes on.
  user.canEdit = false;
  expect(await call(token, 'delete_overlay', { id: 'bug' })).toEqual({
    ok: false,
    error: 'studio_read_only',
  });
  expect(await call(token, 'get_overlay', { id: 'bug' })).toMatchObject({ ok: true });
  user.canEdit = true;
  // The loop makes 29 calls. With the refused deletion before it that is 30, so the next one is
  // over the limit. Calls that change nothing, for want of a right or an id, use up the allowance
  // too.
  for (let n = 1; n < 30; n++) await call(token, 'delete_overlay', {});
  expect(await call(token, 'delete_overlay', { id: 'bug' })).toEqual({
    code: -32029,
    message: 'rate limited: max 30 mutations per minute',
  });
  expect(settings.graphics.draft.list()).toHaveLength(1);
});

test('images stay with a draft whose document went through the model', async () => {
  const { enable, call, settings } = await assist();
  const token = await enable();
  const { id } = await call(token, 'create_overlay');
  // `latin1` writes `\x89` as one byte. As UTF-8 it would become two, and the text would no longer
  // begin with a PNG signature.
  const dataUrl = `data:image/png;base64,${Buffer.from('\x89PNG\r\n\x1a\n more', 'latin1').toString('base64')}`;
  expect(await call(token, 'add_asset', { name: 'Logo', dataUrl })).toMatchObject({
    ok: true,
    assetId: 'logo',
  });
  expect(await call(token, 'add_asset', { dataUrl: 'data:text/html;base64,AAAA' })).toMatchObject({
    ok: false,
  });
  const { overlay } = await call(token, 'get_overlay');
  expect(JSON.stringify(overlay)).not.toContain('base64');
  // The document goes back as it was read, with assets that have an id, type and size but no data.
  // The stored picture has to be found again by its id, or the renaming would lose the logo.
  await call(token, 'update_overlay', { overlay: { ...overlay, name: 'Renamed' } });
  expect(settings.graphics.draft.get(id)).toMatchObject({
    name: 'Renamed',
    assets: [{ id: 'logo', dataUrl }],
  });
});

test('a look keeps its logos while the model changes its colours', async () => {
  const { enable, call, settings, done } = await assist();
  const token = await enable();
  // One member is a picture and one is plain text, so the test shows that the first is hidden from
  // the model and that both survive the update.
  const brand = { leagueLogo: 'data:image/png;base64,AAAA', season: '2026' };
  await done('/api/editor/draft', { id: 'night', name: 'Night', base: 'qor', fontId: 'saira', brand });
  const { theme } = await call(token, 'get_theme_draft');
  expect(JSON.stringify(theme)).not.toContain('base64');
  // The spread keeps the word that stands for the logo, and also `updatedAt`. That is why the same
  // object is accepted the first time and is a conflict the second time.
  const changed = { ...theme, colors: { accent: '#ff0000' } };
  expect(await call(token, 'update_theme_draft', { theme: changed })).toMatchObject({ ok: true });
  expect(settings.themes.draft.get('night')).toMatchObject({ brand, colors: { accent: '#ff0000' } });
  expect(await call(token, 'update_theme_draft', { theme: changed })).toMatchObject({
    error: 'revision_conflict',
  });
});

test('each wrong message has its own answer', async () => {
  const { enable, say } = await assist();
  const token = await enable();
  const message = { jsonrpc: '2.0', id: 7 };
  // Pairs of a message and the part of its answer that counts. The last three are the fine cases:
  // a tool call without an id is refused, an unknown method without an id is passed over with 202,
  // and a `notifications/` method gets 202 even when it has an id.
  const answers: [unknown, object][] = [
    ['{', { id: null, error: { code: -32700 } }],
    [[message], { id: null, error: { code: -32600, message: 'invalid request' } }],
    [
      { ...message, jsonrpc: '1.0', method: 'ping' },
      { id: 7, error: { code: -32600 } },
    ],
    [
      { ...message, method: 'ping' },
      { id: 7, result: {} },
    ],
    [{ ...message, method: 'x' }, { error: { code: -32601, message: 'method not found: x' } }],
    [{ ...message, method: 'tools/call' }, { error: { code: -32602, message: 'tool name required' } }],
    [
      { ...message, method: 'tools/call', params: { name: 'publish' } },
      { error: { code: -32602, message: 'unknown tool: publish' } },
    ],
    [
      { jsonrpc: '2.0', method: 'tools/call' },
      { id: null, error: { code: -32600 } },
    ],
    [{ jsonrpc: '2.0', method: 'x' }, { status: 202 }],
    [{ ...message, method: 'notifications/initialized' }, { status: 202 }],
  ];
  for (const [sent, answer] of answers) expect(await say(sent, token)).toMatchObject(answer);
});

test('what a model starts is written in the language of the broadcast', async () => {
  const { enable, call, hub, settings } = await assist();
  // Set after the desk was made and before the call, so the language must be looked up when the
  // tool runs. No name is sent, which brings out the German word for an untitled graphic.
  hub.setSceneConfig({ language: 'de' });
  const { id } = await call(await enable(), 'create_overlay', { template: 'qorV2Podium' });
  expect(settings.graphics.draft.get(id)).toMatchObject({ language: 'de', name: 'Unbenannte Grafik' });
});
