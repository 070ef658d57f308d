import type { RaceState } from '#common/domain/scene/raceStates.ts';
import { useSceneStore } from '../../../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { type StoredVideo, VideoKey } from './VideoKey.tsx';
import { VideoLength } from './VideoLength.tsx';

interface Props {
  state: RaceState;
  /** The state's name. */
  label: string;
}

/** A video of the operator's own in place of the flag that crosses the tower. */
export function StateWipeVideo({ state, label }: Props) {
  const t = useTranslate();
  const store = useSceneStore();
  const { setters } = useSceneControls();
  const video = useSceneValue((config) => config.ovalPylon.stateWipeVideos[state]);
  // The map goes out whole. An upload takes a while: what was changed meanwhile stays.
  const set = (next: StoredVideo | null) => {
    const { [state]: _, ...others } = store.read().ovalPylon.stateWipeVideos;
    setters.setOvalPylon({ stateWipeVideos: next ? { ...others, [state]: next } : others });
  };
  return (
    <span className="jask-keys start">
      {video && <VideoLength {...video} />}
      <VideoKey
        label={t('control.jask.wipes.video.uploadFor', { state: label })}
        words={t(video ? 'control.jask.wipes.video.replace' : 'control.jask.wipes.video.choose')}
        onStored={set}
      />
      {video && (
        <Button
          kind="quiet"
          icon="x"
          label={t('control.jask.wipes.video.clearFor', { state: label })}
          onClick={() => set(null)}
        />
      )}
    </span>
  );
}
