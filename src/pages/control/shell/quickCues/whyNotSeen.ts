import { battleThresholds } from '#common/domain/scene/battleCard.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { keptOff, keptOffText } from '../../availability/keptOff.ts';
import { explainBlock, heldReasonKey } from '../../availability/reasons.ts';
import type { CueFacts, OverlayLamp } from './cueState.ts';

/**
 * Why viewers don't see a graphic that is switched on, and what helps: for the tip of its key, wherever that stands. Null
 * when nothing is in the way.
 */
export function whyNotSeen(
  t: Translate,
  { key, label, lamp }: { readonly key: string; readonly label: string; readonly lamp: OverlayLamp },
  facts: CueFacts,
): string | null {
  if (lamp === 'off' || lamp === 'air') return null;
  if (lamp === 'hidden') return t('control.layoutHidden.title', { label });
  const block = facts.blockOf(key);
  if (block) {
    const { reason, fix } = explainBlock(t, block);
    return `${reason} ${fix}`;
  }
  const kept = keptOff(key, facts);
  if (kept?.reason === 'noSource') return t('control.notOnAir.noSourceTip', { label });
  // What lies under another one has its moment, and nobody sees it.
  const held = kept?.reason === 'takeover' ? null : facts.heldOf(key);
  if (held) return t(heldReasonKey(held), { sec: battleThresholds(facts.config).engage });
  if (!kept || !('by' in kept)) return null;
  const nameOf = (by: string) => overlayDisplayName(by, facts.ownNameOf?.(by), t) ?? by;
  return `${label}: ${keptOffText(t, kept, nameOf)}`;
}
