import type { StewardChatEntry } from '#common/domain/bridge/relay.ts';

export interface ChatThread {
  readonly first: StewardChatEntry;
  readonly replies: readonly StewardChatEntry[];
}

/** In the order of the log. Answers whose first message has dropped out of it stay together without it. */
export function chatThreads(entries: readonly StewardChatEntry[]): ChatThread[] {
  const threads = Map.groupBy(entries, ({ id, replyToId }) => replyToId ?? id);
  return [...threads.values()].flatMap(([first, ...replies]) => (first ? [{ first, replies }] : []));
}
