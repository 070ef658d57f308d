/*
 * Works out an upper limit in milliseconds for how long a sting may stay up. The kind of play
 * decides where the time comes from: the configuration, the design, or a fixed limit. For a
 * takeover it is a sum of the style and its extras.
 */
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { stingLimits } from '#common/domain/stingMedia.ts';
import { isTakeoverStyle, TAKEOVER_STYLES } from '#common/domain/stings.ts';
import { momentLook } from '../../../logic/stings/stingPlay.ts';
import { PARTNER_HOLD_MS, takeoverExtraMs } from '../../../logic/stings/takeoverExtraMs.ts';
import { takeoverSponsorsOf } from '../../../logic/stings/takeoverSponsors.ts';
import type { ShownPlay } from './useStingStage.ts';

/** A picture that ends by itself may be so late. */
const GRACE_MS = 600;
const BOOKEND_EXIT_MS = 220;

/** The longest that the sting can be on screen. */
export function stingLifeMs(config: SceneConfig, play: ShownPlay): number {
  // There is no default case, so under strict checks a new kind without a branch fails to compile.
  switch (play.kind) {
    case 'band':
      return play.moment === 'finalLap' || play.moment === 'red'
        ? config.flagStings.holdMs
        : momentLook(config, play.moment).holdMs;
    case 'design':
      return play.design.durationMs;
    case 'clip':
      return stingLimits.maxDurationMs + GRACE_MS;
    case 'takeover':
      return takeoverMs(config, play.preset) + GRACE_MS;
  }
}

/** With the card of a partner that follows it. */
function takeoverMs({ partners }: SceneConfig, preset: Parameters<typeof takeoverExtraMs>[0]): number {
  const styleMs = isTakeoverStyle(preset.style) ? TAKEOVER_STYLES[preset.style].durationMs : 0;
  const bookend = takeoverSponsorsOf(preset, partners).find(({ slot }) => slot === 'bookend');
  // A partner with a hold of 3000 adds 3220. A hold of 0 is kept as 0, since `??` replaces only
  // null and undefined.
  const bookendMs = bookend ? (bookend.holdMs ?? PARTNER_HOLD_MS) + BOOKEND_EXIT_MS : 0;
  return styleMs + takeoverExtraMs(preset, partners) + bookendMs;
}
