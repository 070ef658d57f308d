/*
 * Plays the chosen moment on the large page and shows its timing in a bar above. The bar and the
 * stage share stingStage, which holds the chosen moment of each overlay and a count of plays; the
 * stage passes these on through context. The bar works out from the scene what plays, for how long
 * and when it covers the picture. A changed sting or play count starts a new round, which restarts
 * the track and the running state.
 */
import equal from 'fast-deep-equal';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { StingKind } from '#common/domain/stings.ts';
import { styleName } from '../../../control/stings/styleName.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Segments } from '../../../core/ui/Segments.tsx';
import { stingMoments } from '../../../logic/stings/designStings.ts';
import {
  momentLook,
  type StingOverlay,
  type StingPlay,
  stingOfMoment,
} from '../../../logic/stings/stingPlay.ts';
import { StingPreviewContext } from '../../../overlays/program/stings/StingPreviewContext.ts';
import { CoverTrack } from '../../preview/CoverTrack.tsx';
import { isMomentOn } from '../../publish/stingUse/stingUse.ts';
import { openStudioPanel, useOpenStudioPanel } from '../../state/panels.ts';
import { useStore } from '../../state/store.ts';
import { useSeconds } from '../../style/motion/useSeconds.ts';
import { cutTiming, momentTiming } from './momentTiming.ts';
import { asStingOverlay, playAgain, showMoment, stingStage } from './stingStage.ts';
import { useStingDesigns } from './useStingLook.ts';
import './stingsTexts.ts';
import './stings.css';

/** Around the large page: one that shows stings plays the chosen moment, each time that it is asked to. */
export function StingStage({ page, children }: { page: string | null; children: ReactNode }) {
  // Empty for a page that shows no stings. The store is still read then, as hooks must run on
  // every render, with 'stings' as a stand-by key; the context value below stays empty, so that
  // moment is not used.
  const overlay = asStingOverlay(page);
  const stage = useStore(stingStage, ({ moments, plays }) => ({
    moment: moments[overlay ?? 'stings'],
    playKey: plays,
  }));
  return <StingPreviewContext value={overlay && stage}>{children}</StingPreviewContext>;
}

/** So long after the last change of a band it plays again. */
const REPLAY_MS = 400;

/** Above the page of stings: which moment plays, and when it covers the picture. */
export function StingStageBar({ overlay }: { overlay: StingOverlay }) {
  const t = useTranslate();
  const seconds = useSeconds(1);
  const { moment, plays } = useStore(stingStage, (stage) => ({
    moment: stage.moments[overlay],
    plays: stage.plays,
  }));
  const { covers } = useStingDesigns();
  const played = useSceneValue((config) => stingOfMoment(config, moment), equal);
  const timing = useSceneValue((config) => momentTiming(config, moment, covers), equal);
  const cutMs = useSceneValue((config) => cutOf(config, moment, covers));
  const isOn = useSceneValue((config) => isMomentOn(config, moment));
  // Names one run: it changes when the play count rises or when the content of the sting does. As
  // a string it compares by value, so an equal sting in a new object does not restart anything.
  const round = `${plays} ${JSON.stringify(played)}`;
  const isRunning = useRunning(round, timing.durationMs);
  useReplayOfBand(moment, played.kind === 'band');
  const panel = useOpenStudioPanel();

  const s = seconds(timing.durationMs);
  const { cover } = timing;
  // One or two sentences: the cover, or that there is none, and then the cut if cutOf gives one.
  // The cut is tested against null, so a cut at 0 ms is still told.
  const legend = [
    cover
      ? t('control.studio.stings.stageCovers', { start: seconds(cover.startMs), end: seconds(cover.endMs) })
      : t('control.studio.stings.stageNoCover'),
    ...(cutMs === null ? [] : [t('control.studio.stings.stageCut', { cut: seconds(cutMs) })]),
  ].join(' ');
  const label = t(`control.studio.stings.moment.${moment}`);
  return (
    <fieldset className="ls-bar" aria-label={t('control.studio.stings.stageAria')} data-moment={moment}>
      <Segments
        size="s"
        label={t('control.studio.stings.moments')}
        value={moment}
        choices={stingMoments[overlay].map((value) => ({
          value,
          label: t(`control.studio.stings.moment.${value}`),
        }))}
        onChange={(next) => showMoment(overlay, next)}
      />
      <Button size="s" icon={isRunning ? 'refresh' : 'player-play'} onClick={playAgain}>
        {t(isRunning ? 'control.studio.stings.stagePlayAgain' : 'control.studio.stings.stagePlay')}
      </Button>
      <CoverTrack
        {...timing}
        cutMs={cutMs}
        label={t('control.studio.stings.stageTrackAria', { s, legend })}
        playKey={`${round} ${timing.durationMs}`}
      />
      <span className="ls-legend">{legend}</span>
      <span className="ls-says" role="status">
        {isOn
          ? t('control.studio.stings.stagePlays', {
              moment: label,
              name: nameOf(played, t),
              s: t('control.studio.stings.seconds', { n: s }),
            })
          : t('control.studio.stings.stageOff', { moment: label })}
      </span>
      <Button
        size="s"
        kind="quiet"
        icon="adjustments-horizontal"
        on={panel === 'allSettings'}
        onClick={() => openStudioPanel('allSettings', undefined, { focus: true })}
      >
        {t('control.studio.stings.stageEdit')}
      </Button>
    </fieldset>
  );
}

/** Only where this sting is what covers the cut on air. */
function cutOf(
  config: SceneConfig,
  moment: StingKind,
  covers: Parameters<typeof cutTiming>[2],
): number | null {
  // Null in three cases: there is no timing, the sting is not armed, or another sting is set in
  // its place. Otherwise it is the time of the cut in milliseconds.
  const timing = cutTiming(config, moment, covers);
  return timing?.isArmed && timing.other === null ? timing.cutMs : null;
}

/**
 * A takeover without a name goes by its style, and the band always has the same general name.
 */
function nameOf(play: StingPlay, t: ReturnType<typeof useTranslate>): string {
  if (play.kind === 'takeover') return play.preset.name.trim() || styleName(play.preset.style, t);
  if (play.kind === 'design') return play.design.name ?? t('control.stings.unnamed');
  return t('control.studio.stings.band');
}

/**
 * True from the start of a round until its duration has passed; for 3200 ms the button offers to
 * play again during that time. A new round or duration clears the old timer first, since that
 * timer would otherwise end the new run too early.
 */
function useRunning(round: string, durationMs: number): boolean {
  const [isRunning, setRunning] = useState(false);
  useEffect(() => {
    setRunning(true);
    // The third argument is what the timer passes to setRunning, so it sets false. The delay is at
    // least 1 ms.
    const timer = setTimeout(setRunning, Math.max(1, durationMs), false);
    return () => clearTimeout(timer);
  }, [round, durationMs]);
  return isRunning;
}

/** Other stings play by themselves when they change. */
function useReplayOfBand(moment: StingKind, isBand: boolean): void {
  // Turned into a string so that the effect below runs on changed content and not on a new object.
  // The logo is added because it is kept for the whole band, outside the moment.
  const look = useSceneValue((config) =>
    JSON.stringify([momentLook(config, moment), config.stings.band?.logo]),
  );
  const shown = useRef({ moment, look });
  useEffect(() => {
    // The ref is updated before any return, so a look that changed while another sting was chosen
    // does not count later. On the first run both are the same and nothing plays; a switch to
    // another moment does not play from here either.
    const before = shown.current;
    shown.current = { moment, look };
    if (!isBand || before.moment !== moment || before.look === look) return;
    // Each further change clears the waiting timer, so a series of edits plays once: with changes
    // at 0 and 300 ms it plays at 700 ms.
    const timer = setTimeout(playAgain, REPLAY_MS);
    return () => clearTimeout(timer);
  }, [moment, look, isBand]);
}
