/*
 * The fields a subject needs are drawn in the order its catalogue entry lists them; a subject
 * without parameters draws nothing. Each edit reports just the one member that changed, so the
 * caller has to merge it into the rest, as CarSubjectSelect does.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { ClassPicker } from './ClassPicker.tsx';
import { subjectEntry } from './subjectCatalogue.ts';
import type { CarParams, SubjectId } from './subjects.ts';
import './valueTexts.ts';

interface Props {
  subject: SubjectId;
  params: CarParams;
  onChange: (change: CarParams) => void;
}

/** Which place, class or number, for the subjects that need to know. */
export function SubjectParams({ subject, params, onChange }: Props) {
  const t = useTranslate();
  // These defaults are only displayed. An unset position shows as 1, but the params don't hold it
  // until somebody edits the field.
  const { position = 1, classId = 0, carNumber = '', carIdx = 0 } = params;
  return subjectEntry(subject).params.map((param) => {
    switch (param) {
      case 'classId':
        return <ClassPicker key={param} value={classId} onChange={(id) => onChange({ classId: id })} />;
      case 'position':
        return (
          <Line key={param} label={t('control.builder.bind.position')} size="s">
            <NumberField
              value={position}
              min={1}
              max={99}
              onCommit={(place) => onChange({ position: place })}
            />
          </Line>
        );
      // The number stays text, so leading zeros survive: "# 007" is reported as "007".
      case 'carNumber':
        return (
          <Line key={param} label={t('control.builder.bind.carNumber')} size="s">
            <TextField
              value={carNumber}
              maxLength={8}
              onFocus={(event) => event.target.select()}
              onChange={(number) => onChange({ carNumber: number.replace(/[#\s]/g, '') })}
            />
          </Line>
        );
      // Read-only: the slot is told in a hint and can't be changed here.
      case 'carIdx':
        return (
          <p key={param} className="val-hint">
            {t('control.builder.who.carSlotHint', { n: carIdx })}
          </p>
        );
      // A trigger parameter ends here and gets no field.
      default:
        return null;
    }
  });
}
