// What can be set about cameras: each control is about the selected one.
import equal from 'fast-deep-equal';
import { useState } from 'react';
import { elementDefaults } from '#common/document/format/defaults.ts';
import {
  assetPrefix,
  brandImageSources,
  cameraAspects,
  cameraFallbacks,
} from '#common/document/format/elements.ts';
import type { CrewMember } from '#common/domain/scene/cameras/crew.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { hasCrewCam } from '../../../core/cameras/crewCams.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { Segments } from '../../../core/ui/Segments.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { useGraphic } from '../../graphic/builder.ts';
import { CarSubjectSelect } from '../../values/CarSubjectSelect.tsx';
import { useMedia } from './useMedia.ts';
import '../appearanceTexts.ts';

/** How lists call somebody of the crew. */
const crewName = ({ name, role, handle }: CrewMember): string => name || role || (handle ?? '');

/** Those who can be chosen: a camera frame names them by their id. */
const useCrew = (): readonly (CrewMember & { readonly id: string })[] => useSceneValue(crewOf, equal);

/**
 * Leaves out members without an id and those without a camera. The id is copied once more after
 * the test so that its type is a plain string. Each call builds new objects, which is why useCrew
 * compares with equal: by identity, the list would look changed even when nobody in it is.
 */
const crewOf = ({ broadcastTeam }: SceneConfig) =>
  broadcastTeam.members.flatMap((member) =>
    member.id && hasCrewCam(member) ? [{ ...member, id: member.id }] : [],
  );

/** Whose camera it shows. */
export function CameraSource() {
  const t = useTranslate();
  const media = useMedia('cameraFrame');
  const crew = useCrew();
  /** The camera for which it was chosen while there is nobody to choose. */
  const [wantsCrew, setWantsCrew] = useState<string | null>(null);
  // The hooks above have to run on every render, whatever is selected, so this exit comes after
  // them.
  if (!media) return null;
  const { id, source } = media.element;
  // Crew mode holds when it is saved, or when it was asked for on this very camera. As the wish is
  // kept with the element's id, another camera that is selected next still shows its own source.
  const isCrew = source.kind === 'crew' || wantsCrew === id;
  const [first] = crew;
  // The wish is noted before the early return, and that order matters. With a car source and an
  // empty crew, 'crew' writes nothing to the document and just shows the hint; going back to 'car'
  // then equals the saved kind and returns early, but the wish is already cleared by then. A real
  // switch starts afresh, with the focused car or the first of the crew, as the source is replaced
  // as a whole.
  const choose = (mode: 'car' | 'crew') => {
    setWantsCrew(mode === 'crew' ? id : null);
    if (mode === source.kind) return;
    if (mode === 'car') media.change({ source: { kind: 'car', car: { type: 'focused' } } });
    else if (first) media.change({ source: { kind: 'crew', memberId: first.id } });
  };
  // The saved member may have left the crew or have no camera any more. The list then gets an
  // extra first entry with that id, so the Select still has an option for its value and the saved
  // choice stays until somebody picks another.
  const isGone = source.kind === 'crew' && !crew.some(({ id }) => id === source.memberId);
  return (
    <>
      <Line label={t('control.studio.media.camera')} size="s">
        <Segments
          value={isCrew ? 'crew' : 'car'}
          choices={(['car', 'crew'] as const).map((value) => ({
            value,
            label: t(`control.studio.media.camera.${value}`),
          }))}
          onChange={choose}
        />
      </Line>
      {!isCrew && source.kind === 'car' && (
        <CarSubjectSelect
          label={t('control.studio.media.camera.driver')}
          value={source.car}
          onChange={(car) => media.change({ source: { kind: 'car', car } })}
        />
      )}
      {isCrew && source.kind !== 'crew' && (
        <p className="ui-section-hint">{t('control.studio.media.camera.noCrew')}</p>
      )}
      {source.kind === 'crew' && (
        <Line label={t('control.studio.media.camera.member')} size="s">
          <Select
            value={source.memberId}
            options={[
              ...(isGone
                ? [{ value: source.memberId, label: t('control.studio.media.camera.memberGone') }]
                : []),
              ...crew.map((member) => ({ value: member.id, label: crewName(member) })),
            ]}
            onChange={(memberId) => media.change({ source: { kind: 'crew', memberId } })}
          />
        </Line>
      )}
      <p className="ui-section-hint">{t('control.studio.media.camera.armHint')}</p>
    </>
  );
}

export function CameraAspect() {
  const t = useTranslate();
  const media = useMedia('cameraFrame');
  if (!media) return null;
  // A camera without an aspect shows the default, and nothing is written until one is chosen. The
  // spaces around the colon are for the label alone: a value of 16:9 would read 16 : 9 and still
  // be saved as 16:9.
  return (
    <Line label={t('control.studio.media.aspect')} size="s">
      <Select
        value={media.element.aspect ?? elementDefaults.cameraFrame.aspect}
        options={cameraAspects.map((value) => ({ value, label: value.replace(':', ' : ') }))}
        onChange={(aspect) => media.change({ aspect })}
      />
    </Line>
  );
}

/**
 * The first of the brand's pictures stands in where a camera names no picture of its own, so the
 * order of that list matters here.
 */
const [usualImage] = brandImageSources;

/** What shows while the camera has no picture. */
export function CameraFallback() {
  const t = useTranslate();
  const media = useMedia('cameraFrame');
  // Pictures of the graphic follow those of the brand in the list below. Their labels count from 1
  // by position, so the asset at index 0 is number 1, while the saved value is the prefix with the
  // asset's id and doesn't depend on the position.
  const assets = useGraphic((draft) => draft.assets) ?? [];
  if (!media) return null;
  // Both values fall back for display without being written. Choosing 'image' also writes the
  // picture shown here, so the document names it outright; choosing another fallback sets the
  // picture to undefined, and a picture picked earlier is not remembered.
  const { fallback = elementDefaults.cameraFrame.fallback, fallbackSource = usualImage } = media.element;
  return (
    <>
      <Line label={t('control.studio.media.cameraFallback')} size="s">
        <Select
          value={fallback}
          options={cameraFallbacks.map((value) => ({
            value,
            label: t(`control.studio.media.cameraFallback.${value}`),
          }))}
          onChange={(next) =>
            media.change({
              fallback: next,
              fallbackSource: next === 'image' ? fallbackSource : undefined,
            })
          }
        />
      </Line>
      {fallback === 'image' && (
        <Line label={t('control.studio.media.camera.fallbackImage')} size="s">
          <Select
            value={fallbackSource}
            options={[
              ...brandImageSources.map((value) => ({
                ...{
                  value: value as string,
                  label: t(`control.studio.media.picture.${value.replace(':', '.')}`),
                },
              })),
              ...assets.map(({ id }, index) => ({
                value: assetPrefix + id,
                label: t('control.builder.assets.graphicN', { n: index + 1 }),
              })),
            ]}
            onChange={(next) => media.change({ fallbackSource: next })}
          />
        </Line>
      )}
    </>
  );
}
