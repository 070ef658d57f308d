/*
 * Feeds the ready-made status cells, the session and the league schedule into FerroStatusBar,
 * placed by StatusPlace under the same theme id. It draws nothing itself, and works without a
 * session too: the track id is then 0 and race control null.
 */
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { roundForTrack } from '#common/race/roundForTrack.ts';
import { isTimedFinalLap } from '#common/race/timedFinalLap.ts';
import { useTopicPayload } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { FerroStatusBar } from '../../kit/ferro/FerroStatusBar.tsx';
import { metaOf, weatherLine } from '../flags/statusCells.ts';
import type { StatusLookProps } from '../flags/statusLooks.ts';
import { StatusPlace } from './StatusPlace.tsx';

/** The status strip as a bar with signal lamps. */
export function FerroStatus({ cells, style }: StatusLookProps) {
  const session = useTopicPayload('session');
  const rounds = useSceneValue((config) => config.leagueSchedule.rounds);
  // Two switches have to agree, the overlay's own and the one among the popups.
  const hasBanner = useSceneValue((config) => isOverlayOn(config, 'flag-banner') && config.popups.flagBanner);
  // The bar gets its bugSlot only if the banner is on and also wears this look; a banner in
  // another theme leaves it off.
  const isFerroBanner = useOverlayThemeId('flag-banner') === 'ferro-signal';
  return (
    <StatusPlace themeId="ferro-signal" style={style}>
      <FerroStatusBar
        flag={cells.flag}
        label={cells.label}
        timedFinalLap={isTimedFinalLap(session)}
        round={roundForTrack(rounds, session?.trackId ?? 0)}
        roundsTotal={rounds.length}
        temps={weatherLine(cells)}
        meta={metaOf(cells)}
        raceControl={session?.raceControl ?? null}
        bugSlot={hasBanner && isFerroBanner}
      />
    </StatusPlace>
  );
}
