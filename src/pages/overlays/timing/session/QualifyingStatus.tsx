/*
 * Draws the qualifying board from the model that useQualifyingBoard gives. shownParts first
 * settles which parts are there, leaving out those the settings hide and those without data;
 * BoardParts then draws them in a fixed order. The board is absent without a model and also when
 * no part is left. The state of the clock changes more than the time: it also picks the words for
 * the pole and marks the board as done.
 */
import './session.css';
import './qualifyingStatus.css';
import './sessionTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import type { CSSProperties } from 'react';
import { resolveQualifyingSettings } from '#common/domain/scene/showcaller.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { lettersWide } from '../../kit/lettersWide.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { cameraLine, poleName, type QualifyingBoardModel, useQualifyingBoard } from './useQualifyingBoard.ts';

/** How qualifying stands: the time left, who is out, the pole, and what the camera shows. */
export function QualifyingStatus() {
  useSceneClass('qualifying-status-scene');
  const board = useQualifyingBoard();
  // Compared by content, so that settings resolved into a new but equal object do not count as a
  // change.
  const { statusHide, statusSizePct } = useSceneValue(
    ({ showcaller }) => resolveQualifyingSettings(showcaller.qualifying),
    equal,
  );
  // Goes to the outer element, while the size is a transform on the inner one, so neither
  // overwrites the other. A size of 80 gives scale(0.8), and 100 sets no transform.
  const entrance = useEntrance('fromRight');
  const parts = board && shownParts(board, statusHide);
  return (
    <AnimatePresence>
      {board && parts && parts.size > 0 && (
        <motion.div className="qual-home" {...entrance}>
          <FrameCover overlay="qualifying-status" />
          <div
            className="air-card qual"
            style={statusSizePct === 100 ? undefined : { transform: `scale(${statusSizePct / 100})` }}
            data-done={board.clock.state === 'remaining' ? undefined : ''}
          >
            <BoardParts board={board} parts={parts} />
          </div>
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/**
 * Taken from the settings, so the names that can be hidden and those drawn here cannot drift
 * apart.
 */
type Part = ReturnType<typeof resolveQualifyingSettings>['statusHide'][number];

/**
 * The type checks that each entry is a known part, not that the list is complete: a part added to
 * the settings is not shown until it is listed here too. The order has no effect, as BoardParts
 * sets its own.
 */
const allParts: readonly Part[] = [
  'header',
  'weather',
  'clock',
  'onTrack',
  'hotLaps',
  'progress',
  'pole',
  'camera',
  'legend',
];

/**
 * Hidden by choice and missing for want of data come to the same: the part is not in the set.
 */
function shownParts(board: QualifyingBoardModel, hidden: readonly Part[]): ReadonlySet<Part> {
  // Only null counts as missing. With onHot at 0 the cell stays and shows 0.
  const missing: readonly Part[] = [
    ...(board.temps === null ? (['weather'] as const) : []),
    ...(board.onHot === null ? (['hotLaps'] as const) : []),
    ...(board.clock.progress === null ? (['progress'] as const) : []),
    ...(board.cam === null ? (['camera'] as const) : []),
  ];
  return new Set(allParts.filter((part) => !hidden.includes(part) && !missing.includes(part)));
}

/**
 * Relies on shownParts for the data behind a part: the fallbacks for temps and onHot below satisfy
 * the types and are not reached with a set from there.
 */
function BoardParts({ board, parts }: { board: QualifyingBoardModel; parts: ReadonlySet<Part> }) {
  const t = useTranslate();
  const { isLive, tag, temps, clock, onTrack, onHot } = board;
  // Without this test an empty bar would remain when its three cells are all left out.
  const hasMain = parts.has('clock') || parts.has('onTrack') || parts.has('hotLaps');
  return (
    <>
      {parts.has('header') && (
        <div className="air-head qual-head air-say">
          {isLive && (
            <>
              <i />
              {t('overlay.qualStatus.live')}
            </>
          )}
          <span>{tag}</span>
        </div>
      )}
      {parts.has('weather') && (
        <div className="air-head qual-weather">
          <FittedText text={temps ?? ''} room={450} size={17} />
        </div>
      )}
      {hasMain && (
        <div className="air-solid qual-main">
          {parts.has('clock') && <ClockCell clock={clock} />}
          {parts.has('onTrack') && <CountCell count={onTrack} label={t('overlay.qualStatus.onTrack')} />}
          {parts.has('hotLaps') && <CountCell count={onHot ?? 0} label={t('overlay.qualStatus.onHotLap')} />}
        </div>
      )}
      {parts.has('progress') && (
        <div className="air-line has-end" style={{ '--v': clock.progress?.toFixed(4) } as CSSProperties}>
          <i />
        </div>
      )}
      {parts.has('pole') && <PoleRow board={board} />}
      {parts.has('camera') && board.cam && <CameraRow cam={board.cam} />}
      {parts.has('legend') && <Legend />}
    </>
  );
}

/**
 * While time remains, the time is the large text. In other states the chequered words take its
 * place, and the line below names the state.
 */
function ClockCell({ clock: { state, remaining } }: Pick<QualifyingBoardModel, 'clock'>) {
  const t = useTranslate();
  // Without a time the dashes stand in. They are 5 letters and so not long, while 1:02:33 has 7
  // and is marked with data-long.
  const text = remaining ?? '--:--';
  return (
    <div className="qual-clock">
      {state === 'remaining' ? (
        <b className="air-big" data-long={text.length > 5 ? '' : undefined}>
          {text}
        </b>
      ) : (
        <FittedText text={t('overlay.flags.chequered')} room={218} size={29} className="air-say" />
      )}
      <FittedText text={t(`overlay.qualStatus.${state}`)} room={218} className="air-say ses-label" />
    </div>
  );
}

function CountCell({ count, label }: { count: number; label: string }) {
  return (
    <div className="qual-count">
      <b className="air-big">{count}</b>
      <FittedText text={label} room={100} className="air-say ses-label" />
    </div>
  );
}

/**
 * Pole may be null: then number and time are left out, and the words for no time stand where the
 * name would be.
 */
function PoleRow({ board: { pole, hasPole, clock } }: { board: QualifyingBoardModel }) {
  const t = useTranslate();
  const isFinal = clock.state === 'complete';
  const poleKey = isFinal ? 'overlay.qualStatus.pole' : 'overlay.qualStatus.provisionalPole';
  // Without hasPole the row speaks of the fastest lap, whatever the clock says. With it, the pole
  // is provisional until the state is complete.
  const label = t(hasPole ? poleKey : 'overlay.fastestLap.title');
  return (
    <div className="air-head qual-pole" data-final={isFinal ? '' : undefined}>
      {pole && <NumberPlate carNumber={pole.num} />}
      <div>
        <FittedText text={label} room={poleName.room} className="air-say ses-label" />
        <DriverName name={pole?.name ?? t('overlay.qualStatus.noTime')} {...poleName} />
      </div>
      {pole && <b className="air-big">{pole.time}</b>}
    </div>
  );
}

/**
 * States that are not listed here get the quiet tone.
 */
const tones: Readonly<Record<string, string>> = { hotLap: 'hot', lapComplete: 'done' };

/**
 * An onboard camera names its car and tells the car's state; for others the row names the camera,
 * if it has a name, and says that there is no onboard.
 */
function CameraRow({ cam }: { cam: NonNullable<QualifyingBoardModel['cam']> }) {
  const t = useTranslate();
  const name = cam.onboard
    ? t('overlay.qualStatus.onboard', { num: cam.num, name: cam.name })
    : cam.camera
      ? t('overlay.qualStatus.tvCamNamed', { camera: cam.camera.toUpperCase() })
      : t('overlay.qualStatus.tvCam');
  // Empty for an onboard car without a state. The box is then left out, and the name gets the room
  // that statePx would have taken.
  const state = cam.onboard
    ? cam.state && t(`overlay.qualStatus.state.${cam.state}`)
    : t('overlay.qualStatus.noOnboard');
  return (
    <div className="air-solid qual-cam">
      <svg viewBox="0 0 28 22" aria-hidden="true">
        <path d="M0 3h18v16H0zM20 9l8-5v14l-8-5z" />
      </svg>
      <FittedText
        text={name}
        room={cameraLine.room - (state ? cameraLine.statePx : 0)}
        size={cameraLine.size}
        className="qual-cam-name"
      />
      {state && (
        <span className="qual-state" data-tone={(cam.onboard && cam.state && tones[cam.state]) || 'quiet'}>
          <FittedText text={state} room={122} size={17} className="air-say" />
        </span>
      )}
    </div>
  );
}

/** Beside the marks and the room between them. */
const LEGEND_PX = 312;

/** The longer the words, the more room they get: so all are equally large. */
function Legend() {
  const t = useTranslate();
  const entries = (['overall', 'pb', 'slower'] as const).map((mark) => {
    const text = t(`overlay.qualStatus.legend.${mark}`);
    return { mark, text, letters: lettersWide(text) };
  });
  // With 10, 6 and 14 letters the sum is 30, and the texts get 104, 62.4 and 145.6 px of the 312.
  const all = entries.reduce((sum, { letters }) => sum + letters, 0);
  return (
    <div className="air-solid qual-legend">
      {entries.map(({ mark, text, letters }) => (
        <span key={mark}>
          <i className="ses-sector" data-state={mark === 'slower' ? 'down' : mark} />
          <FittedText text={text} room={(LEGEND_PX * letters) / all} size={17} />
        </span>
      ))}
    </div>
  );
}
