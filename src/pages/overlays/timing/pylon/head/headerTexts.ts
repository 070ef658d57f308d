import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { clockText } from '#common/lib/timeText.ts';

type Settings = Pick<OvalPylon, 'eventTitle' | 'seriesText' | 'towerStyle' | 'topSlot'>;
type Session = Pick<SessionPayload, 'seriesName' | 'trackName' | 'sessionTimeRemainingSec'>;

/** What stands at the head of the tower beside the race itself. */
export interface PylonHeaderTexts {
  readonly eventTitle: string;
  readonly seriesText: string;
  /** The largest line of the "broadcast" style. */
  readonly trackLine: string;
  /** Empty while no clock runs. */
  readonly clock: string;
  readonly isBroadcast: boolean;
  /** The series stands where a sponsor's logo would. */
  readonly seriesSlot: boolean;
}

export function pylonHeaderTexts(settings: Settings, session: Session): PylonHeaderTexts {
  const eventTitle = settings.eventTitle.trim();
  const seriesText = settings.seriesText.trim() || (session.seriesName?.trim() ?? '');
  const isBroadcast = settings.towerStyle === 'broadcast';
  return {
    eventTitle,
    seriesText,
    trackLine: eventTitle || session.trackName.toUpperCase() || seriesText.toUpperCase(),
    clock: clockText(session.sessionTimeRemainingSec),
    isBroadcast,
    seriesSlot: isBroadcast && settings.topSlot === 'series' && seriesText !== '',
  };
}
