/*
 * Makes copies of a session with another scene language and keeps them by session and language, so
 * that repeated calls give an identical object. Payloads of other topics pass through untouched.
 */
import type { SessionPayload, Topic, TopicPayloads } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Language } from '../texts/translate.ts';

/**
 * Held weakly by session: once a session is dropped elsewhere, its copies can go too.
 */
const known = new WeakMap<SessionPayload, Map<Language, SessionPayload>>();

/** What the topic would say if the show spoke that language: the same record each time. */
export function payloadInLanguage<T extends Topic>(
  topic: T,
  payload: TopicPayloads[T] | null,
  language: Language,
): TopicPayloads[T] | null {
  if (topic !== 'session' || !payload) return payload;
  return sessionInLanguage(payload as SessionPayload, language) as TopicPayloads[T];
}

function sessionInLanguage(session: SessionPayload, language: Language): SessionPayload {
  const { sceneConfig = defaultSceneConfig } = session;
  // A session without a language counts as 'en'; asking for 'en' then returns the session itself.
  if ((sceneConfig.language ?? 'en') === language) return session;
  const spoken = known.get(session) ?? new Map<Language, SessionPayload>();
  known.set(session, spoken);
  const inLanguage = spoken.get(language) ?? { ...session, sceneConfig: { ...sceneConfig, language } };
  spoken.set(language, inLanguage);
  return inLanguage;
}
