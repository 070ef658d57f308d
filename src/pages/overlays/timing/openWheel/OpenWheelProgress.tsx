/*
 * Writes how far a session has come, as laps, time or fixed words, and converts the countdown of
 * practice and qualifying into the form that this display understands. A label for the end of the
 * session wins over a countdown that is still there; with neither, the box stays empty.
 */
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { clockText } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { type CountdownMode, type RaceProgress, sessionCountdown } from '../../../logic/race/countdown.ts';
import { FittedText } from '../../kit/FittedText.tsx';

interface Props {
  countdown: RaceProgress | null;
  /** Key of the words for a session that has ended. */
  endLabel: string | null;
  t: Translate;
}

/** How far the session has come: figures are large, words are not. */
export function OpenWheelProgress({ countdown, endLabel, t }: Props) {
  return (
    <div className="ow-prog" data-slot="progress">
      {endLabel ? <Words text={t(endLabel)} /> : countdown && <Countdown countdown={countdown} t={t} />}
    </div>
  );
}

/**
 * The kind decides which figures exist, so each case reads only its own fields. Words without
 * figures go through `Words`, which fits them to the head.
 */
function Countdown({ countdown, t }: { countdown: RaceProgress; t: Translate }) {
  const lap = <small>{t('overlay.progress.lapShort')}</small>;
  switch (countdown.kind) {
    case 'lapProgress':
      return (
        <>
          {lap}
          <b data-slot="lapValue">{countdown.lap}</b>
          <span data-slot="lapTotal">/{countdown.total}</span>
        </>
      );
    case 'lapsToGo':
      // Just 1 takes the singular; 0 is worded like the larger numbers.
      return (
        <>
          <b data-slot="lapValue">{countdown.laps}</b>
          <small>{t(countdown.laps === 1 ? 'overlay.progress.lapToGo' : 'overlay.progress.lapsToGo')}</small>
        </>
      );
    case 'time':
      return (
        <>
          <b>{clockText(countdown.sec)}</b>
          <small>{t('overlay.progress.toGoShort')}</small>
        </>
      );
    case 'lapsTotal':
      return (
        <>
          {lap}
          <span data-slot="lapTotal">/{countdown.total}</span>
        </>
      );
    case 'lap':
      return (
        <>
          {lap}
          <b data-slot="lapValue">{countdown.lap}</b>
        </>
      );
    case 'finalLap':
      return <Words text={t('overlay.progress.finalLap')} />;
    case 'endOfRace':
      return <Words text={t('overlay.progress.endOfRace')} />;
  }
}

/** The head without its padding. */
const WORDS_PX = 270;

/**
 * A translation may be longer than the head is wide, so the text is fitted to the room instead of
 * being set at a fixed size.
 */
function Words({ text }: { text: string }) {
  return <FittedText text={text} room={WORDS_PX} size={21} className="air-say" />;
}

/** What practice and qualifying count down. */
export function nonRaceCountdown(mode: CountdownMode, session: SessionPayload): RaceProgress | null {
  // `Countdown` has no case for `lapsLeft`, so 5 laps left become 5 laps to go. Other kinds, and a
  // missing countdown, pass through unchanged.
  const left = sessionCountdown(mode, session);
  return left?.kind === 'lapsLeft' ? { kind: 'lapsToGo', laps: left.laps } : left;
}
