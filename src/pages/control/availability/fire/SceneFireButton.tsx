import './fire.css';
import '../../../core/texts/panels/panelTexts.ts';
import '../../shell/shellTexts.ts';
import { useLayoutEffect, useMemo, useRef } from 'react';
import { useSocketState } from '../../../core/live/sessionHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { CueKey } from '../../../core/ui/Lamp.tsx';
import { useBriefState } from '../../../core/ui/useBriefState.ts';
import { cueState } from '../../shell/quickCues/cueState.ts';
import { useCueFacts } from '../../shell/quickCues/useCueFacts.ts';
import { FireSourceMenu } from './FireSourceMenu.tsx';
import type { SceneCue } from './sourceSessions.ts';
import { useSceneFire } from './useSceneFire.ts';

const NOTICE_MS = 8000;
/** Who presses as the board comes up by itself, or by another window's key, wants to see it. */
const JUST_CAME_MS = 1500;

interface Props {
  cue: SceneCue;
  /** Names the look: "card" in boards and forms, "qcs" among quick cues. */
  variant?: string;
}

/** Puts a board of one session on air, or takes it off; the arrow beside it chooses the session. */
export function SceneFireButton({ cue, variant = 'card' }: Props) {
  const t = useTranslate();
  const state = useSceneFire(cue);
  const [notice, setNotice] = useBriefState<string | null>(null, NOTICE_MS);

  // As on the board of graphics: one thing has one state.
  const board = cueState(cue, useCueFacts(useMemo(() => [cue], [cue])));
  const { name, onAir, autoText, autoBlocked, untimely, fire, off } = state;
  const { lost } = useSocketState();
  // The grid never comes up by itself: it shows when somebody presses the key, and is off until then.
  const isGridIdle = cue === 'grid' && (board.lamp === 'ready' || board.lamp === 'wait');
  const isOff = !onAir && (isGridIdle || board.block?.reason === 'ofBefore');
  const lamp = isOff ? 'off' : board.lamp;
  const isUntimely = lamp === 'off' && untimely !== null;
  /** Nobody has to press it any more. */
  const isArmed = !onAir && lamp !== 'off' && board.block?.reason === 'afterFinish';
  const wasOnAir = useRef(onAir);
  const pressedAt = useRef(Number.NEGATIVE_INFINITY);
  const cameAt = useRef(Number.NEGATIVE_INFINITY);
  // A press can come before the next picture.
  useLayoutEffect(() => {
    const now = performance.now();
    if (onAir && !wasOnAir.current && now - pressedAt.current > JUST_CAME_MS) cameAt.current = now;
    wasOnAir.current = onAir;
  }, [onAir]);
  const hint = () => {
    if (lost) return t('control.qcs.noLink');
    if (onAir) return t('control.fire.offHint', { name });
    if (isArmed) return t('control.fire.armed', { name });
    return autoBlocked ?? untimely ?? t('control.fire.mainHint', { name, source: autoText });
  };
  return (
    <div className={`fire fire--${variant}`}>
      <div className="ui-group joined fire-keys">
        <CueKey
          state={isUntimely ? 'wait' : lamp}
          note={isUntimely ? untimely : isArmed ? t('control.fire.armed', { name }) : undefined}
          aria-pressed={onAir}
          label={name}
          className={autoBlocked ? 'blocked' : ''}
          disabled={lost}
          title={hint()}
          onClick={() => {
            if (onAir && performance.now() - cameAt.current < JUST_CAME_MS) return;
            pressedAt.current = performance.now();
            if (onAir) off();
            setNotice(onAir ? null : fire(null));
          }}
        />
        <FireSourceMenu
          state={state}
          variant={variant}
          disabled={lost}
          onFired={(refused) => {
            pressedAt.current = performance.now();
            setNotice(refused);
          }}
        />
      </div>
      <p className="fire-notice" role="status">
        {notice}
      </p>
    </div>
  );
}
