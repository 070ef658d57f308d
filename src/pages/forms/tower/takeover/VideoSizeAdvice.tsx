/*
 * Tells which size a takeover video should have and what happens to the present one at that size.
 * The sizes come from `videoSizes`, the comparison from `videoFitReport`, and the live number of
 * cars adds what the field fills at the moment. It also writes out a command that converts a video
 * to the wanted size. As long as a video for the whole tower has no measured target, the size of
 * the rows stands in for it.
 */
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import type { TakeoverVideo } from '#common/domain/scene/partners/boardTakeover.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { CopyButton } from '../../../core/ui/CopyButton.tsx';
import {
  type BoxSize,
  type TowerSize,
  videoFitReport,
} from '../../../overlays/timing/takeovers/towerSize.ts';
import { videoSizes } from './videoSizes.ts';
import '../towerFormTexts.ts';

/**
 * Whole text keys for each axis, so that the cropped one can be looked up directly.
 */
const cropKeys = {
  x: 'control.bt.video.size.check.cropX',
  y: 'control.bt.video.size.check.cropY',
} as const;

interface Props {
  video: TakeoverVideo;
  themeId: string;
  py: OvalPylon;
  report: TowerSize | null;
}

/** At which size the video should be made, and what becomes of the one that is there. */
export function VideoSizeAdvice({ video, themeId, py, report }: Props) {
  const t = useTranslate();
  // Null until the standings have come; the note about the present field is left out until then,
  // and also with no cars.
  const cars = useTopic('standings', (standings) => standings.cars.length) ?? null;
  const { coverage, fit, width, height } = video;
  const { rows, now, safe, target } = videoSizes(themeId, py, coverage, cars, report);
  const px = ({ w, h }: BoxSize) => t('control.bt.video.size.px', { w, h });
  const count = py.panes.top + py.panes.page;
  // Stays null while there is no target, and the notes on cropping and sharpness then stay away
  // instead of judging against a guess.
  const check = target && videoFitReport({ w: width, h: height }, target);
  // Always gives a command, if need be for the size of the rows alone.
  const command = convertCommand(target ?? rows);
  return (
    <>
      {target ? (
        <p className="form-note">
          <b>{t('control.bt.video.size.make', { size: px(target) })}</b>{' '}
          {t(
            coverage === 'tower' ? 'control.bt.video.size.makeTowerNote' : 'control.bt.video.size.makeNote',
            {
              rows: count,
            },
          )}
        </p>
      ) : (
        <p className="form-note">{t('control.bt.video.size.towerUnknown', { size: px(rows) })}</p>
      )}
      {!report && cars !== null && cars > 0 && (
        <p className="form-note">{t('control.bt.video.size.now', { cars, size: px(now) })}</p>
      )}
      {coverage === 'rows' && fit === 'cover' && (
        <p className="form-note">{t('control.bt.video.size.safe', { size: px(safe) })}</p>
      )}
      {check && fit === 'cover' && check.cropAxis && (
        <p className="form-note warn">
          {t(cropKeys[check.cropAxis], {
            size: px({ w: width, h: height }),
            pct: Math.round(check.cropPct * 100),
          })}
        </p>
      )}
      {check?.upscaled && <p className="form-note warn">{t('control.bt.video.size.check.soft')}</p>}
      {check && !check.cropAxis && !check.upscaled && (
        <p className="form-note">{t('control.bt.video.size.check.ok')}</p>
      )}
      <p className="form-note">{t('control.bt.video.types.convert')}</p>
      <p className="twf-command">
        <code>{command}</code>
        <CopyButton text={command} />
      </p>
    </>
  );
}

/** For a tool that most editors of videos have. */
function convertCommand({ w, h }: BoxSize): string {
  // The usual codec takes even sizes only.
  const [width, height] = [w, h].map((side) => Math.ceil(side / 2) * 2);
  // Enlarges or shrinks until the target is covered, then cuts off what sticks out. For a target
  // of 400 by 900, a video of 1920 by 1080 becomes 1600 by 900 and loses 1200 in width. Nothing is
  // stretched.
  const filter = `scale=${width}:${height}:force_original_aspect_ratio=increase,crop=${width}:${height}`;
  // `-an` leaves the sound out. `yuv420p` halves the colour planes in both directions, hence the
  // even sides: 401 was rounded up to 402.
  return `ffmpeg -i input.mov -an -vf "${filter}" -c:v libx264 -pix_fmt yuv420p takeover.mp4`;
}
