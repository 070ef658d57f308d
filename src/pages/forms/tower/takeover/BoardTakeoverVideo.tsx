/*
 * Builds the video part of a takeover preset's form. A picked file is checked by name, uploaded
 * and then probed in the browser; the measured length and picture size go into the video that is
 * handed up through `onChange`. Nothing is saved here: the parent passes the stored video back in
 * as a prop, and the local state holds just the busy flag, the messages and the last measured
 * length. Since upload and probe are asynchronous, their result is merged into the video of the
 * latest render, not into the one that was there when the work began.
 */
import { useRef, useState } from 'react';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { boardTakeover, type TakeoverVideo } from '#common/domain/scene/partners/boardTakeover.ts';
import { read } from '#common/domain/scene/section.ts';
import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { clamp } from '#common/lib/clamp.ts';
import { uploadMedia } from '../../../core/server/uploads.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { ResetKey } from '../../../core/ui/ResetKey.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { plateauOf } from '../../../overlays/timing/takeovers/takeoverSchedule.ts';
import type { TowerSize } from '../../../overlays/timing/takeovers/towerSize.ts';
import { probeVideo } from './probeVideo.ts';
import { VideoSizeAdvice } from './VideoSizeAdvice.tsx';
import '../towerFormTexts.ts';
import '../tower.css';

/**
 * The schema of one preset's video. The length limits and the words of both selects come from it,
 * so the form offers what the schema names and needs no lists of its own.
 */
const videoField = boardTakeover.fields.presets.of.fields.video.of;
const { durationMs: length, coverage: coverages, fit: fits } = videoField.fields;
/**
 * Tested against the file's name, in upper or lower case: `Clip.MP4` passes, `clip.mov` is refused
 * before anything is uploaded.
 */
const VIDEO_FILES = /\.(mp4|m4v|webm)$/i;

interface Props {
  video: TakeoverVideo | undefined;
  themeId: string;
  py: OvalPylon;
  /** How large the tower is, once it has told. */
  report: TowerSize | null;
  onChange: (video: TakeoverVideo) => void;
}

/** The video of a takeover: the file, what it covers, and which size fits. */
export function BoardTakeoverVideo({ video: stored, themeId, py, report, onChange }: Props) {
  const t = useTranslate();
  // With nothing stored yet, the form works on what `read` makes of an empty object, so that the
  // first change can already hand on a whole video.
  const video = stored ?? read(videoField, {});
  // An upload takes a while: what was set meanwhile stays.
  const newest = useRef(video);
  // Set on each render, so that `check`, which goes on after its awaits in an older closure, still
  // finds the current video here.
  newest.current = video;
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [notice, setNotice] = useState<string | null>(null);
  /** Longer than what is stored when the video is longer than a takeover may be. */
  const [measured, setMeasured] = useState<{ url: string; durationMs: number } | null>(null);
  const { url, durationMs, width, height, coverage, fit, holdAtMs } = video;
  // A measurement counts just for the address it was taken from. Once the url is another one, the
  // stored length is shown again.
  const shownMs = measured?.url === url ? measured.durationMs : durationMs;
  // Milliseconds to seconds with one decimal, as a number: 12340 becomes 12.3.
  const seconds = (ms: number) => Number((ms / 1000).toFixed(1));

  // Probes the address and writes length and size into the video. Used after an upload and by the
  // button that checks again. If the probe fails, only the error is set and the video stays as it
  // was, its old url included.
  const check = async (address: string) => {
    const probe = await probeVideo(address);
    if (!probe.ok) return setError(t(`control.bt.video.err.${probe.error}`));
    setMeasured({ url: address, durationMs: probe.durationMs });
    // The hold is taken out first and put back only if it still lies within the new length. A hold
    // at 9000 ms survives a clip of 12000 ms, but is dropped for one of 6000 ms.
    const { holdAtMs: hold, ...others } = newest.current;
    // What is stored stays within the limits of the schema, while `measured` keeps the true
    // length. That difference is what makes the note about a video that is too long appear.
    const kept = clamp(probe.durationMs, length.min, length.max);
    onChange({
      ...others,
      ...(hold !== undefined && hold <= kept && { holdAtMs: hold }),
      url: address,
      durationMs: kept,
      width: probe.width,
      height: probe.height,
    });
  };
  // Old messages go before the work starts, so that what is shown afterwards belongs to this run.
  // The `finally` frees the buttons even when the work throws.
  const whileBusy = async (work: () => Promise<void>) => {
    setError(null);
    setNotice(null);
    setBusy(true);
    await work().finally(() => setBusy(false));
  };
  const upload = async (file: File) => {
    if (!VIDEO_FILES.test(file.name)) return setError(t('control.bt.video.err.type'));
    await whileBusy(async () => {
      const answer = await uploadMedia(file, t);
      if (!answer.ok) return setError(answer.error);
      // Set before the check, so the notice of the upload stays visible beside an error that the
      // probe may find.
      setNotice(answer.notice);
      await check(answer.url);
    });
  };
  const setHold = (ms: number | undefined) => {
    // The key is left out rather than set to undefined. Without it the field shows `plateauOf` of
    // the length, and the key for resetting disappears.
    const { holdAtMs: _, ...others } = video;
    onChange(ms === undefined ? others : { ...others, holdAtMs: ms });
  };
  return (
    <>
      <Line label={t('control.bt.video.file')}>
        <FileButton
          icon="upload"
          accept="video/mp4,video/webm,.m4v"
          busy={isBusy}
          onPick={([file]) => void upload(file)}
        >
          {t(
            isBusy
              ? 'control.bt.video.uploading'
              : url
                ? 'control.bt.video.replace'
                : 'control.bt.video.choose',
          )}
        </FileButton>
        {url && (
          <Button
            kind="quiet"
            icon="refresh"
            disabled={isBusy}
            label={t('control.bt.video.recheck')}
            onClick={() => void whileBusy(() => check(url))}
          />
        )}
      </Line>
      {[error, notice].map(
        (text) =>
          text && (
            <p key={text} className="form-note warn" role="alert">
              {text}
            </p>
          ),
      )}
      <p className="form-note">
        {url
          ? t('control.bt.video.info', { name: fileName(url), secs: seconds(shownMs), w: width, h: height })
          : t('control.bt.video.none')}
      </p>
      {shownMs > length.max && (
        <p className="form-note warn">{t('control.bt.video.tooLong', { max: length.max / 1000 })}</p>
      )}
      <Line label={t('control.bt.video.coverage')} tip={t('control.bt.video.coverage.title')}>
        <Select
          value={coverage}
          options={coverages.words.map((value) => ({
            value,
            label: t(`control.bt.video.coverage.${value}`),
          }))}
          onChange={(value) => onChange({ ...video, coverage: value })}
        />
      </Line>
      <Line label={t('control.bt.video.fit')}>
        <Select
          value={fit}
          options={fits.words.map((value) => ({ value, label: t(`control.bt.video.fit.${value}`) }))}
          onChange={(value) => onChange({ ...video, fit: value })}
        />
      </Line>
      {durationMs > 0 && (
        <Line label={t('control.bt.video.holdAt')} tip={t('control.bt.video.holdAt.title')}>
          {holdAtMs !== undefined && (
            <ResetKey label={t('control.bt.video.holdAt')} onReset={() => setHold(undefined)} />
          )}
          <NumberField
            value={seconds(holdAtMs ?? plateauOf(durationMs))}
            min={0}
            max={durationMs / 1000}
            step={0.1}
            decimals={1}
            unit="s"
            onCommit={(sec) => setHold(Math.round(sec * 1000))}
          />
        </Line>
      )}
      {isPylonFamilyTheme(themeId) && (
        <VideoSizeAdvice video={video} themeId={themeId} py={py} report={report} />
      )}
      <p className="form-note">
        {t('control.bt.video.types', { min: length.min / 1000, max: length.max / 1000 })}
      </p>
    </>
  );
}

/**
 * Takes the last part of the path without query or hash and decodes it: `/media/my%20clip.mp4?v=2`
 * is shown as `my clip.mp4`.
 */
function fileName(url: string): string {
  const name = url.split(/[?#]/)[0]?.split('/').at(-1) ?? url;
  try {
    return decodeURIComponent(name);
  } catch {
    // A stray percent sign, as in `100%.mp4`, makes `decodeURIComponent` throw. The undecoded name
    // is then good enough to show.
    return name;
  }
}
