/*
 * Shows how a sting lies over the cut into a replay or back, and whether it is in use there. The
 * timing comes from cutTiming and may be missing, in which case only a notice is left. For the
 * replay moment there is also a slider for the rewind, which is kept with the media settings and
 * not with the sting.
 */
import equal from 'fast-deep-equal';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { presetOfSting, type StingKind } from '#common/domain/stings.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Slider } from '../../../core/ui/Slider.tsx';
import { CoverTrack } from '../../preview/CoverTrack.tsx';
import { useSeconds } from '../../style/motion/useSeconds.ts';
import { type CoversPicture, cutTiming } from './momentTiming.ts';

const MAX_REWIND_SEC = 30;

interface Props {
  moment: StingKind;
  covers: CoversPicture;
}

/** Whether the sting hides the cut into the replay, or back. */
export function StingTimeline({ moment, covers }: Props) {
  const t = useTranslate();
  const seconds = useSeconds(1);
  const { setters } = useSceneControls();
  // Compared by content, because the timing is an object worked out from the scene. Covers comes
  // from the parent, which has the operator's graphics.
  const timing = useSceneValue((config) => cutTiming(config, moment, covers), equal);
  const rewindSec = useSceneValue(({ media }) => media.replaySting.rewindSec);
  // Looked up only when another sting is set. Null means that there is none, while undefined means
  // that its id was not found or has no name; the hint then uses the general text for unnamed
  // stings.
  const other = useSceneValue((config) => (timing?.other ? nameOf(config, timing.other) : null));
  // The rewind is stored in whole seconds, since the slider's value is rounded before it is
  // written.
  const rewind = t('control.studio.stings.rewind');
  return (
    <section className="ls-part">
      <div className="ls-watch">
        <b>{t('control.studio.stings.timeline')}</b>
        {timing?.isArmed && (
          <span data-state={timing.state} className="ls-state">
            <Badge>{t(`control.studio.stings.cut.${timing.state}`)}</Badge>
          </span>
        )}
      </div>
      {timing ? (
        <>
          <CoverTrack
            {...timing}
            label={t('control.studio.stings.timelineAria', { s: seconds(timing.durationMs) })}
          />
          <p className="ui-section-hint">
            {timing.cover
              ? t('control.studio.stings.coverRange', {
                  start: seconds(timing.cover.startMs),
                  end: seconds(timing.cover.endMs),
                  cut: seconds(timing.cutMs),
                })
              : t('control.studio.stings.cutAt', { cut: seconds(timing.cutMs) })}
          </p>
          {!timing.isArmed && (
            <p className="ui-section-hint">{t(`control.studio.stings.wipeOff.${timing.state}`)}</p>
          )}
          {timing.other && (
            <p className="ui-section-hint">
              {t('control.studio.stings.wipeOther', { name: other?.trim() || t('control.stings.unnamed') })}
            </p>
          )}
        </>
      ) : (
        <p className="ui-section-hint">{t('control.studio.stings.noWipeSting')}</p>
      )}
      {moment === 'replay' && (
        <Line size="s" label={rewind}>
          <Slider
            min={0}
            max={MAX_REWIND_SEC}
            value={rewindSec}
            format={(n) => t('control.studio.stings.seconds', { n })}
            onChange={(next) => setters.setMedia({ replaySting: { rewindSec: Math.round(next) } })}
          />
        </Line>
      )}
    </section>
  );
}

/**
 * The id may belong to a takeover preset, a design or a media item, and the three are tried in
 * that order. Designs are stored under their bare id, so the prefix is added to compare:
 * 'design:42' finds the design with id '42'. A media item is matched by the id as it is.
 */
function nameOf({ media, stings }: SceneConfig, id: string): string | undefined {
  const preset = stings.takeoverPresets.find((one) => one.id === presetOfSting(id));
  const design = stings.designs?.find((one) => `design:${one.id}` === id);
  return (preset ?? design ?? media.items.find((item) => item.id === id))?.name;
}
