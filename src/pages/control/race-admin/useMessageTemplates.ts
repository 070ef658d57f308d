import { useEffect, useState } from 'react';
import { type StewardTemplate, stewardTemplates } from '#common/domain/league/stewardTemplates.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';

/** The league may change its templates during the evening. */
const TEMPLATES_MS = 60_000;

/** The league's own, where it has any. */
export function useMessageTemplates(): { templates: readonly StewardTemplate[]; isLeague: boolean } {
  const [found, setFound] = useState({ templates: stewardTemplates, isLeague: false });
  useEffect(() => {
    const look = async () => {
      const answer = await getBridge()
        .rcTemplatesGet?.()
        .catch(() => undefined);
      if (answer && answer.templates.length > 0) {
        setFound({ templates: answer.templates, isLeague: answer.source === 'league' });
      }
    };
    void look();
    const timer = setInterval(() => void look(), TEMPLATES_MS);
    return () => clearInterval(timer);
  }, []);
  return found;
}
