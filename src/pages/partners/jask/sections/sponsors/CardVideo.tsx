/*
 * Lets the operator keep a list of partner videos for the driver card, set a timer for them and
 * play the next one by hand. What is shown comes from the scene config, and each control sends
 * back just the part it changes. A new clip arrives through the upload key after a wait, so it is
 * added to the list as it is then, not as it was at the last render. The play key stands on its
 * own and can be used outside the card.
 */
import { driverCard, MAX_CARD_CLIPS, type SponsorVideo } from '#common/domain/scene/driverCard.ts';
import { read } from '#common/domain/scene/section.ts';
import { useSceneStore } from '../../../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Line } from '../../../../core/ui/Line.tsx';
import { NumberField } from '../../../../core/ui/NumberField.tsx';
import { Toggle } from '../../../../core/ui/Toggle.tsx';
import { StudioCard } from '../../StudioCard.tsx';
import { VideoKey } from './VideoKey.tsx';
import { VideoLength } from './VideoLength.tsx';

const field = driverCard.fields.sponsorVideo.of;
/**
 * The field for the interval takes its smallest and largest value from the scene's own definition,
 * so the two can't drift apart.
 */
const { intervalSec } = field.fields;
/**
 * What an empty section reads as, with its defaults filled in. It stands in while the config has
 * no sponsor video, and being made once it is the same object at each read.
 */
const none = read(field, {});

/** Videos of partners on the driver card: which, and how often. */
export function CardVideoCard() {
  const t = useTranslate();
  const store = useSceneStore();
  const { setters } = useSceneControls();
  const video = useSceneValue((config) => config.driverCard.sponsorVideo ?? none);
  // Sends only the fields that are named. Removing a clip or turning the timer on leaves the rest,
  // such as the count of plays, untouched.
  const set = (part: Partial<SponsorVideo>) => setters.setDriverCard({ sponsorVideo: part });
  // Asked when an upload is done, because the list on screen may be older than the one stored. If
  // the list has filled up in the meantime, the slice after it cuts off the new clip and keeps the
  // earlier ones.
  const newestClips = () => store.read().driverCard.sponsorVideo?.clips ?? [];
  return (
    <StudioCard textKey="control.jask.cardVideo" guide="pylon-extras" wide>
      <Line label={t('control.jask.cardVideo.timer')}>
        <Toggle on={video.enabled} onChange={(enabled) => set({ enabled })} />
      </Line>
      {video.enabled && (
        <Line label={t('control.jask.cardVideo.interval')}>
          <NumberField
            value={video.intervalSec}
            min={intervalSec.min}
            max={intervalSec.max}
            step={30}
            unit="s"
            onCommit={(sec) => set({ intervalSec: sec })}
          />
        </Line>
      )}
      <ol className="jask-clips">
        {video.clips.map((clip, index) => (
          <li key={`${index} ${clip.url}`}>
            <span>{index + 1}</span>
            {/* Stored files have no names that anybody knows. */}
            <span className="jask-clip">
              <video src={`${resolveMediaPath(clip.url)}#t=1`} preload="metadata" muted />
            </span>
            <VideoLength {...clip} />
            <Button
              kind="quiet"
              icon="x"
              label={t('control.jask.cardVideo.removeFor', { n: index + 1 })}
              onClick={() => set({ clips: video.clips.toSpliced(index, 1) })}
            />
          </li>
        ))}
      </ol>
      <div className="jask-keys start">
        <VideoKey
          words={t('control.jask.cardVideo.add')}
          disabled={video.clips.length >= MAX_CARD_CLIPS}
          onStored={(clip) => set({ clips: [...newestClips(), clip].slice(0, MAX_CARD_CLIPS) })}
        />
        <CardVideoPlayKey />
      </div>
      <p className="jask-small">{t('control.jask.cardVideo.note', { max: MAX_CARD_CLIPS })}</p>
    </StudioCard>
  );
}

/** Plays the next video on the driver card. */
export function CardVideoPlayKey({ large = false }: { large?: boolean }) {
  const t = useTranslate();
  const { actions } = useSceneControls();
  // Selects a yes or no instead of the list, since the key needs no more. Without clips the key is
  // disabled and its title says why.
  const hasClips = useSceneValue((config) => (config.driverCard.sponsorVideo ?? none).clips.length > 0);
  return (
    <Button
      size={large ? 'l' : 'm'}
      icon="player-play"
      disabled={!hasClips}
      title={hasClips ? undefined : t('control.jask.cardVideo.none')}
      onClick={() => actions.fireDriverCardVideo()}
    >
      {t('control.jask.cardVideo.play')}
    </Button>
  );
}
