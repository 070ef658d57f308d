import equal from 'fast-deep-equal';
import { use, useEffect, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { type StingOverlay, stingOfMoment } from '../../../logic/stings/stingPlay.ts';
import { StingLayers } from './StingLayers.tsx';
import { StingPreviewContext } from './StingPreviewContext.ts';
import { stingLifeMs } from './stingLifeMs.ts';

/** Between the end of a sample and its next start, or its rest. */
const PAUSE_MS = 900;
export const STING_REST_DELAY_MS = 420;

const about = {
  subjectCarNumber: '7',
  incident: { lap: 12, kind: 'contact', otherCarNumber: '44' },
};

interface Props {
  overlay: StingOverlay;
  look: string;
  docs: ReadonlyMap<string, GraphicDoc>;
}

/** For those who look at the overlay to place or design it. */
export function StingSample({ overlay, look, docs }: Props) {
  const host = use(StingPreviewContext);
  const moment = host?.moment ?? (overlay === 'stings' ? 'replay' : 'caution');
  const chosen = useSceneValue((config) => stingOfMoment(config, moment), equal);
  const play =
    chosen.kind === 'design' && !docs.has(chosen.design.id) ? ({ kind: 'band', moment } as const) : chosen;
  const lifeMs = useSceneValue((config) => stingLifeMs(config, play));
  const [{ key, isUp }, setRound] = useState({ key: 1, isUp: true });

  const playKey = host?.playKey;
  useEffect(() => setRound(({ key }) => ({ key: key + 1, isUp: true })), [playKey, chosen]);
  const isOnce = playKey !== undefined;
  useEffect(() => {
    const wait = isUp ? lifeMs : isOnce ? null : PAUSE_MS;
    // A band that is shown again and again would only flicker.
    if (wait === null || (!isOnce && play.kind === 'band')) return;
    const timer = setTimeout(
      () => setRound((round) => ({ key: round.key + 1, isUp: !round.isUp })),
      isUp && isOnce ? wait + STING_REST_DELAY_MS : wait,
    );
    return () => clearTimeout(timer);
  }, [isUp, isOnce, lifeMs, play.kind]);

  const rests = !isUp && isOnce;
  const shown = isUp || rests ? [{ key, play, about }] : [];
  return (
    <StingLayers
      {...{ overlay, look, shown, docs }}
      still={rests}
      // What plays again and again would be heard again and again.
      muted={host === null}
      onDone={() => {}}
    />
  );
}
