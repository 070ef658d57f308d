/*
 * Asks the bridge for the league's templates at once and then every minute, and uses the common
 * ones in the page's language while the league has none.
 */
import { useEffect, useState } from 'react';
import { type StewardTemplate, stewardWords } from '#common/domain/league/stewardTemplates.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useLanguage } from '../../core/texts/useTranslate.ts';

/** The league may change its templates during the evening. */
const TEMPLATES_MS = 60_000;

/** The league's own, where it has any. */
export function useMessageTemplates(): { templates: readonly StewardTemplate[]; isLeague: boolean } {
  const language = useLanguage();
  const [own, setOwn] = useState<readonly StewardTemplate[] | null>(null);
  useEffect(() => {
    const look = async () => {
      const answer = await getBridge()
        .rcTemplatesGet?.()
        .catch(() => undefined);
      // No answer, or a failed call, keeps what was there before. An answer from another source,
      // or an empty list, goes back to the common templates.
      if (answer) setOwn(answer.source === 'league' && answer.templates.length > 0 ? answer.templates : null);
    };
    void look();
    const timer = setInterval(() => void look(), TEMPLATES_MS);
    return () => clearInterval(timer);
  }, []);
  return { templates: own ?? stewardWords[language].templates, isLeague: own !== null };
}
