import { type ContextType, type ReactNode, use, useEffect, useRef, useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { motionLimits } from '#common/document/format/limits.ts';
import { conditionHolds, type VisibilityCondition } from '#common/document/visibility.ts';
import { type Topic, type TopicPayloads, topics } from '#common/domain/live/payloads.ts';
import { clamp } from '#common/lib/clamp.ts';
import { LayerOffContext } from '../../../core/frame/LayerOffContext.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import {
  DerivedValuesContext,
  MotionSwitchContext,
  SuppressedPartsContext,
  TriggerStateContext,
} from '../contexts.ts';
import { ElementFilterContext } from '../ElementFilterContext.ts';
import { stackItemOf, stackItemStyle } from '../look/stackItem.ts';
import { RevealHiddenContext } from '../RevealHiddenContext.ts';
import { conditionTopics } from './conditionTopics.ts';
import { ExitLayer } from './ExitLayer.tsx';
import { isSuppressed } from './isSuppressed.ts';
import { useLiveValue } from './useLiveValue.ts';
import './visibility.css';

interface Props {
  el: GraphicElement;
  draw(exiting: boolean): ReactNode;
}

/** Draws the element while it is to be seen, and its exit when it no longer is. */
export function VisibilityGate({ el, draw }: Props) {
  const filter = use(ElementFilterContext);
  const suppressed = use(SuppressedPartsContext);
  if (el.off || isSuppressed(suppressed, el) || filter?.excludes(el)) return null;
  return el.visible ? <Conditional el={el} condition={el.visible} draw={draw} /> : draw(false);
}

function Conditional({ el, condition, draw }: Props & { condition: VisibilityCondition }) {
  const ofRow = isOfRow(condition);
  const leaves = use(MotionSwitchContext) && !ofRow && el.exit !== undefined && el.exit.kind !== 'none';
  const holdMs = clamp(condition.holdMs ?? 0, ...motionLimits.visibleHoldMs);
  const { holds, lastSeen } = useCondition(condition, !ofRow);
  const shown = useHeld(holds, holdMs);
  const reveals = use(RevealHiddenContext) && !ofRow && !use(ElementFilterContext)?.keepsBack?.(el);
  const graphicIsOff = use(LayerOffContext);

  const isIn = shown || reveals;
  const [phase, setPhase] = useState<Phase>(isIn ? 'in' : 'out');
  const next = nextPhase(phase, isIn, leaves, graphicIsOff);
  if (next !== phase) setPhase(next);

  if (phase === 'in' || phase === 'past') {
    if (ofRow) return draw(false);
    if (reveals && !shown) return <Revealed el={el}>{draw(false)}</Revealed>;
    const isPast = !holds && (holdMs > 0 || graphicIsOff);
    return <AsLastSeen {...(isPast && lastSeen)}>{draw(false)}</AsLastSeen>;
  }
  if (phase !== 'leaving') return null;
  return (
    <ExitLayer
      testId={`trigger-exit-${el.id}`}
      // A stack's child has no place of its own: it leaves from the one that it had in the row.
      {...(stackItemOf(el) && { style: { display: 'contents' } })}
      onGone={() => setPhase('out')}
    >
      <AsLastSeen {...lastSeen}>{draw(true)}</AsLastSeen>
    </ExitLayer>
  );
}

/** "past": it is still there, because its whole graphic is on its way out. */
type Phase = 'in' | 'past' | 'leaving' | 'out';

/** A graphic leaves with what it shows: nothing comes into it any more, and nothing begins to leave once more. */
function nextPhase(phase: Phase, isIn: boolean, leaves: boolean, graphicIsOff: boolean): Phase {
  if (graphicIsOff) return phase === 'in' && !isIn ? 'past' : phase;
  if (isIn) return 'in';
  if (phase === 'in') return leaves ? 'leaving' : 'out';
  return phase === 'past' ? 'out' : phase;
}

/** Rows come and go by the dozen: their conditions are neither revealed in editors nor played out. */
function isOfRow({ all }: VisibilityCondition): boolean {
  return all.some(
    ({ binding: { scope, selector } }) => scope === 'item' || scope === 'listRow' || selector?.type === 'row',
  );
}

interface LastSeen {
  payloads: Partial<TopicPayloads> | null;
  triggers: ContextType<typeof TriggerStateContext>;
  derived: ContextType<typeof DerivedValuesContext>;
}

/** Whether it holds, and with what the element was last seen, for those that leave. */
function useCondition(condition: VisibilityCondition, remembers: boolean) {
  const triggers = use(TriggerStateContext);
  const derived = use(DerivedValuesContext);
  const isSample = use(LiveDataOverrideContext) !== null;
  const lastSeen = useRef<LastSeen>({ payloads: null, triggers, derived });
  /** What the condition itself reads, as it was when it last held; null while it doesn't. */
  const held = useRef<Partial<TopicPayloads> | null>(null);
  const topicsRead = conditionTopics(condition);
  const holds = useLiveValue(topicsRead, (context) => {
    const isTrue = conditionHolds(condition, context);
    if (!remembers) return isTrue;
    if (isTrue) {
      held.current = payloadsOf(topicsRead);
      lastSeen.current = { payloads: null, triggers, derived };
    } else if (held.current) {
      // All else may have changed since without the condition.
      if (!isSample) lastSeen.current.payloads = { ...payloadsOf(topics), ...held.current };
      held.current = null;
    }
    return isTrue;
  });
  return { holds, lastSeen: lastSeen.current };
}

function payloadsOf(wanted: readonly Topic[]): Partial<TopicPayloads> {
  const client = getOverlayHubClient();
  return Object.fromEntries(wanted.map((topic) => [topic, client.lastPayload(topic)]));
}

/**
 * What leaves shows to the end what it showed before: the battle or the penalty that it tells of may be over. So does
 * what is kept for a while after its moment: another car may be in the picture by now, or another flag be out.
 */
function AsLastSeen({ payloads, triggers, derived, children }: Partial<LastSeen> & { children: ReactNode }) {
  const inForce = use(LiveDataOverrideContext);
  const firing = use(TriggerStateContext);
  const known = use(DerivedValuesContext);
  return (
    <TriggerStateContext value={triggers ?? firing}>
      <DerivedValuesContext value={derived ?? known}>
        <LiveDataOverrideContext value={payloads ?? inForce}>{children}</LiveDataOverrideContext>
      </DerivedValuesContext>
    </TriggerStateContext>
  );
}

/** True for so long after it has ended. */
function useHeld(holds: boolean, holdMs: number): boolean {
  const [held, setHeld] = useState(false);
  if (holds && !held && holdMs > 0) setHeld(true);
  useEffect(() => {
    if (holds || !held) return;
    const timer = setTimeout(() => setHeld(false), holdMs);
    return () => clearTimeout(timer);
  }, [holds, held, holdMs]);
  return holds || held;
}

function Revealed({ el, children }: { el: GraphicElement; children: ReactNode }) {
  const item = stackItemStyle(el);
  return (
    <div
      className={item ? 'ovl-revealed ovl-revealed--item' : 'ovl-revealed'}
      data-editor-revealed="true"
      data-testid={`revealed-${el.id}`}
      style={item}
    >
      {children}
    </div>
  );
}
