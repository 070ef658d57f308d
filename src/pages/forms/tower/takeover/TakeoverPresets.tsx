/*
 * Lists the takeover presets of the scene and lets them be added, edited, removed and assigned to
 * the timer or to firing by hand. The presets live in the scene's `boardTakeover` section; the
 * only state here is which one is open. Edits come up from the field components as a whole preset
 * and are put into the array by id. Because an upload may finish long after it began, saving
 * starts from the store's current array and not from the one that was rendered.
 */
import { useState } from 'react';
import { type BoardTakeoverPreset, boardTakeover } from '#common/domain/scene/partners/boardTakeover.ts';
import { read } from '#common/domain/scene/section.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Disclosure } from '../../../core/ui/Disclosure.tsx';
import { shownName } from '../../../core/ui/named.ts';
import type { OverlayFormProps } from '../../kit/rows.ts';
import { BoardTakeoverVideo } from './BoardTakeoverVideo.tsx';
import { TakeoverPresetFields } from './TakeoverPresetFields.tsx';
import { useTakeoverSizeProbe } from './useTakeoverSizeProbe.tsx';
import '../towerFormTexts.ts';

/**
 * The schema of a single preset, used to make a new one complete.
 */
const presetField = boardTakeover.fields.presets.of;

/** The pieces that can take over the tower. */
export function TakeoverPresets({ overlayKey }: OverlayFormProps) {
  const t = useTranslate();
  const store = useSceneStore();
  const { setters } = useSceneControls();
  const { presets } = useSceneValue((config) => config.boardTakeover);
  // A single id, so opening one preset closes the one that was open before.
  const [openId, setOpenId] = useState<string | null>(null);
  const add = () => {
    // Made from the clock, in base 36 to keep it short. Saving, opening and both assignments below
    // go by this id, not by the name, which starts empty and may occur twice.
    const id = `takeover-${Date.now().toString(36)}`;
    const preset = read(presetField, { id, name: '', style: 'panel' });
    // The setter tells whether the change was taken. Only then is there a new preset to open.
    if (setters.setBoardTakeover({ presets: [...presets, preset] })) setOpenId(id);
  };
  /** An upload takes a while: what was edited meanwhile stays. */
  const save = (preset: BoardTakeoverPreset) => {
    // Replaces by id within the current array. If the preset was removed in the meantime, no entry
    // matches and it doesn't come back.
    const newest = store.read().boardTakeover.presets;
    return setters.setBoardTakeover({ presets: newest.map((one) => (one.id === preset.id ? preset : one)) });
  };
  return (
    <>
      {presets.length === 0 && <p className="form-note">{t('control.bt.preset.empty')}</p>}
      {presets.map((preset) => (
        <Disclosure
          key={preset.id}
          title={shownName(t, preset.name)}
          open={openId === preset.id}
          onToggle={(open) => setOpenId(open ? preset.id : null)}
        >
          <TakeoverPresetFields preset={preset} onChange={save} />
          {preset.style === 'video' && (
            <PresetVideo
              overlayKey={overlayKey}
              preset={preset}
              onChange={(video) => {
                // The preset of this closure may be old by the time an upload has been probed.
                // Just the video is put onto the current one, so that a name typed during the
                // upload isn't undone. If the preset is gone, the video is dropped.
                const newest = store.read().boardTakeover.presets.find(({ id }) => id === preset.id);
                if (newest) save({ ...newest, video });
              }}
            />
          )}
          <PresetUse id={preset.id} />
          <div>
            <Button
              kind="warn"
              onClick={() => setters.setBoardTakeover({ presets: presets.filter((one) => one !== preset) })}
            >
              {t('control.bt.preset.remove')}
            </Button>
          </div>
        </Disclosure>
      ))}
      <div>
        <Button icon="plus" onClick={add}>
          {t('control.bt.preset.add')}
        </Button>
      </div>
    </>
  );
}

interface PresetVideoProps extends OverlayFormProps {
  preset: BoardTakeoverPreset;
  onChange: (video: NonNullable<BoardTakeoverPreset['video']>) => void;
}

/**
 * Joins the video fields with the measuring of the tower. `frame` has to be rendered along with
 * them: it is what sends the size that arrives as `report`.
 */
function PresetVideo({ overlayKey, preset, onChange }: PresetVideoProps) {
  const themeId = useOverlayThemeId(overlayKey);
  const pylon = useSceneValue((config) => config.ovalPylon);
  // Only a video over the whole tower needs the measured size; for the rows it is calculated, so
  // no frame is loaded.
  const { report, frame } = useTakeoverSizeProbe(preset.video?.coverage === 'tower');
  return (
    <>
      <BoardTakeoverVideo
        video={preset.video}
        themeId={themeId}
        py={pylon}
        report={report}
        onChange={onChange}
      />
      {frame}
    </>
  );
}

/** Whether the timer plays it, and whether it is offered for firing by hand. */
function PresetUse({ id }: { id: string }) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const { presets, presetId, rotation, manual } = useSceneValue((config) => config.boardTakeover);
  // The timer's presets can be given in two ways: as a `rotation`, or as a single `presetId` while
  // the rotation is empty. With an empty rotation and `presetId` a, ticking b stores the rotation
  // [a, b] and sets `presetId` to null, so that the list alone counts from then on.
  const timed = rotation.length > 0 || presetId === null ? rotation : [presetId];
  // An empty `manual` stands for all presets, so it is spelled out before a box can be unticked.
  const offered = manual.length > 0 ? manual : presets.map((preset) => preset.id);
  // Ticking adds the id at the end, so the order of a list is the order in which its boxes were
  // ticked.
  const switched = (ids: readonly string[], on: boolean) =>
    on ? [...ids, id] : ids.filter((other) => other !== id);
  return (
    <div className="ui-checks">
      <Check
        checked={timed.includes(id)}
        onChange={(on) => setters.setBoardTakeover({ rotation: switched(timed, on), presetId: null })}
      >
        {t('control.bt.preset.timed')}
      </Check>
      <Check
        checked={offered.includes(id)}
        // None chosen means all.
        disabled={offered.length === 1 && offered[0] === id}
        onChange={(on) => {
          // Back to the short form once all are ticked. With a, b and c and nothing stored,
          // unticking b stores [a, c]; ticking it again gives three of three and stores an empty
          // list, which will include presets added later.
          const next = switched(offered, on);
          setters.setBoardTakeover({ manual: next.length === presets.length ? [] : next });
        }}
      >
        {t('control.bt.preset.manual')}
      </Check>
    </div>
  );
}
