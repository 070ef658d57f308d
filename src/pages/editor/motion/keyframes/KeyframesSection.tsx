/*
 * Lists an editor for each keyframe track of the layer, and a select for the properties that have
 * no track yet. The helpers from `tracks.ts` return new lists or tracks, and `set` is where all of
 * them enter the document and start the entrance on the canvas. A property is offered just while
 * it's free, so `prop` can serve as the React key and `replaceTrack` can find a track by it.
 */
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { KeyframeTrack } from '#common/document/format/motion.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { patchElements } from '../../doc/elements.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { playOnCanvas } from '../../graphic/canvasShows.ts';
import { TrackEditor } from './TrackEditor.tsx';
import { endsAway, freeProps, newTrack, replaceTrack } from './tracks.ts';
import '../motionTexts.ts';
import '../motion.css';

/**
 * Shared, so a layer without keyframes doesn't bring a new array with each render.
 */
const noTracks: readonly KeyframeTrack[] = [];

/** Single properties of the selected layer over time. */
export function KeyframesSection({ element }: { element: GraphicElement }) {
  const { keyframes = noTracks } = element;
  const t = useTranslate();
  const builder = useBuilder();
  const free = freeProps(keyframes);
  // An empty list is handed on as undefined. Field edits carry a mark, such as `keyframes opacity
  // 1`; adding or removing a track carries none.
  const set = (tracks: readonly KeyframeTrack[], mark?: string) => {
    const isChanged = builder.change(
      patchElements({ keyframes: tracks.length > 0 ? tracks : undefined }),
      mark && `keyframes ${mark}`,
    );
    if (isChanged) playOnCanvas('entrance');
  };
  return (
    <PanelSection
      title={t('control.studio.animate.kf.title')}
      hint={t('control.studio.animate.kf.hint')}
      className="mo-stack"
    >
      {keyframes.map((track) => (
        <TrackEditor
          key={track.prop}
          track={track}
          onChange={(next, mark) => set(replaceTrack(keyframes, next), mark)}
          onRemove={() => set(keyframes.filter((one) => one !== track))}
        />
      ))}
      {free.length > 0 && (
        <Line label={t('control.studio.animate.kf.add')} size="s">
          <Select
            value=""
            options={[
              { value: '', label: t('control.studio.animate.kf.addPick') },
              ...free.map((prop) => ({ value: prop, label: t(`control.studio.animate.kf.prop.${prop}`) })),
            ]}
            onChange={(prop) => prop && set([...keyframes, newTrack(prop, element)])}
          />
        </Line>
      )}
      {endsAway(keyframes) && <p className="ui-section-hint">{t('control.studio.animate.kf.endsAway')}</p>}
    </PanelSection>
  );
}
