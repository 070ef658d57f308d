/*
 * A class id is chosen from the classes that useKnownClasses offers, with a colour swatch beside
 * the list. Without any known class, a plain number field takes the id instead. A hint tells when
 * the classes offered are not those of a running race.
 */
import type { CSSProperties } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { useKnownClasses } from './knownClasses.ts';
import './valueTexts.ts';
import './values.css';

interface Props {
  label?: string;
  /** The id of the class. */
  value: number;
  onChange: (classId: number) => void;
}

/** A car class by its name; by its id as long as none is known. */
export function ClassPicker({ label, value, onChange }: Props) {
  const t = useTranslate();
  const { classes, isLive } = useKnownClasses();
  // The hooks have to stay above this return, since the list can fill up between two renders.
  if (classes.length === 0) {
    return (
      <Line label={t('control.builder.inspector.classEmpty')} size="s">
        <NumberField plain value={value} min={0} onCommit={onChange} />
        <p className="val-hint">{t('control.builder.inspector.classEmptyHint')}</p>
      </Line>
    );
  }
  const chosen = classes.find(({ classId }) => classId === value);
  // The list works with text, so ids become strings here and numbers again in its onChange. A
  // class known only by its id gets a label made from that id.
  const options = classes.map(({ classId, className }) => ({
    value: String(classId),
    label: className ?? t('control.builder.inspector.classFromData', { id: classId }),
  }));
  // Keeps a stored id selectable that no known class has. With classes 1 and 2 and a value of 5,
  // an entry for 5 is added at the end, so the list still shows what is set.
  const unknown = {
    value: String(value),
    label: t('control.builder.inspector.classUnknown', { id: value }),
  };
  const colour = chosen?.classColor;
  return (
    <Line label={label ?? t('control.builder.inspector.classPick')} size="s">
      <span className="val-classes">
        <i
          className={`ui-swatch ${colour ? '' : 'val-no-colour'}`}
          style={(colour ? { '--swatch': colour } : {}) as CSSProperties}
        />
        <Select
          value={String(value)}
          options={chosen ? options : [...options, unknown]}
          onChange={(id) => onChange(Number(id))}
        />
      </span>
      {!isLive && <p className="val-hint">{t('control.builder.inspector.classRemembered')}</p>}
    </Line>
  );
}
