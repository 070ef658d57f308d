// The boards that end a race: whether viewers see the picked one, and what they would see.
import { useMemo } from 'react';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { notOnAirReason } from '#common/domain/scene/visibility.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { cueEmptyReason } from '#common/race/cueContent.ts';
import { isRaceFinished } from '#common/race/raceStates.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import type { AvailabilityContext } from '../../availability/availabilityContext.ts';
import { notAvailableReason } from '../../availability/blockReasons.ts';
import { isBoardUp } from '../../availability/boardOnAir.ts';
import { cueContentContext, cueEmptyText } from '../../availability/fire/cueContentContext.ts';
import { explainBlock } from '../../availability/reasons.ts';
import { useSeenOverlays } from '../obsSources.ts';
import '../monitorTexts.ts';

const boards = {
  results: { mode: 'hold', nameKey: 'control.pgm.golive.results' },
  podium: { mode: 'hold', nameKey: 'control.pgm.golive.podium' },
  'series-standings': { mode: 'switch', nameKey: 'control.pgm.golive.champ' },
  'championship-standings': { mode: 'switch', nameKey: 'control.pgm.golive.season' },
} as const;
export type GoLiveKey = keyof typeof boards;
export const goLiveKeys = Object.keys(boards) as readonly GoLiveKey[];

export interface Explanation {
  readonly reason: string;
  readonly fix?: string;
}

export type GoLiveStatus =
  | { readonly state: 'live' }
  /** Switched on, but viewers don't see it. */
  | { readonly state: 'notOnAir'; readonly why: Explanation }
  | {
      readonly state: 'preview';
      /** Why there would be nothing to see. */
      readonly nothing: Explanation | null;
      /** It is switched on and comes up by itself at the finish. */
      readonly waitingFinish: boolean;
    };

export interface GoLiveInput {
  readonly config: SceneConfig;
  readonly context: AvailabilityContext | null;
  readonly onAir: ReadonlySet<GoLiveKey>;
  /** Which overlay each one gives way to, as the pages on air tell. */
  readonly covered: Readonly<Record<string, string>>;
  /** OBS shows graphics, whichever they are. */
  readonly hasSource: boolean;
  /** This version can draw the picked board. */
  readonly isBuilt: boolean;
  /** What the program page in the monitor shows of the board. */
  readonly content: { readonly key: string; readonly has: boolean } | null;
  /** What the operator has called a graphic of his own. */
  readonly ownNameOf: (key: string) => string | undefined;
  readonly t: Translate;
}

export function goLiveName(key: GoLiveKey, t: Translate): string {
  return t(boards[key].nameKey);
}

/** The boards that viewers see now. */
export function useGoLiveOnAir(): ReadonlySet<GoLiveKey> {
  const seen = useSeenOverlays();
  return useMemo(() => new Set(goLiveKeys.filter((key) => seen.has(key))), [seen]);
}

/** Null without a pick. */
export function goLiveStatus(key: GoLiveKey | null, input: GoLiveInput): GoLiveStatus | null {
  if (key === null) return null;
  const { config, context, onAir, hasSource, content, t } = input;
  if (onAir.has(key)) return { state: 'live' };
  let waitingFinish = false;
  if (isOverlayOn(config, key)) {
    const why = coveredBy(key, input);
    if (why) return { state: 'notOnAir', why };
    const block = notAvailableReason(key, context, config);
    waitingFinish = boards[key].mode === 'hold' && block?.reason === 'afterFinish';
    if (block && !waitingFinish && block.reason !== 'ofBefore')
      return { state: 'notOnAir', why: explainBlock(t, block) };
    if (!hasSource && isBoardUp(key, context, config)) return { state: 'notOnAir', why: withoutSource(t) };
  }
  const isEmpty = content?.key === key && !content.has;
  const empty = { reason: t('control.pgm.golive.why.empty'), fix: t('control.pgm.golive.why.emptyFix') };
  const missing = { reason: t('control.pgm.golive.why.missing') };
  const nothing = input.isBuilt ? (nothingToShow(key, input) ?? (isEmpty ? empty : null)) : missing;
  return { state: 'preview', nothing, waitingFinish };
}

/** What lies over a board that is switched on. */
function coveredBy(
  key: GoLiveKey,
  { config, context, covered, ownNameOf, t }: GoLiveInput,
): Explanation | null {
  const cover = notOnAirReason(config, key, { ...pictureOf(context), covered });
  switch (cover?.reason) {
    case 'kill':
      return { reason: t('control.pgm.golive.why.kill'), fix: t('control.pgm.golive.why.killFix') };
    case 'hidden':
      return hiddenByLayout(t);
    case 'takeover':
    case 'autoHide': {
      const by = overlayDisplayName(cover.by, ownNameOf(cover.by), t) ?? cover.by;
      return {
        reason: t('control.pgm.golive.why.covered', { by }),
        fix: t('control.pgm.golive.why.coveredFix', { by }),
      };
    }
    default:
      return null;
  }
}

function nothingToShow(key: GoLiveKey, { config, context, t }: GoLiveInput): Explanation | null {
  if (config.layout[key]?.hidden) return hiddenByLayout(t);
  if (boards[key].mode === 'hold') {
    const empty = cueEmptyReason(key, { ...cueContentContext(config, key), enabled: true });
    return empty && { reason: cueEmptyText(t, empty) };
  }
  const block = notAvailableReason(key, context, config);
  return block && explainBlock(t, block);
}

function hiddenByLayout(t: Translate): Explanation {
  return { reason: t('control.pgm.golive.why.hidden'), fix: t('control.pgm.golive.why.hiddenFix') };
}

function withoutSource(t: Translate): Explanation {
  return { reason: t('control.pgm.golive.why.noSource'), fix: t('control.pgm.golive.why.noSourceFix') };
}

function pictureOf(context: AvailabilityContext | null) {
  return {
    raceOver: context !== null && isRaceFinished(context.sessionKind, context.racePhase),
    session: context?.cueSessionUid ?? null,
  };
}
