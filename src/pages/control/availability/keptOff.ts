// What keeps an overlay that is on and ready from the viewers.
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { type LivePicture, type NotOnAirReason, notOnAirReason } from '#common/domain/scene/visibility.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { takeTurns } from '../../core/frame/coverTable.ts';
import type { BlockReason } from './reasons.ts';

interface Facts {
  readonly config: SceneConfig;
  readonly picture: LivePicture;
  readonly blockOf: (key: string) => BlockReason | null;
}

/** A setting or another overlay; null when nothing does, and for what is off. */
export function keptOff(key: string, { config, picture, blockOf }: Facts): NotOnAirReason | null {
  const reason = notOnAirReason(config, key, picture);
  if (reason?.reason === 'off') return null;
  if (reason?.reason !== 'takeover') return reason;
  // What has nothing to show stands in no other's shadow.
  if (blockOf(key)) return null;
  if (!takeTurns(key, reason.by)) return reason;
  return { reason: key === 'driver-card' ? 'nextDriver' : 'turns', by: reason.by };
}

/** The reason in a few words. */
export function keptOffText(t: Translate, kept: NotOnAirReason, labelOf: (key: string) => string): string {
  return t(`control.notOnAir.${kept.reason}`, {
    ...('by' in kept && { by: labelOf(kept.by) }),
    ...('camera' in kept && { camera: kept.camera }),
  });
}
