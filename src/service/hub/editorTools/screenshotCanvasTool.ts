// Shows the model a graphic as viewers would see it.
import { findPublishedGraphic } from '../../settings/publishedGraphics.ts';
import type { Arguments, ToolContext } from './contracts.ts';
import { toolRates } from './createEditorAiSession.ts';
import { findDraft, textOf } from './drafts.ts';
import { type RpcReply, rpcError, rpcResult } from './jsonRpc.ts';

const tool = 'screenshot_canvas';
const MAX_WIDTH = 1920;

/**
 * Builds the whole reply itself, because its result is an image item and not JSON text. Being over
 * the rate is a protocol error; other refusals are ordinary results marked `isError`, with the
 * reason as text that the model can read.
 */
export async function screenshotCanvasTool(
  id: unknown,
  args: Arguments,
  context: ToolContext,
): Promise<RpcReply> {
  const { session, designs, renderScreenshot, log } = context;
  const fail = (error: string, draftId = ''): RpcReply => {
    log.info('mcp.tool', { tool, draftId, ok: false, reason: error });
    session.recordActivity({
      tool,
      ok: false,
      draftId,
      reason: error,
      summary: `${tool} rejected: ${error}`,
    });
    const content = [{ type: 'text', text: JSON.stringify({ ok: false, error }) }];
    return rpcResult(id, { content, isError: true });
  };
  // Asked before a draft is looked up or drawn, so that a model over its limit costs no rendering.
  // The refusal still shows in the operator's feed.
  if (!session.allowScreenshot(tool)) {
    session.recordActivity({
      tool,
      ok: false,
      reason: 'rate_limited',
      summary: `${tool} rejected: rate_limited`,
    });
    return rpcError(id, 'rate', `rate limited: max ${toolRates.screenshots} screenshots per minute`);
  }
  if (!renderScreenshot) return fail('screenshot_unavailable');

  const kind = args.target === 'published' ? 'published' : 'draft';
  const asked = textOf(args, 'draftId');
  // A draft can default to the one in the editor; a published graphic has to be named.
  if (kind === 'published' && !asked) return fail('id_required');
  const graphic =
    kind === 'draft' ? findDraft('graphics', asked, context) : findPublishedGraphic(designs.store, asked);
  if (!graphic) return fail('not_found', asked);

  const draftId = String(graphic.id);
  // Zero means that no width was asked for. So 0 or a text leaves the width out, 640.7 becomes
  // 640, and 5000 is held to 1920 below.
  const width = typeof args.width === 'number' && args.width >= 1 ? Math.floor(args.width) : 0;
  // A rendering that fails and one that yields no picture end alike, as `screenshot_failed`,
  // instead of breaking the request.
  const picture = await renderScreenshot({
    kind,
    id: draftId,
    ...(width > 0 && { width: Math.min(width, MAX_WIDTH) }),
  }).catch(() => null);
  if (!picture) return fail('screenshot_failed', draftId);

  log.info('mcp.tool', { tool, draftId, ok: true });
  const summary = `${tool} ${draftId}${kind === 'published' ? ' (published)' : ''}`;
  session.recordActivity({ tool, ok: true, draftId, summary });
  // Draining empties the waiting feedback, so it is done only once there is a picture to send it
  // with. After a failure it still waits for a later call.
  const operatorFeedback = session.drainFeedback();
  return rpcResult(id, {
    content: [
      { type: 'image', data: picture.pngBase64, mimeType: 'image/png' },
      ...(operatorFeedback.length > 0 ? [{ type: 'text', text: JSON.stringify({ operatorFeedback }) }] : []),
    ],
  });
}
