import './fire.css';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { CueKey } from '../../../core/ui/Lamp.tsx';
import { useBriefState } from '../../../core/ui/useBriefState.ts';
import { useSeenOverlays } from '../../monitor/obsSources.ts';
import { FireSourceMenu } from './FireSourceMenu.tsx';
import type { SceneCue } from './sourceSessions.ts';
import { useSceneFire } from './useSceneFire.ts';

const NOTICE_MS = 8000;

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

  const isSeen = useSeenOverlays().has(cue);
  const { name, onAir, autoText, autoBlocked, fire, off } = state;
  const hint = onAir
    ? t('control.fire.offHint', { name })
    : (autoBlocked ?? t('control.fire.mainHint', { name, source: autoText }));
  return (
    <div className={`fire fire--${variant}`}>
      <div className="ui-group joined fire-keys">
        <CueKey
          state={onAir ? (isSeen ? 'air' : 'ready') : autoBlocked ? 'warn' : 'off'}
          aria-pressed={onAir}
          label={name}
          className={autoBlocked ? 'blocked' : ''}
          title={hint}
          onClick={() => {
            if (onAir) off();
            setNotice(onAir ? null : fire(null));
          }}
        />
        <FireSourceMenu state={state} variant={variant} onFired={setNotice} />
      </div>
      <p className="fire-notice" role="status">
        {notice}
      </p>
    </div>
  );
}
