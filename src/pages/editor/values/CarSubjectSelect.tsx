/*
 * A car selector is edited in two steps: a list picks the kind of subject, and the fields below it
 * set what that kind needs, such as a position. Both ways end in choose, which builds a whole new
 * selector and hands it to the parent; nothing is stored here.
 */
import type { CarSelector } from '#common/domain/data/selectors.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { useKnownClasses, withKnownClass } from './knownClasses.ts';
import { SubjectParams } from './SubjectParams.tsx';
import { subjectCatalogue } from './subjectCatalogue.ts';
import { selectorForSubject, subjectKind } from './subjects.ts';
import { subjectName } from './valueNames.ts';

interface Props {
  label?: string;
  value: CarSelector | undefined;
  onChange: (selector: CarSelector) => void;
  /** Whether the car of a row can be meant. */
  inRow?: boolean;
}

/** Which car a picture, a list or a camera is about. */
export function CarSubjectSelect({ label, value, onChange, inRow = false }: Props) {
  const t = useTranslate();
  const subject = subjectKind(value);
  const { classes } = useKnownClasses();
  // The current subject stays listed even if it is rare or of another group, so byCarIdx appears
  // only while it is chosen. The row subject otherwise needs inRow.
  const choices = subjectCatalogue.filter(
    ({ id, group, rare }) => id === subject || (id === 'row' && inRow) || (group === 'cars' && !rare),
  );
  // The parameters in before are handed on to the new selector. Where none can be built, onChange
  // isn't called and the old one stays. From the fields below, { position: 3 } is laid over the
  // value, so a classId beside it is kept.
  const choose = (id: typeof subject, before: Parameters<typeof selectorForSubject>[1]) => {
    const selector = selectorForSubject(id, before);
    if (selector) onChange(selector);
  };
  return (
    <>
      <Line label={label ?? t('control.builder.inspector.carSubject')} size="s">
        <Select
          value={subject}
          options={choices.map(({ id }) => ({ value: id as typeof subject, label: subjectName(id, t) }))}
          onChange={(id) => choose(id, withKnownClass(id, value ?? {}, classes))}
        />
      </Line>
      <SubjectParams
        subject={subject}
        params={value ?? {}}
        onChange={(change) => choose(subject, { ...value, ...change })}
      />
    </>
  );
}
