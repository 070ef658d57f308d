// Does on the simulator's machine what receivers ask for.
import type { ConnectionMessage, StateMessage } from '#common/domain/live/hubMessages.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { type NoteDirectorRequest, runDirectorAction } from '../../hub/server/director.ts';
import { parseHubMessage } from '../../hub/ws/messages.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { LinkMessage } from './linkCodec.ts';

/** They are about the page that sends them. */
const ofOnePage: Readonly<Record<ConnectionMessage['kind'], true>> = {
  subscribe: true,
  unsubscribe: true,
  getSnapshot: true,
  reportViewport: true,
  reportSeen: true,
  regionClaim: true,
  claimDesk: true,
  tellDesk: true,
  localCamOpen: true,
  localCamFocus: true,
  localCamAnswer: true,
  localCamClose: true,
};

/**
 * Messages with another t are ignored. A client message is parsed like one from a page, and those
 * about a single page are dropped: a subscribe goes nowhere, as no page of this machine sent it.
 * The cast to StateMessage rests on that filter.
 */
export function takeLinkRequest(
  runtime: AppRuntime,
  message: LinkMessage,
  noteRequest: NoteDirectorRequest,
): void {
  if (message.t === 'refreshCarImages') void runtime.refreshCarImages();
  else if (message.t === 'director') direct(runtime, message, noteRequest);
  else if (message.t === 'client') {
    const wanted = parseHubMessage(message.msg);
    if (wanted && !(wanted.kind in ofOnePage)) runtime.hub.applyStateMessage(wanted as StateMessage);
  }
}

function direct(
  runtime: AppRuntime,
  { action, params, intent }: LinkMessage,
  noteRequest: NoteDirectorRequest,
): void {
  if (typeof action !== 'string' || !isRecord(params)) return;
  // Only texts are passed on: { car: '7', lap: 3 } becomes { car: '7' }.
  const texts = Object.entries(params).filter(
    (entry): entry is [string, string] => typeof entry[1] === 'string',
  );
  const src = typeof intent === 'string' ? intent : undefined;
  noteRequest(action, src, 'datalink');
  // The order of the spreads matters: via comes last, so a param of that name can't replace it,
  // and a non-empty intent likewise wins over a src among the params.
  runDirectorAction(runtime, action, { ...Object.fromEntries(texts), ...(src && { src }), via: 'datalink' });
}
