import type { CloudSeasonLink } from '#common/league/points/types.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import './seasonTexts.ts';

/** What is changed here comes back with the next answer of the league. */
export function OfficialSeasonNote({ link }: { link: CloudSeasonLink | undefined }) {
  const t = useTranslate();
  if (link?.mode !== 'official') return null;
  return (
    <p className="chp-hint">
      {t('control.champ.panel.cloud.follows', { season: link.seasonName || link.seasonId })}{' '}
      {t('control.champ.panel.cloud.managed')}
    </p>
  );
}
