/*
 * Draws one row for each entry from `useLeagues`, with its profile, its series and its weekend
 * leagues, and a badge on the league whose id is `liveId`. It only displays and changes no
 * binding.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { useLeagues } from './useLeagues.ts';
import './setupTexts.ts';
import './setups.css';

/** The leagues that are kept apart, and what belongs to each. */
export function LeaguesSettings() {
  const t = useTranslate();
  const { entries, liveId } = useLeagues();
  // Stands after both hooks, because React needs the same hooks on each render. Without entries
  // the whole line goes, its label included, and not just the list.
  if (entries.length === 0) return null;
  // Turns [12, 45] into "#12, #45". An empty list would give an empty text, so both uses check the
  // length first.
  const list = (ids: readonly number[]) => ids.map((id) => `#${id}`).join(', ');
  return (
    <Line
      size="l"
      label={t('control.leagues.settings.label')}
      hint={t('control.leagues.settings.hint')}
      className="sp-list"
    >
      <div className="sp-leagues" data-testid="settings-leagues">
        {entries.map(({ league: { id, name }, profileName, seriesIds, weekendLeagueIds }) => (
          <div key={id} className="sp-row" data-testid={`settings-league-${id}`}>
            <div className="sp-what">
              <b>{name}</b>
              {id === liveId && <Badge tone="ready">{t('control.leagues.settings.live')}</Badge>}
              <span className="set-note">{t('control.leagues.settings.profile', { name: profileName })}</span>
              <span className="set-note">
                {seriesIds.length > 0
                  ? t('control.leagues.settings.series', { series: list(seriesIds) })
                  : t('control.leagues.settings.noSeries')}
              </span>
              {weekendLeagueIds.length > 0 && (
                <span className="set-note">
                  {t('control.leagues.settings.weekend', { leagues: list(weekendLeagueIds) })}
                </span>
              )}
            </div>
          </div>
        ))}
      </div>
    </Line>
  );
}
