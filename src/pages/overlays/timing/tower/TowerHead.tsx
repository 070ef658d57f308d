import type { CSSProperties, ReactNode } from 'react';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSeriesLogo } from '../../../core/logos/useSeriesLogo.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { lettersWide } from '../../kit/lettersWide.ts';
import type { TowerProgress } from './towerProgress.ts';

interface Props {
  title: string;
  /** The round, else the series or the track. */
  subtitle: string | null;
  progress: TowerProgress | null;
  /** Share of the race that is run, 0 to 1; null while it can't be told. */
  share: number | null;
  lapWord: string;
  /** Of the tower, px. */
  width: number;
}

/** Beside the subtitle: the longest progress with its padding, a clock with it, and the league's logo. */
const PROGRESS_PX = 200;
const CLOCK_PX = 150;
const LOGO_PX = 100;
/** For a sentence in place of the progress; and beside a logo, so that the title keeps its room. */
const WORDS_PX = 180;
const WORDS_BESIDE_LOGO_PX = 150;
const WORD_LETTER_PX = 13;
const PADDING_PX = 32;

/** Each is less than a pixel: a picture that nobody could tell from the last isn't drawn. */
const LINE_STEPS = 500;

/** Names the session, tells how far it has come, and counts it on the line. */
export function TowerHead({ title, subtitle, progress, share, lapWord, width }: Props) {
  const hasLogo = useLeagueLogo();
  const wordsRoom = hasLogo ? WORDS_BESIDE_LOGO_PX : WORDS_PX;
  const beside = progressPx(progress, wordsRoom) + (hasLogo ? LOGO_PX : 0);
  const run = Math.round((share ?? 0) * LINE_STEPS) / LINE_STEPS;
  return (
    <>
      <header className="air-head lb-head" data-slot="header">
        {hasLogo && <BrandMark className="lb-logo" slot="logo" />}
        <div className="air-say lb-title" data-slot="headerTitle">
          <span>{title}</span>
          {subtitle && <FittedText text={subtitle} room={width - beside} lines="spare" />}
        </div>
        {progress && (
          <div
            className="air-big lb-progress"
            data-slot="progress"
            data-urgent={progress.urgent ? '' : undefined}
          >
            {progressParts(progress, lapWord, wordsRoom)}
          </div>
        )}
      </header>
      <div className="air-line has-end" data-slot="lapRail" style={{ '--v': run } as CSSProperties}>
        <i />
      </div>
    </>
  );
}

/** The league is shown once: here, unless the logo of its series stands on the screen by itself. Many have none. */
function useLeagueLogo(): boolean {
  const hasLogo = useTopic('session', ({ theme }) => Boolean(theme?.brand.leagueLogo)) ?? false;
  const seriesId = useTopic('session', (session) => session.seriesId) ?? 0;
  const isSeriesOn = useSceneValue((config) => isOverlayOn(config, 'series-logo'));
  const seriesLogo = useSeriesLogo(isSeriesOn ? seriesId : 0);
  return hasLogo && seriesLogo === null;
}

function isClock({ countdown, text }: TowerProgress): boolean {
  return countdown ? countdown.kind === 'time' : /^[\d:]+$/.test(text);
}

function progressPx(progress: TowerProgress | null, wordsRoom: number): number {
  if (!progress) return PADDING_PX;
  if (isClock(progress)) return CLOCK_PX;
  if (/\d/.test(progress.text)) return PROGRESS_PX;
  return PADDING_PX + Math.min(wordsRoom, lettersWide(progress.text) * WORD_LETTER_PX);
}

/** Figures are large, words are not. */
function progressParts(progress: TowerProgress, lapWord: string, wordsRoom: number): ReactNode {
  const { countdown, text } = progress;
  if (countdown?.kind === 'lapProgress') {
    return (
      <>
        <small className="air-say">{lapWord}</small>
        <span data-slot="lapValue">{countdown.lap}</span>
        <em data-slot="lapTotal">/{countdown.total}</em>
      </>
    );
  }
  if (countdown?.kind === 'lap') {
    return (
      <>
        <small className="air-say">{lapWord}</small>
        <span data-slot="lapValue">{countdown.lap}</span>
      </>
    );
  }
  if (isClock(progress)) return text;
  const [before, laps, after] = text.split(/(\d+)/);
  if (!laps) {
    return <FittedText text={text} room={wordsRoom} lines={2} size={21} className="air-say lb-words" />;
  }
  return (
    <>
      {before && <small className="air-say">{before}</small>}
      <span data-slot="lapValue">{laps}</span>
      {after && <small className="air-say is-after">{after}</small>}
    </>
  );
}
