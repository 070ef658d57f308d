// What one cell of the board says of its graphic.
import type { SessionKind } from '#common/domain/enums.ts';
import type { RegionsPayload } from '#common/domain/live/payloads.ts';
import { contextHint } from '#common/domain/overlays/lookup.ts';
import type { RegionSkip } from '#common/domain/regionArbiter.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { type NotOnAirReason, notOnAirReason } from '#common/domain/scene/visibility.ts';
import { overlayStings } from '#common/domain/stingChoice.ts';
import type { StingKind } from '#common/domain/stings.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { LampState } from '../../core/ui/Lamp.tsx';
import { keptOff } from '../availability/keptOff.ts';
import { type BlockReason, explainBlock, type HeldReason } from '../availability/reasons.ts';
import { type CueFacts, overlayLamp } from '../shell/quickCues/cueState.ts';
import { whyNotSeen } from '../shell/quickCues/whyNotSeen.ts';

export interface RegionStatus {
  readonly queued: boolean;
  readonly lastSkip: Pick<RegionSkip, 'at' | 'reason'> | null;
}

export interface BoardCell {
  readonly key: string;
  readonly label: string;
  readonly on: boolean;
  readonly lamp: LampState;
  /** Like the lamp; "lh": hidden by the layout, "moment": it waits for its moment in the race. */
  readonly state: 'off' | 'on' | 'lh' | 'warn' | 'wait' | 'moment';
  /** Why it can't show, also while it is off. */
  readonly block: BlockReason | null;
  /** What keeps it from the picture, whatever it has to show. */
  readonly kept: NotOnAirReason | null;
  /** It is switched on, but comes only when its quick cue is pressed too. */
  readonly needsCue: boolean;
  readonly hint: string;
  readonly stings: readonly StingKind[];
  readonly region: RegionStatus | null;
  readonly pinnedTop: boolean;
  readonly pinnedTab: boolean;
}

export interface BoardFacts extends CueFacts {
  readonly t: Translate;
  readonly kind: SessionKind;
  readonly regions: RegionsPayload | null;
  readonly pinned: readonly string[];
}

const isForCue = (held: HeldReason | null) =>
  held?.reason === 'gridNotFired' || held?.reason === 'infoNotFired';

export function boardCell(key: string, label: string, facts: BoardFacts): BoardCell {
  const { config, t, picture } = facts;
  const on = isOverlayOn(config, key);
  const lamp = overlayLamp(key, on, facts);
  // One that was called up is seen, whatever keeps it from coming by itself.
  const block = lamp === 'air' ? null : facts.blockOf(key);
  const { raceOver, session, covered } = picture;
  const isMoment = notOnAirReason(config, key, { raceOver, session, covered }) === null;

  const ready = facts.heldOf(key) && isMoment ? 'moment' : 'on';
  const states = { off: 'off', air: 'on', hidden: 'lh', warn: 'warn', wait: 'wait', ready } as const;
  const state = states[lamp];

  const hint = (): string => {
    const why = whyNotSeen(t, { key, label, lamp }, facts);
    if (why !== null) return why;
    const about = contextHint(config, key, facts.kind);
    const press = t(on ? 'control.ob.toggle.on.title' : 'control.ob.toggle.off.title', { label });
    return about ? `${press}\n${t(about.key, about.vars)}` : press;
  };
  return {
    key,
    label,
    on,
    lamp,
    state,
    block,
    kept: keptOff(key, facts),
    needsCue: state === 'moment' && isForCue(facts.heldOf(key)),
    hint: hint(),
    stings: overlayStings(config, key),
    region: regionStatus(facts.regions, key),
    pinnedTop: config.quickToggles.includes(key),
    pinnedTab: facts.pinned.includes(key),
  };
}

/** Whether viewers see it, in a word or two; null where something else says what keeps it from them. */
export function cellWord(t: Translate, cell: BoardCell): string | null {
  const { state, lamp, block, kept, region } = cell;
  if (state === 'off') return t('control.ob.state.off');
  if (state === 'lh') return t('control.layoutHidden.state');
  if (lamp === 'air') return t('control.ob.state.onAir');
  // One that is ready will come up by itself. A grid has its moment behind it once the race runs.
  const isAway = state === 'wait' || state === 'warn';
  if (isAway) return t(`control.air.chip.${block?.kind ?? 'later'}`);
  if (kept || region) return null;
  if (block?.reason === 'afterFinish') return t('control.air.chip.afterFinish');
  return t(cell.needsCue ? 'control.ob.state.callUp' : 'control.air.chip.moment');
}

/** Names the overlay and says why it can't show. */
export function blockTitle(t: Translate, label: string, block: BlockReason): string {
  return `${t('control.air.why.head', { label })}. ${explainBlock(t, block).reason}`;
}

function regionStatus(payload: RegionsPayload | null, key: string): RegionStatus | null {
  if (!payload) return null;
  const queued = Object.values(payload.regions).some((region) => region.queue.includes(key));
  const skip = payload.skips.find((entry) => entry.key === key);
  if (!queued && !skip) return null;
  return { queued, lastSkip: skip ? { at: skip.at, reason: skip.reason } : null };
}
