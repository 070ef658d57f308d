/*
 * Lets the operator choose the subject whose values are listed: the usual ones as chips, further
 * cars in a select, and the parameters of the chosen one below. It keeps no choice of its own:
 * `who` and `params` come in, and each change goes out through `onChange` with both together.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Chip } from '../../core/ui/Chip.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { useKnownClasses, withKnownClass } from '../values/knownClasses.ts';
import { SubjectParams } from '../values/SubjectParams.tsx';
import { subjectCatalogue } from '../values/subjectCatalogue.ts';
import type { CarParams, SubjectId } from '../values/subjects.ts';
import { subjectName } from '../values/valueNames.ts';
import './elementTexts.ts';

interface Props {
  who: SubjectId;
  params: CarParams;
  inRow: boolean;
  onChange: (who: SubjectId, params: CarParams) => void;
}

const usual: readonly SubjectId[] = ['row', 'focused', 'byPosition', 'session'];
/**
 * Worked out once on loading, from the catalogue: a car subject that is neither rare nor usual
 * turns up here by itself.
 */
const further = subjectCatalogue
  .filter(({ id, group, rare }) => group === 'cars' && !rare && !usual.includes(id))
  .map(({ id }) => id);

/** Whose values are listed. */
export function WhoChooser({ who, params, inRow, onChange }: Props) {
  const t = useTranslate();
  const { classes } = useKnownClasses();
  // Only a change of subject passes through `withKnownClass`; edits to the parameters are merged
  // into the present ones and keep `who`.
  const choose = (id: SubjectId) => onChange(id, withKnownClass(id, params, classes));
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out as its content wants.
    <div role="group" className="el-who" aria-label={t('control.studio.data.who')}>
      <p className="ui-section-hint">{t('control.studio.data.who')}</p>
      <div className="el-chips">
        {usual
          .filter((id) => id !== 'row' || inRow)
          .map((id) => (
            <Chip key={id} on={id === who} onPress={() => choose(id)}>
              {subjectName(id, t)}
            </Chip>
          ))}
      </div>
      <Select
        size="s"
        label={t('control.studio.data.who.more')}
        value={further.find((id) => id === who) ?? ''}
        options={[
          { value: '', label: t('control.studio.data.who.more') },
          ...further.map((id) => ({ value: id, label: subjectName(id, t) })),
        ]}
        onChange={(id) => id && choose(id)}
      />
      <SubjectParams
        subject={who}
        params={params}
        onChange={(change) => onChange(who, { ...params, ...change })}
      />
    </div>
  );
}
