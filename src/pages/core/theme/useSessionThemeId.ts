/*
 * Follows the session topic; a missing or empty id yields the recommended theme.
 */
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import { useTopic } from '../live/topicHooks.ts';

/** The theme on air. */
export function useSessionThemeId(): string {
  return useTopic('session', ({ theme }) => theme?.themeId) || recommendedTheme;
}
