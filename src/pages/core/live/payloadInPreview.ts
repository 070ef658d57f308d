import type { SessionPayload, Topic, TopicPayloads } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { Language } from '../texts/translate.ts';

/** What the topic would say with that look on air. */
export const payloadInLook = sessionsWith((session, theme: ThemeState) => ({ ...session, theme }));

/** … and if the show spoke that language. */
export const payloadInLanguage = sessionsWith((session, language: Language) => {
  const { sceneConfig = defaultSceneConfig } = session;
  if ((sceneConfig.language ?? 'en') === language) return session;
  return { ...session, sceneConfig: { ...sceneConfig, language } };
});

/** Of other topics nothing changes, and of a session it is the same record each time. */
function sessionsWith<Part>(change: (session: SessionPayload, part: Part) => SessionPayload) {
  const known = new WeakMap<SessionPayload, Map<Part, SessionPayload>>();
  return <T extends Topic>(
    topic: T,
    payload: TopicPayloads[T] | null,
    part: Part,
  ): TopicPayloads[T] | null => {
    if (topic !== 'session' || !payload) return payload;
    const session = payload as SessionPayload;
    const changed = known.get(session) ?? new Map<Part, SessionPayload>();
    known.set(session, changed);
    const other = changed.get(part) ?? change(session, part);
    changed.set(part, other);
    return other as TopicPayloads[T];
  };
}
