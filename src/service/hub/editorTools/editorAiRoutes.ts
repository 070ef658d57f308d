// The operator's side of working with an outside AI model, and the model's own address.
import type { IncomingMessage } from 'node:http';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Route } from '../contracts.ts';
import { readJsonBody, sendJson } from '../http.ts';
import { MAX_DESIGN_BYTES } from '../server/designStore.ts';
import { getJson, postJson, refuse, succeed } from '../server/replies.ts';
import type { ToolContext } from './contracts.ts';
import { type RpcReply, rpcError } from './jsonRpc.ts';

/**
 * Goes out with the error when the token is refused, so that the model can tell the operator how
 * to go on.
 */
const guidance =
  'The QOR-TV AI-control session is not active (stopped, idle-expired, or the token is stale). Ask the operator to press "Turn on the AI assistant" in the editor (File > AI assistant) for a fresh token, then reconnect.';
/**
 * Used both for the route and for the address in the config that enable hands out; the two must
 * agree.
 */
const path = '/api/editor/mcp';

export function editorAiRoutes(context: ToolContext): Route[] {
  const { session } = context;

  // The order counts: the body is read before the token is checked, so that a refusal can carry
  // the id of the message, and a broken body is told only to callers with a valid token.
  async function answerModel(request: IncomingMessage): Promise<RpcReply> {
    const body = await readJsonBody(request, MAX_DESIGN_BYTES);
    const message = body.ok ? body.value : null;
    // A missing or different header leaves this undefined, which checkToken() refuses as it does
    // anything but a text.
    const token = /^Bearer (.+)$/i.exec(request.headers.authorization ?? '')?.[1];
    if (!session.checkToken(token)) {
      const id = isRecord(message) ? message.id : null;
      return rpcError(id, 'session', 'session_expired', { guidance });
    }
    // Each call with a valid token keeps the session alive, even one whose body can't be read.
    session.heartbeat();
    if (!body.ok)
      return rpcError(null, 'parse', body.error === 'too_large' ? 'request too large' : 'parse error');
    // Tools and all that they know are loaded with the first model that comes.
    const { handleMcpRequest } = await import('./handleMcpRequest.ts');
    return handleMcpRequest(message, context);
  }

  // Asking is not without effect: isActive() ends a session whose time has run out, so a mere
  // status request can do that.
  const state = () => ({ live: session.isActive(), rev: session.getRev() });
  // Text from a query and numbers from a body both pass: "7" gives 7. Missing or unreadable values
  // give 0, which asks for all entries still kept.
  const seqOf = (value: unknown) => (Number.isFinite(Number(value)) ? Number(value) : 0);

  return [
    {
      method: 'POST',
      path: '/api/editor/ai/enable',
      handle({ request, response }) {
        const token = session.enable();
        // Built from the host by which the page reached the service, so it suits the machine that
        // the editor runs on.
        const url = `http://${request.headers.host}${path}`;
        const key = request.headers['x-qor-key'];
        // From another machine the model needs the key that the editor has there.
        const headers = { Authorization: `Bearer ${token}`, ...(key && { 'X-Qor-Key': key }) };
        const config = { mcpServers: { 'qor-tv': { type: 'http', url, headers } } };
        // Nobody on the way may keep the token.
        sendJson(response, 200, { ok: true, ...state(), token, config }, { 'Cache-Control': 'no-store' });
      },
    },
    {
      method: 'POST',
      path: '/api/editor/ai/disable',
      handle({ response }) {
        session.disable();
        sendJson(response, 200, { ok: true, ...state() });
      },
    },
    postJson('/api/editor/ai/feedback', (note) => {
      // Takes a record with a text or the bare text. While the session is off, nothing is queued.
      const isQueued = session.isActive() && session.queueFeedback(isRecord(note) ? note.text : note);
      // Tells the two reasons apart: a session that is on can only have refused an empty note.
      return isQueued ? succeed() : refuse(422, session.isActive() ? 'empty' : 'not_active');
    }),
    postJson('/api/editor/ai/beat', (beat) => {
      const { editSeq, activitySeq, focus } = isRecord(beat) ? beat : {};
      // With the session off, this and the focus change nothing, and the page learns it from live
      // in the answer. A beat without a focus keeps the one before.
      session.heartbeat();
      session.setEditorFocus(focus);
      return succeed({
        ...state(),
        edits: session.editsSince(seqOf(editSeq)),
        activity: session.activitySince(seqOf(activitySeq)),
        activitySeq: session.getActivitySeq(),
        feedbackPending: session.feedbackPending(),
      });
    }),
    getJson('/api/editor/ai/status', () => succeed(state())),
    getJson('/api/editor/ai/activity', (query) =>
      succeed({
        ...state(),
        edits: session.editsSince(seqOf(query.get('editSeq'))),
        activity: session.activitySince(seqOf(query.get('activitySeq'))),
        activitySeq: session.getActivitySeq(),
      }),
    ),
    {
      method: 'POST',
      path,
      async handle({ request, response }) {
        // Some replies have a status but no body; these end with the bare status.
        const { status, body } = await answerModel(request);
        if (body) sendJson(response, status, body);
        else response.writeHead(status).end();
      },
    },
  ];
}
