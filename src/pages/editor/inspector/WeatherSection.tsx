/*
 * Edits an icon element, which holds either the name of a fixed drawing or an object that follows
 * the weather. For the object it offers a motion and, for each sky, a picture: the built-in glyph,
 * a logo, one of the graphic's assets or a file to upload. Motion and pictures pass through
 * changeWeather, which rebuilds the whole object, while an upload waits for the file and then
 * makes the same kind of edit.
 */
import { iconMotions, iconNames, skyIcons, type WeatherIcon } from '#common/document/format/elements.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { Select } from '../../core/ui/Select.tsx';
import type { Edit } from '../doc/edit.ts';
import { activeElement, patchElements } from '../doc/elements.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { useSelectedElement } from '../graphic/useSelected.ts';
import { assetOptions, logoOptions } from './pictureSources.ts';
import { usePictureFile } from './usePictureFile.tsx';
import './inspectorTexts.ts';

type Sky = (typeof skyIcons)[number];

/**
 * What the icon becomes when the choice isn't one of iconNames, as with 'weather'. It has no
 * motion and no pictures yet.
 */
const byWeather: WeatherIcon = { weatherFrom: 'trackWetness' };

/** A drawing that stays, or one that follows the weather, with pictures of one's own for each sky. */
export function WeatherSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const element = useSelectedElement('icon');
  const draft = useGraphic((doc) => doc);
  const { chooser, ask } = usePictureFile();
  if (!element) return null;
  const { icon } = element;
  // Null for a fixed drawing, which hides the motion and the pictures.
  const weather = typeof icon === 'object' ? icon : null;
  // The sky is passed on as the place too, so that the picture is asked for under this sky and not
  // for the element as a whole.
  const upload = (sky: Sky) =>
    ask({
      place: { weather: sky },
      show(doc, selection, source) {
        // Reading a file takes time, so the icon is looked up again once the picture is there.
        // Using weather from the render of the click would undo pictures chosen for other skies
        // meanwhile.
        const now = activeElement(doc, selection);
        // If the icon has no weather object by then, the picture is put into a fresh one.
        const before = now?.type === 'icon' && typeof now.icon === 'object' ? now.icon : byWeather;
        return changeWeather(before, { images: { ...before.images, [sky]: source } })(doc, selection);
      },
    });
  return (
    <PanelSection title={t('control.builder.inspector.content')}>
      {chooser}
      <Line label={t('control.builder.inspector.icon')} size="s">
        <Select
          value={typeof icon === 'string' ? icon : 'weather'}
          options={[
            { value: 'weather', label: t('control.builder.inspector.weatherNow') },
            ...iconNames.map((name) => ({ value: name, label: t(`control.builder.icon.${name}`) })),
          ]}
          onChange={(next) =>
            builder.change(patchElements({ icon: iconNames.find((name) => name === next) ?? byWeather }))
          }
        />
      </Line>
      {weather && (
        <>
          <Line label={t('control.builder.inspector.weatherAnim')} size="s">
            <Select
              value={weather.animate ?? 'none'}
              options={iconMotions.map((value) => ({
                value,
                label: t(`control.builder.inspector.weatherAnim.${value}`),
              }))}
              onChange={(animate) => builder.change(changeWeather(weather, { animate }))}
            />
          </Line>
          <p className="ui-section-hint">{t('control.builder.inspector.weatherImages')}</p>
          {skyIcons.map((sky) => (
            <Line key={sky} label={t(`control.builder.inspector.weatherBucket.${sky}`)} size="s">
              <Select
                value={weather.images?.[sky] ?? ''}
                options={[
                  { value: '', label: t('control.builder.inspector.weatherGlyph') },
                  ...logoOptions(t),
                  ...assetOptions(draft, t),
                  { value: 'import', label: t('control.builder.inspector.weatherImport') },
                ]}
                onChange={(source) => {
                  // 'import' is a command and not a source, so it must not reach the document. The
                  // stored picture stays until the new one has been read.
                  if (source === 'import') return upload(sky);
                  builder.change(changeWeather(weather, { images: withSky(weather, sky, source) }));
                }}
              />
            </Line>
          ))}
          <p className="ui-section-hint">{t('control.builder.inspector.weatherImagesNote')}</p>
        </>
      )}
    </PanelSection>
  );
}

/**
 * Returns a new map and leaves the old one as it is. An empty source stands for the built-in glyph
 * and removes the sky's entry: with pictures for two skies, clearing one leaves a map with just
 * the other.
 */
function withSky({ images }: WeatherIcon, sky: Sky, source: string): WeatherIcon['images'] {
  const { [sky]: _, ...others } = images ?? {};
  return source === '' ? others : { ...others, [sky]: source };
}

/** What says nothing isn't stored. */
function changeWeather(before: WeatherIcon, change: Partial<WeatherIcon>): Edit {
  // The change replaces whole fields, so a caller that passes images must pass the pictures of the
  // other skies as well. Motion 'none' with an empty map leaves an icon with weatherFrom alone.
  const { animate, images = {}, weatherFrom } = { ...before, ...change };
  return patchElements({
    icon: {
      weatherFrom,
      ...(animate && animate !== 'none' && { animate }),
      ...(Object.keys(images).length > 0 && { images }),
    },
  });
}
