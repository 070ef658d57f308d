// The tool server that outside AI models speak to: Model Context Protocol, one message a request.
import { isRecord } from '#common/lib/isRecord.ts';
import { callEditorTool } from './callEditorTool.ts';
import type { ToolContext } from './contracts.ts';
import { editorTools } from './editorTools.ts';
import { type RpcReply, rpcError, rpcResult } from './jsonRpc.ts';

/**
 * Goes to the model in the answer to `initialize`. It mentions tools and the `operatorFeedback`
 * field by name, so a change of those names has to be made here as well.
 */
const instructions = `QOR-TV theme/overlay editor (DRAFTS ONLY). You edit theme and overlay drafts of a live sim racing broadcast, embed image assets, drive the mock telemetry feed, and read the data-point registry and the canvas state.

Workflow: after each mutation call screenshot_canvas to see the rendered draft as a real PNG, inspect it and refine: mutate -> screenshot_canvas -> inspect -> iterate. Use get_canvas_state for the structured view (bindings, resolved sample values, visibility) beside the pixels. To learn how elements are written, start from a template with create_overlay and read it with get_overlay.

Focus: the id-taking read tools (get_overlay, get_canvas_state, get_theme_draft, list_assets, screenshot_canvas) default to the draft the operator has open in the editor when you leave the id out; get_editor_focus tells what is open.

The operator watches your actions in a live activity feed. Feedback of the operator may arrive in the \`operatorFeedback\` field of any tool response: treat it as fresh instructions from your human supervisor. get_operator_feedback checks for new feedback.

There is no publish or apply tool: the operator reviews and publishes in the editor.`;

/**
 * The same for every client: the params of `initialize`, and with them the protocol version that
 * the client asks for, are not looked at.
 */
const welcome = {
  protocolVersion: '2025-03-26',
  capabilities: { tools: {} },
  serverInfo: { name: 'qor-tv-theme-editor', version: '1.0.0' },
  instructions,
};
/**
 * Begins with a space because it is joined straight onto the description of each tool marked
 * `mutating`.
 */
const feedbackHint =
  " Any operator feedback waiting for you arrives in the `operatorFeedback` field of this tool's response — read it and act on it before continuing.";

/** Whoever hands it a message has checked the sender's token. */
export async function handleMcpRequest(message: unknown, context: ToolContext): Promise<RpcReply> {
  // An array is no record, so a batch of messages ends here, with a null id because there is no
  // single id to repeat.
  if (!isRecord(message)) return rpcError(null, 'request', 'invalid request');
  const { jsonrpc, id, method, params } = message;
  if (jsonrpc !== '2.0' || typeof method !== 'string') return rpcError(id, 'request', 'invalid request');
  // Presence decides, not value: a message with `id: null` is still a request and gets an answer.
  const isRequest = 'id' in message;
  const noAnswer = { status: 202 };
  switch (method) {
    case 'initialize':
      return isRequest ? rpcResult(id, welcome) : noAnswer;
    case 'notifications/initialized':
    case 'notifications/cancelled':
      return noAnswer;
    case 'ping':
      return isRequest ? rpcResult(id, {}) : noAnswer;
    // Only these three fields and the hint go out. `run` stays behind, and so does the `mutating`
    // mark, which the model sees only as the longer description.
    case 'tools/list': {
      const tools = editorTools.map(({ name, description, inputSchema, mutating }) => ({
        name,
        inputSchema,
        description: mutating ? description + feedbackHint : description,
      }));
      return isRequest ? rpcResult(id, { tools }) : noAnswer;
    }
    // Unlike other messages without an id, this one is refused aloud. Run as a notification it
    // could change a draft while the sender never learned the result, so nothing is run.
    case 'tools/call':
      return isRequest
        ? callEditorTool(id, params, context)
        : rpcError(null, 'request', 'tools/call must be a request');
    default:
      return isRequest ? rpcError(id, 'method', `method not found: ${method}`) : noAnswer;
  }
}
