/*
 * Offers the step that fits the status of the picked board: go live from preview, take off while
 * live, switch off when it is on but unseen. Two wrappers supply the actions, one firing scenes
 * and one setting a feature by hand, and a shared component draws the bar from them. The status
 * comes from outside: a press changes the scene, and the bar changes when the new status arrives.
 * Taking off also closes the bar, while going live leaves it open.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import type { Translate } from '#common/lib/translateType.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { TakeBar } from '../../../core/ui/TakeBar.tsx';
import { FireSourceMenu } from '../../availability/fire/FireSourceMenu.tsx';
import { useSceneFire } from '../../availability/fire/useSceneFire.ts';
import { type GoLiveKey, type GoLiveStatus, goLiveName } from './goLiveStatus.ts';

interface Props {
  picked: GoLiveKey;
  status: GoLiveStatus;
  onClose: () => void;
}

/** Brings the picked board from the monitor onto the air, and takes it off again. */
export function GoLiveTakeBar({ picked, ...rest }: Props) {
  // The key gives each scene a fresh component, so a notice about firing the results doesn't stay
  // when the podium is picked. The standings wrapper holds no notice and needs no key.
  return picked === 'results' || picked === 'podium' ? (
    <SceneTakeBar key={picked} picked={picked} {...rest} />
  ) : (
    <StandingsTakeBar picked={picked} {...rest} />
  );
}

function SceneTakeBar({ picked, status, onClose }: Props & { picked: 'results' | 'podium' }) {
  const t = useTranslate();
  const fire = useSceneFire(picked);
  // Filled by the return value of `fire` and by the source menu. Null means there is nothing to
  // tell, and the text of the state comes back.
  const [notice, setNotice] = useState<string | null>(null);
  const session = fire.pickedLabel;
  // Without a session label there is no sentence to build; null lets the general text for a live
  // board through.
  const liveText = session === null ? null : t(`control.fire.live.${picked}`, { session });
  return (
    <Take
      picked={picked}
      status={status}
      text={notice ?? (status.state === 'live' ? liveText : null)}
      onGoLive={() => setNotice(fire.fire(null))}
      onTakeOff={() => {
        // Switched off first, then closed: closing drops the pick, and this component goes with
        // it.
        fire.off();
        onClose();
      }}
      onClose={onClose}
    >
      <FireSourceMenu state={fire} variant="pgl" onFired={setNotice} />
    </Take>
  );
}

function StandingsTakeBar({ picked, status, onClose }: Props) {
  const { actions } = useSceneControls();
  return (
    <Take
      picked={picked}
      status={status}
      onGoLive={() => actions.setFeatureManual(picked, true)}
      onTakeOff={() => {
        actions.setFeatureManual(picked, false);
        onClose();
      }}
      onClose={onClose}
    />
  );
}

interface TakeProps extends Props {
  /** In place of what the state says. */
  text?: string | null;
  onGoLive: () => void;
  onTakeOff: () => void;
  /** The menu of source sessions. */
  children?: ReactNode;
}

function Take({ picked, status, text, onGoLive, onTakeOff, onClose, children }: TakeProps) {
  const t = useTranslate();
  // Called before the branches, so that one test lives through all states. It has to see the
  // change from preview to live to know when the new button came up.
  const isDoublePress = useDoublePressTest(status.state);
  const name = goLiveName(picked, t);
  // A given text wins in all three states, so a notice from firing also takes the place of the
  // reason for `notOnAir`.
  const says = text ?? statusText(t, status, name);
  if (status.state === 'notOnAir') {
    return (
      <TakeBar state="warn" text={says} className="pgl-take">
        <Button size="l" title={t('control.pgm.golive.switchOffHint', { name })} onClick={onTakeOff}>
          {t('control.pgm.golive.switchOff')}
        </Button>
      </TakeBar>
    );
  }
  if (status.state === 'live') {
    return (
      <TakeBar state="air" text={says} className="pgl-take">
        {children}
        <Button
          size="l"
          title={t('control.pgm.golive.takeOffHint', { name })}
          onClick={() => {
            if (!isDoublePress()) onTakeOff();
          }}
        >
          {t('control.pgm.golive.takeOff')}
        </Button>
      </TakeBar>
    );
  }
  // Only an explanation of why nothing would show blocks the button; waiting for the finish
  // doesn't.
  const isEmpty = status.nothing !== null;
  return (
    <TakeBar state="next" text={says} className="pgl-take">
      <Button size="l" kind="quiet" onClick={onClose}>
        {t('control.pgm.golive.close')}
      </Button>
      <Button
        size="l"
        kind="primary"
        disabled={isEmpty}
        title={t(isEmpty ? 'control.pgm.golive.goLiveBlocked' : 'control.pgm.golive.goLiveHint', { name })}
        onClick={onGoLive}
      >
        {t('control.pgm.golive.goLive')}
      </Button>
      {children}
    </TakeBar>
  );
}

const DOUBLE_PRESS_MS = 500;

/** "Take off" comes up where "Go live" was pressed: the second press of a double click must not undo the first. */
function useDoublePressTest(state: GoLiveStatus['state']): () => boolean {
  // Infinitely long ago, so a bar that opens on a live board takes the first press at once. After
  // a change at 1000 ms, a press at 1300 ms is 300 ms old and ignored; one at 1500 ms is no longer
  // below the limit and counts.
  const changedAt = useRef(Number.NEGATIVE_INFINITY);
  const before = useRef(state);
  useEffect(() => {
    // The comparison keeps the first run of the effect, on mounting, from counting as a change.
    if (before.current !== state) changedAt.current = performance.now();
    before.current = state;
  }, [state]);
  return () => performance.now() - changedAt.current < DOUBLE_PRESS_MS;
}

function statusText(t: Translate, status: GoLiveStatus, name: string): string {
  if (status.state === 'live') return t('control.pgm.golive.liveSub', { name });
  // Dropping a missing fix keeps the word "undefined" and a stray space out of the text.
  if (status.state === 'notOnAir') return [status.why.reason, status.why.fix].filter(Boolean).join(' ');
  // Comes before the finish: a board can be waiting and empty at once, and then the emptiness is
  // told.
  if (status.nothing) return t('control.pgm.golive.nothingSub', { name });
  return t(status.waitingFinish ? 'control.pgm.golive.waitingFinish' : 'control.pgm.golive.previewSub', {
    name,
  });
}
