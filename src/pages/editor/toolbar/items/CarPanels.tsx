/*
 * Panels for elements that show a car, its driver or its tyre: whom they follow, the shape of a
 * tyre, and what appears without data. Each looks at the last element of the selection, returns
 * null if its kind doesn't fit, and otherwise shows its value or the default. A choice becomes a
 * patch from `patchElements`, either handed to the builder here or left to `EditChips`.
 */
import { elementDefaults } from '#common/document/format/defaults.ts';
import { tyreShapes } from '#common/document/format/elements.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { patchElements } from '../../doc/elements.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { useSelected } from '../../graphic/useSelected.ts';
import { CarSubjectSelect } from '../../values/CarSubjectSelect.tsx';
import { EditChips } from './EditChips.tsx';
import './itemTexts.ts';

/** Whose photo, car, tyre or sectors it is. */
export function FollowsPanel() {
  const t = useTranslate();
  const builder = useBuilder();
  const { elements, inRow } = useSelected();
  const element = elements.at(-1);
  // Asks for the field and not for a list of types, so any element with a `car` gets the panel.
  if (!element || !('car' in element)) return null;
  return (
    <CarSubjectSelect
      {...(element.type === 'driverPhoto' && { label: t('control.studio.media.photo.driver') })}
      value={element.car}
      inRow={inRow}
      onChange={(car) => builder.change(patchElements({ car }))}
    />
  );
}

export function TyreShapePanel() {
  const t = useTranslate();
  // With several elements selected, the last one decides whether the panel appears and which shape
  // is marked.
  const element = useSelected().elements.at(-1);
  if (element?.type !== 'tyre') return null;
  return (
    <EditChips
      label={t('control.studio.toolbar.tyreShape')}
      values={tyreShapes}
      value={element.shape ?? elementDefaults.tyre.shape}
      nameOf={(shape) => t(`control.studio.tyre.shape.${shape}`)}
      edit={(shape) => patchElements({ shape })}
    />
  );
}

/** What stands there while the simulator doesn't tell it. */
export function MissingPanel() {
  const t = useTranslate();
  const element = useSelected().elements.at(-1);
  const label = t('control.studio.toolbar.ifMissing');
  const nameOf = (fallback: string) => t(`control.studio.car.missing.${fallback}`);
  // Tyres and car renders each have a branch because their choices differ: "neutral" exists only
  // for the one, "numberBadge" only for the other.
  if (element?.type === 'tyre')
    return (
      <EditChips
        label={label}
        values={['hidden', 'neutral']}
        value={element.fallback ?? elementDefaults.tyre.fallback}
        nameOf={nameOf}
        edit={(fallback) => patchElements({ fallback })}
      />
    );
  // Tyres have returned by now; whatever isn't a car render either has nothing to choose here.
  if (element?.type !== 'carRender') return null;
  return (
    <EditChips
      label={label}
      values={['hidden', 'numberBadge']}
      value={element.fallback ?? elementDefaults.carRender.fallback}
      nameOf={nameOf}
      edit={(fallback) => patchElements({ fallback })}
    />
  );
}
