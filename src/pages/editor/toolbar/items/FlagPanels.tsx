/*
 * Panels for a selected flag: where its country comes from, its shape, and what stands in when the
 * country is unknown. The source is not stored as such. It is read back from the binding by
 * flagSourceOf and turned into a binding again by flagBinding, so those two have to agree. Shape
 * and fallback are plain fields, with the defaults shown while they are unset.
 */
import { elementDefaults } from '#common/document/format/defaults.ts';
import { nationFlagFallbacks, nationFlagShapes } from '#common/document/format/elements.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { patchElements } from '../../doc/elements.ts';
import { useListOfRow } from '../../graphic/useSelected.ts';
import { CarSubjectSelect } from '../../values/CarSubjectSelect.tsx';
import { EditChips } from './EditChips.tsx';
import { flagBinding, flagSourceOf, flagSources } from './flagSource.ts';
import { useEdit } from './useEdit.ts';
import './itemTexts.ts';

/** Whose flag it is, and who tells the country. */
export function FlagSourcePanel() {
  const t = useTranslate();
  const flag = useEdit('nationFlag');
  const list = useListOfRow();
  if (!flag) return null;
  const { binding } = flag.element;
  // A flag without a binding, or with one that matches no known source, reads as "driver".
  const source = flagSourceOf(binding);
  // Keeps the car that was chosen when the source changes. A "result" binding has no selector, so
  // moving from it to "driver" starts with the car of the row inside a list, and with the focused
  // car elsewhere.
  const car = binding?.selector ?? { type: list ? 'row' : 'focused' };
  return (
    <>
      <EditChips
        label={t('control.studio.flag.source')}
        values={flagSources(list)}
        value={source}
        nameOf={(one) => t(`control.studio.flag.source.${one}`)}
        edit={(one) => patchElements({ binding: flagBinding(one, car) })}
      />
      {source === 'profile' && <p className="ui-section-hint">{t('control.studio.flag.profileNote')}</p>}
      {source === 'result' ? (
        <p className="ui-section-hint">{t('control.studio.flag.resultNote')}</p>
      ) : (
        <CarSubjectSelect
          label={t('control.studio.flag.car')}
          value={car}
          inRow={list !== undefined}
          onChange={(next) =>
            flag.change((element) => ({ ...element, binding: flagBinding(source, next) }), 'binding')
          }
        />
      )}
    </>
  );
}

/**
 * Hands on whatever empty value useEdit gives when no flag is selected, so nothing is drawn. The
 * same holds for the fallback panel.
 */
export function FlagShapePanel() {
  const t = useTranslate();
  const flag = useEdit('nationFlag');
  return (
    flag && (
      <EditChips
        label={t('control.studio.toolbar.flagShape')}
        values={nationFlagShapes}
        value={flag.element.shape ?? elementDefaults.nationFlag.shape}
        nameOf={(shape) => t(`control.studio.flag.shape.${shape}`)}
        edit={(shape) => patchElements({ shape })}
      />
    )
  );
}

export function FlagFallbackPanel() {
  const t = useTranslate();
  const flag = useEdit('nationFlag');
  return (
    flag && (
      <EditChips
        label={t('control.studio.toolbar.flagIfUnknown')}
        values={nationFlagFallbacks}
        value={flag.element.fallback ?? elementDefaults.nationFlag.fallback}
        nameOf={(fallback) => t(`control.studio.flag.fallback.${fallback}`)}
        edit={(fallback) => patchElements({ fallback })}
      />
    )
  );
}
