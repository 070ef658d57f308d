/*
 * Edits what an image element shows: a fixed source, an uploaded file or a picture bound to data,
 * and how it fills its frame. One select covers all of these, and its choice leads to a patch of
 * the source, a patch of the binding or the file chooser. Source and binding exclude each other,
 * so whichever is written clears the other and any clip with it. A bound picture gets further
 * fields for its car and its value, an element with a clip those for the playback.
 */
import type { ImageElement } from '#common/document/format/elements.ts';
import { parseCustomFieldKey } from '#common/domain/data/customFields.ts';
import type { CarSelector } from '#common/domain/data/selectors.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { patchElements } from '../doc/elements.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { useListOfRow, useSelectedElement } from '../graphic/useSelected.ts';
import { BindingPicker } from '../values/BindingPicker.tsx';
import { CarSubjectSelect } from '../values/CarSubjectSelect.tsx';
import { FitBoxKey } from './FitBoxKey.tsx';
import { assetOptions, logoOptions } from './pictureSources.ts';
import { usePictureFile } from './usePictureFile.tsx';
import './inspectorTexts.ts';

/** Which picture it is: a logo, an own one, or one that belongs to a car. */
export function ImageSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const element = useSelectedElement('image');
  const draft = useGraphic((doc) => doc);
  const { chooser, ask } = usePictureFile();
  if (!element) return null;
  const { source, binding, fit = 'contain' } = element;
  // All three go into one patch, so the element is never left with both a source and a binding.
  // The clip is dropped because it plays over the picture that is being replaced.
  const showSource = (next: string) =>
    builder.change(patchElements({ source: next, binding: undefined, animation: undefined }));
  const upload = () =>
    ask({
      place: 'image',
      // The uploaded source is known only when this is called. patchElements returns a change,
      // which is run at once on the document and selection handed in here.
      show: (doc, selection, uploaded) =>
        patchElements({ source: uploaded, binding: undefined, animation: undefined })(doc, selection),
    });
  // "upload" and "bound" are commands and not sources. Choosing "upload" opens the request for a
  // file and leaves the element as it is until show is run; any other value is stored as the
  // source.
  const choose = (value: string) => {
    if (value === 'upload') upload();
    else if (value === 'bound') builder.change(bound(element));
    else showSource(value);
  };
  // In the select below, a binding takes precedence over a source, and an element with neither
  // shows as the league logo.
  return (
    <PanelSection title={t('control.builder.inspector.content')}>
      {chooser}
      {element.animation && <ClipLine animation={element.animation} />}
      <Line label={t('control.builder.inspector.imageSource')} size="s">
        <Select
          value={binding ? 'bound' : (source ?? 'brand:leagueLogo')}
          options={[
            ...logoOptions(t),
            { value: 'bound', label: t('control.builder.inspector.imageBound') },
            ...assetOptions(draft, t),
            { value: 'upload', label: t('control.builder.inspector.upload') },
          ]}
          onChange={choose}
        />
      </Line>
      {binding && <BoundPicture element={element} />}
      <Line label={t('control.builder.inspector.fit')} size="s">
        <Segments
          tries
          value={fit === 'cover' ? 'cover' : 'contain'}
          choices={[
            { value: 'contain', label: t('control.builder.inspector.fitContain') },
            { value: 'cover', label: t('control.builder.inspector.fitCover') },
          ]}
          onChange={(next) => builder.change(patchElements({ fit: next }))}
        />
      </Line>
      <FitBoxKey element={element} />
      <p className="ui-section-hint">{t('control.builder.inspector.uploadNote')}</p>
    </PanelSection>
  );
}

/** Shows a picture of a car, at first the logo of its team. */
function bound({ binding }: ImageElement, selector?: CarSelector) {
  // What is already bound to a car is kept as far as possible. A session binding becomes the
  // teamLogo of the focused car; a car binding given a new selector keeps its field and changes
  // just the car; without a new selector it keeps both.
  const isOfCar = binding?.scope === 'car';
  return patchElements({
    binding: {
      scope: 'car',
      selector: selector ?? (isOfCar ? binding.selector : undefined) ?? { type: 'focused' },
      field: isOfCar ? binding.field : 'teamLogo',
    },
    source: undefined,
    animation: undefined,
  });
}

/**
 * Has a select for the car and a picker for the value. The select is left out for bindings of
 * another scope and for custom fields. It changes the car through bound, which keeps the field,
 * whereas the picker replaces the whole binding.
 */
function BoundPicture({ element }: { element: ImageElement }) {
  const t = useTranslate();
  const builder = useBuilder();
  const list = useListOfRow();
  const { binding } = element;
  // The caller already checks this; here it narrows the type for the lines below.
  if (!binding) return null;
  return (
    <>
      {binding.scope === 'car' && !parseCustomFieldKey(binding.field) && (
        <CarSubjectSelect
          value={binding.selector}
          inRow={list !== undefined}
          onChange={(selector) => builder.change(bound(element, selector))}
        />
      )}
      <Line label={t('control.myData.imageField')} size="s">
        <BindingPicker
          label={t('control.myData.imageField')}
          binding={binding}
          kind="image"
          list={list}
          onPick={(picked) =>
            builder.change(
              patchElements({ binding: picked.binding, source: undefined, animation: undefined }),
            )
          }
        />
      </Line>
    </>
  );
}

/** A clip plays over its picture. */
function ClipLine({ animation }: { animation: NonNullable<ImageElement['animation']> }) {
  // A change of playback spreads the present clip, so its other properties survive. Keeping the
  // picture still removes the clip alone and leaves source and binding untouched.
  const t = useTranslate();
  const builder = useBuilder();
  return (
    <>
      <Line label={t('control.builder.animGraphics.playbackLabel')} size="s">
        <Select
          value={animation.playback}
          options={[
            { value: 'once', label: t('control.builder.animGraphics.playOnce') },
            { value: 'loop', label: t('control.builder.animGraphics.playLoop') },
          ]}
          onChange={(playback) => builder.change(patchElements({ animation: { ...animation, playback } }))}
        />
      </Line>
      <p className="ui-section-hint">{t('control.builder.inspector.animHelp')}</p>
      <Button size="s" onClick={() => builder.change(patchElements({ animation: undefined }))}>
        {t('control.builder.inspector.keepStill')}
      </Button>
    </>
  );
}
