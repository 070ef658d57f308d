/*
 * Brings the focused car's own flag and the flag of the track together in `boardSource`, which
 * picks the one to show, and lets `boardFace` turn it into a field, words and a style for the
 * session. Without a source nothing is drawn. The panel has no timer: it follows the live data.
 */
import './flagBoard.css';
import './flagTexts.ts';
import equal from 'fast-deep-equal';
import type { CSSProperties } from 'react';
import { clamp } from '#common/lib/clamp.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { boardFace, boardSource } from './boardFaces.ts';

/** The marshals' light panel: the flag that counts for the car on screen, as long as it is out. */
export function FlagBoard() {
  const t = useTranslate();
  const forced = useForcedShow();
  const focusedIdx = useTopic('director', ({ focusedCarIdx }) => focusedCarIdx);
  // No focused car, or one that isn't in the standings, counts as a car without a flag.
  const carFlag = useTopic('standings', ({ cars }) => carByIdx(cars, focusedIdx)?.carFlag) ?? 'none';
  const trackFlag = useTopic('liveData', ({ flag }) => flag) ?? 'none';
  const kind = useTopic('session', ({ sessionKind }) => sessionKind) ?? 'unknown';
  const phase = useTopic('session', ({ racePhase }) => racePhase) ?? 'unknown';
  const session = { kind, phase };
  const { board, localYellows } = useSceneValue(
    (config) => ({ board: config.flagBoard, localYellows: config.localYellowFlags }),
    equal,
  );

  // Takes away only a plain yellow of the track, when the scene leaves out local yellows. Other
  // track flags and the car's own flag still reach `boardSource`.
  const isHidden = trackFlag === 'yellow' && !localYellows;
  const source = boardSource(carFlag, isHidden ? 'none' : trackFlag, forced);
  // It has to stay below all the hooks, which React needs in the same order at each render.
  if (!source) return null;
  // `glyph` is drawn only on the `sc` field, where `SC` stands in if the face brings none.
  const { field, glyph = 'SC', name, flagKey, subKey, mod } = boardFace(source, board.pacing, session);
  // Also the key of the wave: new words mount it afresh.
  const words = `${t(flagKey)} · ${t(subKey)}`;
  // Brightness is held between 0.6 and 2.2, so a setting of 3 gives 2.2.
  return (
    <div
      className={`fbd ${mod}`}
      style={{ '--light': clamp(board.brightness, 0.6, 2.2) } as CSSProperties}
      data-source={source.from}
      data-lean={board.leanPaint ? '' : undefined}
      role="img"
      aria-label={name}
    >
      <div className="fbd-screen">
        <div className="fbd-field" data-field={field}>
          {field === 'sc' && <b>{glyph}</b>}
        </div>
        {!board.leanPaint && <i key={words} className="fbd-wave" />}
        <i className="fbd-mask" />
        <i className="fbd-glass" />
      </div>
      <div className="air-say fbd-base">
        <i />
        <span style={{ '--len': words.length } as CSSProperties}>{words}</span>
        <i />
      </div>
    </div>
  );
}
