/*
 * Shows and edits the queue of replay moments, which lives in the shared show notes and not in
 * this component. Adding, moving, changing a hold time and removing all go through putNote and
 * removeNote, and the new list comes back through useShowNotes. Playing the queue is left to the
 * queue player, whose current clip id marks the running entry and locks the editing buttons.
 * Entries of another session stay listed but are left out of the playback.
 */
import { useState } from 'react';
import { holdSec, type QueuedClip } from '#common/domain/live/showNotes.ts';
import { putNote, removeNote, useShowNotes } from '../../core/live/showNotes.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { takeReplayTurn } from '../replay/replayTurn.ts';
import { isInThisReplay, useSessionKey } from '../replay/useEventReplayJump.ts';
import { currentReplayMark, newQueuedClip, timecode } from './clipMarks.ts';
import { playClips, playFrom, stopClips, usePlayingClip } from './queuePlayer.ts';
import './clipTexts.ts';
import './clips.css';

/** Frames of the replay, lined up to be shown one after another. */
export function ClipQueuePanel() {
  return (
    <Panel id="clip-queue">
      <ClipQueue />
    </Panel>
  );
}

/**
 * Stands apart from its panel, so it can be placed without that frame.
 */
export function ClipQueue() {
  const t = useTranslate();
  const { clipQueue: clips } = useShowNotes();
  const session = useSessionKey();
  const playing = usePlayingClip();
  const frame = useReplayFrame();
  /** An entry of an earlier session, which only a second press shows. */
  const [armed, arm] = useState<string | null>(null);
  // While a clip plays, adding, hold times, moving and removing are disabled, so the queue can't
  // be edited here under the running playback. Jumping to a single entry isn't tied to this.
  const isPlaying = playing !== null;
  // Not the same test as isInThisReplay, which disables the jump button. An entry can be stale and
  // still be reachable, and that is the case which asks for a second press.
  const isStale = ({ sessionUid }: QueuedClip) => sessionUid !== session;
  // Keeps the queue's order. With nothing but stale entries this is empty, and the play button is
  // disabled.
  const fresh = clips.filter((clip) => !isStale(clip));

  // For a stale entry the first press only stores its id, which turns the button into a
  // confirmation; the second finds the id and goes on. Only one id is held, so pressing another
  // stale entry moves the confirmation there, and any jump that goes through clears it.
  const go = (clip: QueuedClip) => {
    if (isStale(clip) && armed !== clip.id) return arm(clip.id);
    arm(null);
    // Takes the replay's turn before the jump is started.
    takeReplayTurn();
    void playFrom(clip.frame);
  };

  // The third argument of putNote is a place in the list, counted from 0: `clips.length` puts a
  // new clip at the end, and the arrows give `index - 1` or `index + 1`. The arrows at both ends
  // are disabled, so no place outside the list is asked for.
  return (
    <>
      <div className="ui-bar">
        <Button
          size="s"
          icon="plus"
          disabled={frame === null || isPlaying}
          title={t(frame === null ? 'control.clip.addHintNone' : 'control.clip.addHint')}
          onClick={() => frame !== null && putNote('clipQueue', newQueuedClip(frame, session), clips.length)}
        >
          {t('control.clip.add')}
          {frame !== null && <span className="ui-word">{timecode({ frame, ...currentReplayMark() })}</span>}
        </Button>
        <span className="ui-grow" />
        <span className="clp-count ui-word">
          {clips.length === 1
            ? t('control.clip.countOne')
            : t('control.clip.countOther', { n: clips.length })}
        </span>
        {isPlaying ? (
          <Button size="s" icon="player-stop" onClick={stopClips}>
            {t('control.clip.stop')}
          </Button>
        ) : (
          <Button
            size="s"
            icon="player-play"
            disabled={fresh.length === 0}
            onClick={() => void playClips(fresh)}
          >
            {t('control.clip.play')}
          </Button>
        )}
      </div>
      {clips.length === 0 && (
        <p className="clp-hint">
          <b>{t('control.clip.emptyTitle')}</b>
          <br />
          {t('control.clip.emptySub1')} <b>{t('control.clip.add')}</b>
          {t('control.clip.emptySub2')} <b>{t('control.clip.play')}</b> {t('control.clip.emptySub3')}
        </p>
      )}
      <ol className="clp-queue" aria-label={t('control.dock.panel.clipQueue')}>
        {clips.map((clip, index) => (
          <li
            key={clip.id}
            className={clip.id === playing ? 'air' : ''}
            title={isStale(clip) ? t('control.clip.staleTitle') : undefined}
          >
            <span className="clp-place">
              {isStale(clip) ? <Icon name="alert-triangle" size={14} /> : index + 1}
            </span>
            <b>{timecode(clip)}</b>
            <NumberField
              plain
              size="s"
              label={`${timecode(clip)}: ${t('control.clip.hold')}`}
              value={clip.holdSec}
              min={holdSec.min}
              max={holdSec.max}
              unit={t('control.clip.secondsUnit')}
              disabled={isPlaying}
              onCommit={(holdSec) => putNote('clipQueue', { ...clip, holdSec })}
            />
            <span className="ui-grow" />
            <Button
              size="s"
              kind={armed === clip.id ? 'warn' : 'quiet'}
              disabled={!isInThisReplay(clip.sessionUid, session)}
              onClick={() => go(clip)}
            >
              {t(armed === clip.id ? 'control.clip.goStaleConfirm' : 'control.clip.go')}
            </Button>
            <Button
              kind="quiet"
              size="s"
              icon="arrow-up"
              label={t('control.clip.moveUp')}
              disabled={isPlaying || index === 0}
              onClick={() => putNote('clipQueue', clip, index - 1)}
            />
            <Button
              kind="quiet"
              size="s"
              icon="arrow-down"
              label={t('control.clip.moveDown')}
              disabled={isPlaying || index === clips.length - 1}
              onClick={() => putNote('clipQueue', clip, index + 1)}
            />
            <Button
              kind="quiet"
              size="s"
              icon="x"
              label={t('control.clip.remove')}
              disabled={isPlaying}
              onClick={() => removeNote('clipQueue', clip.id)}
            />
          </li>
        ))}
      </ol>
    </>
  );
}

/** In whole seconds: it is written as a clock. Null while the simulator tells none. */
export function useReplayFrame(): number | null {
  // The comparison holds back frames that would read the same on the clock, so the queue redraws
  // when the written time changes and not with each frame. Frame 0 is a valid place, which is why
  // callers test for null and not for a falsy value.
  return useTopic('director', ({ replay }) => replay.frame, isSameSecond) ?? null;
}

/**
 * Two nulls are equal by the first test. A null against a number counts as a change, so the add
 * button switches over at once when the replay's frame appears or goes, and timecode is never
 * given null.
 */
const isSameSecond = (a: number | null, b: number | null) =>
  a === b || (a !== null && b !== null && timecode({ frame: a }) === timecode({ frame: b }));
