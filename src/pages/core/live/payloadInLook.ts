import type { SessionPayload, Topic, TopicPayloads } from '#common/domain/live/payloads.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';

const known = new WeakMap<ThemeState, WeakMap<SessionPayload, SessionPayload>>();

/** What the topic would say with that look on air: of the session another theme, and the same record each time. */
export function payloadInLook<T extends Topic>(
  topic: T,
  payload: TopicPayloads[T] | null,
  theme: ThemeState,
): TopicPayloads[T] | null {
  if (topic !== 'session' || !payload) return payload;
  return sessionInLook(payload as SessionPayload, theme) as TopicPayloads[T];
}

function sessionInLook(session: SessionPayload, theme: ThemeState): SessionPayload {
  const sessions = known.get(theme) ?? new WeakMap<SessionPayload, SessionPayload>();
  known.set(theme, sessions);
  const inLook = sessions.get(session) ?? { ...session, theme };
  sessions.set(session, inLook);
  return inLook;
}
