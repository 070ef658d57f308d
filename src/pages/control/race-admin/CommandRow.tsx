import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { EffectKey } from '../../core/ui/EffectKey.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { keep, useKeptState } from '../../core/ui/useKeptState.ts';
import { type AdminCommand, type AdminField, adminLine } from './adminCommands.ts';
import { DeliveryPill } from './DeliveryPill.tsx';
import { useChatLine } from './useChatLine.ts';

interface Props {
  command: AdminCommand;
  /** Who it is for, as the simulator's chat names him; null where nobody is chosen. */
  driver?: string | null;
  /** Goes on air with a penalty. */
  reason?: string;
}

/** A key that sends one line to the simulator's chat, with the line beside it and what became of it. */
export function CommandRow({ command, driver = null, reason }: Props) {
  const t = useTranslate();
  const { kind, icon, isGrave, field } = command;
  const session = useTopic('session', ({ raceControl }) => raceControl?.sessionKey);
  // In the next race somebody else may have the number, and no penalty of this one.
  const name = `race-admin.${kind}${driver === null ? '' : `.${session}.${driver}`}`;
  const [value, setValue] = useKeptState(name, field?.first);
  const chat = useChatLine();
  const line = adminLine(command, value, driver);
  const sure = t('control.raceadmin.confirm');
  const delivery = chat.line === line ? chat.delivery : null;
  return (
    <EffectKey
      icon={icon}
      words={t(`control.raceadmin.cmd.${kind}`)}
      effect={line ?? ''}
      isCode
      ticks
      sureWords={isGrave && (driver ? `${sure} → ${driver}` : sure)}
      disabled={line === null}
      onPress={async (seen) => {
        const { ok } = await chat.send(seen, reason ? { reason } : {});
        // It stands here for another press, and is gone when he comes back from another page.
        if (ok) keep(name, field?.first);
        return ok;
      }}
    >
      {(field || delivery) && (
        <>
          <DeliveryPill delivery={delivery} />
          {field && value !== undefined && (
            <Field
              field={field}
              label={t(`control.raceadmin.cmd.${kind}`)}
              value={value}
              onChange={setValue}
            />
          )}
        </>
      )}
    </EffectKey>
  );
}

interface FieldProps {
  field: AdminField;
  label: string;
  value: string | number;
  onChange: (value: string | number) => void;
}

function Field({ field, label, value, onChange }: FieldProps) {
  const t = useTranslate();
  const { min, max, unit, options } = field;
  if (options) {
    return (
      <Segments
        size="s"
        label={label}
        value={String(value)}
        choices={options.map((option) => ({ value: option, label: t(`control.raceadmin.opt.${option}`) }))}
        onChange={onChange}
      />
    );
  }
  if (typeof value === 'string') {
    return (
      <TextField
        size="s"
        label={label}
        className="ra-message"
        maxLength={112}
        value={value}
        onChange={onChange}
      />
    );
  }
  const word = unit === 'laps' ? t('control.raceadmin.laps') : unit;
  return (
    <NumberField
      plain
      size="s"
      label={label}
      value={value}
      min={min}
      max={max}
      unit={word}
      onCommit={onChange}
    />
  );
}
