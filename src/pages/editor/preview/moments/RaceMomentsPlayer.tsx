/*
 * Shows the controls of the scripted race and moves its clock while it plays. The time lives in
 * the shared preview settings: a timer here passes the elapsed time to `runRace`, the settings
 * change, and the new `ms` comes back as a prop. Buttons, marks and slider change the same clock
 * through the functions of `raceClock.ts`.
 */
import { useEffect } from 'react';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { FilledIcon } from '../../../core/ui/Icon.tsx';
import { Slider } from '../../../core/ui/Slider.tsx';
import { momentAt, RACE_MOMENTS_MS, raceMoments } from '../race/raceMoments.ts';
import { Strip } from '../Strip.tsx';
import { usePreviewSettings } from '../settings.ts';
import { leaveRace, playRaceFrom, runRace, scrubRace, toggleRace } from './raceClock.ts';
import { useFramePacing } from './useFramePacing.ts';
import '../previewTexts.ts';

/** Runs the scripted race, and stands over the foot of the page for as long as there is one. */
export function RaceMomentsPlayer() {
  const clock = usePreviewSettings(({ raceClock }) => raceClock);
  // Without a clock the player isn't mounted, so no timer runs either.
  return clock && <Player ms={clock.ms} isPlaying={clock.playing} />;
}

/**
 * How often the clock is moved, not by how much: a tick that comes after 250 ms passes 250 ms.
 */
const TICK_MS = 100;

function Player({ ms, isPlaying }: { ms: number; isPlaying: boolean }) {
  const t = useTranslate();
  const locale = useFormatLocale();
  // Measured only while the race plays; pausing takes the warning away.
  const isSlow = useFramePacing(isPlaying);
  // Depends on `isPlaying` alone, so the timer outlives the renders that each tick causes. `last`
  // is taken anew when playing starts, so the time spent paused is not counted. At the end
  // `runRace` sets `playing` to false, which clears the timer.
  useEffect(() => {
    if (!isPlaying) return;
    let last = performance.now();
    const timer = setInterval(() => {
      const now = performance.now();
      runRace(now - last);
      last = now;
    }, TICK_MS);
    return () => clearInterval(timer);
  }, [isPlaying]);

  const { moment } = momentAt(ms);
  const name = t(moment.labelKey);
  // Whole seconds: the slider moves in steps of 100 ms, and 4300 ms is told as 4 seconds.
  const seconds = new Intl.NumberFormat(locale, { style: 'unit', unit: 'second', maximumFractionDigits: 0 });
  return (
    <Strip label={t('control.te.moments.title')} wide>
      <Button
        kind="quiet"
        icon={isPlaying ? 'player-pause' : 'player-play'}
        label={t(isPlaying ? 'control.te.moments.pause' : 'control.te.moments.play')}
        onClick={toggleRace}
      />
      <Button
        kind="quiet"
        icon="player-skip-back"
        label={t('control.te.moments.restart')}
        onClick={() => playRaceFrom(0)}
      />
      <div className="pv-race">
        {raceMoments.map(({ id, labelKey, atMs }) => (
          <button
            key={id}
            type="button"
            tabIndex={-1}
            title={t(labelKey)}
            className={id === moment.id ? 'on' : ''}
            style={{ left: `${(atMs / RACE_MOMENTS_MS) * 100}%` }}
            onClick={() => scrubRace(atMs)}
          />
        ))}
        <Slider
          label={t('control.te.moments.scrub')}
          value={Math.min(ms, RACE_MOMENTS_MS)}
          min={0}
          max={RACE_MOMENTS_MS}
          step={100}
          format={(at) => `${t(momentAt(at).moment.labelKey)}, ${seconds.format(at / 1000)}`}
          onChange={scrubRace}
        />
      </div>
      <b role="status">{name}</b>
      {isSlow && (
        <span className="pv-race-slow">
          <FilledIcon name="alert-triangle" />
          {t('control.te.moments.frameWarningEditor')}
        </span>
      )}
      <Button kind="quiet" onClick={leaveRace}>
        {t('control.te.moments.exit')}
      </Button>
    </Strip>
  );
}
