// One call of a tool: refused or run, told to the operator, and answered with what he has said meanwhile.
import { isRecord } from '#common/lib/isRecord.ts';
import type { Arguments, ToolContext, ToolResult } from './contracts.ts';
import { toolRates } from './createEditorAiSession.ts';
import { editorTools } from './editorTools.ts';
import { type RpcReply, rpcError, rpcResult } from './jsonRpc.ts';
import { screenshotCanvasTool } from './screenshotCanvasTool.ts';
import { summarizeToolCall } from './summarizeToolCall.ts';

/**
 * Two kinds of failure leave here. A missing or unknown tool, a spent rate and a thrown error
 * become RPC errors; a tool that ran and said no, or a read-only studio, becomes a normal result
 * marked isError.
 */
export async function callEditorTool(id: unknown, params: unknown, context: ToolContext): Promise<RpcReply> {
  const { session, log } = context;
  // Params that are no record give an undefined name, which the next check turns away.
  const { name: tool, arguments: given } = isRecord(params) ? params : {};
  if (typeof tool !== 'string') return rpcError(id, 'params', 'tool name required');
  const refuse = (reason: string) =>
    session.recordActivity({ tool, ok: false, reason, summary: `${tool} rejected: ${reason}` });

  const entry = editorTools.find(({ name }) => name === tool);
  if (!entry) {
    log.info('mcp.tool', { tool, ok: false, reason: 'unknown_tool' });
    refuse('unknown_tool');
    return rpcError(id, 'params', `unknown tool: ${tool}`);
  }
  const args: Arguments = isRecord(given) ? given : {};
  // Asked before canEdit, so a change tried in a read-only studio has to pass the rate check as
  // well.
  if (entry.mutating && !session.allowMutation(tool)) {
    refuse('rate_limited');
    return rpcError(id, 'rate', `rate limited: max ${toolRates.mutations} mutations per minute`);
  }
  try {
    // An entry without run is the screenshot. The await keeps its rejection inside this try; its
    // reply skips the activity record and feedback below.
    if (!entry.run) return await screenshotCanvasTool(id, args, context);
    const mayRun = !entry.mutating || context.canEdit();
    const result: ToolResult = mayRun
      ? await entry.run(args, context)
      : { ok: false, error: 'studio_read_only' };
    const { ok, draftId = '', kind = 'overlay' } = result;
    const reason = result.ok ? {} : { reason: result.error };
    log.info('mcp.tool', { tool, draftId, ok, ...reason });
    session.recordActivity({ tool, draftId, ok, ...reason, summary: summarizeToolCall(tool, args, result) });
    if (ok && entry.mutating) session.recordEdit(tool, draftId, kind);
    // Feedback is drained here alone, so a call that was refused earlier doesn't take the
    // operator's notes with it.
    return toolReply(id, result, session.drainFeedback());
  } catch (error) {
    log.warn('mcp.tool', { tool, ok: false, reason: 'internal', err: String(error) });
    refuse('internal');
    return rpcError(id, 'internal', 'internal error');
  }
}

function toolReply(id: unknown, result: ToolResult, notes: readonly object[]): RpcReply {
  // Later spreads win: a payload key named ok or error would replace the one above it, and
  // operatorFeedback comes last.
  const payload = {
    ok: result.ok,
    ...(!result.ok && { error: result.error }),
    ...result.payload,
    ...(notes.length > 0 && { operatorFeedback: notes }),
  };
  return rpcResult(id, {
    content: [{ type: 'text', text: JSON.stringify(payload) }],
    ...(!result.ok && { isError: true }),
  });
}
