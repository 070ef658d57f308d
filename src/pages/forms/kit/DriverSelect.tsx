/*
 * Offers the drivers from the live standings as a select and reports the chosen customer id. The
 * select works with strings, so ids are converted both ways, and the empty string stands for null,
 * no driver.
 */
import equal from 'fast-deep-equal';
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { Select } from '../../core/ui/Select.tsx';

interface Props {
  label?: string;
  /** The driver's customer id. */
  value: number | null;
  onChange: (custId: number | null) => void;
  /** For no driver. */
  noneLabel: string;
  disabled?: boolean;
}

/** One of the drivers in the cars; one who isn't there now stays chosen, by his number alone. */
export function DriverSelect({ label, value, onChange, noneLabel, disabled }: Props) {
  // Until there are standings the list is empty, and a driver who was chosen before counts as
  // away.
  const drivers = useTopic('standings', driverChoices, equal) ?? [];
  const isAway = value !== null && !drivers.some((driver) => driver.value === String(value));
  return (
    <Select
      label={label}
      value={value === null ? '' : String(value)}
      options={[
        { value: '', label: noneLabel },
        ...(isAway ? [{ value: String(value), label: String(value) }] : []),
        ...drivers,
      ]}
      disabled={disabled}
      onChange={(custId) => onChange(custId === '' ? null : Number(custId))}
    />
  );
}

function driverChoices({ cars }: StandingsPayload) {
  // `filter` makes a new array, so `sort` doesn't reorder the cars of the shared payload. The
  // numeric comparison puts car 9 before car 10.
  return cars
    .filter(({ custId }) => custId > 0)
    .sort((a, b) => a.carNumber.localeCompare(b.carNumber, undefined, { numeric: true }))
    .map(({ custId, carNumber, driverName }) => ({
      value: String(custId),
      label: `#${carNumber} ${driverName}`,
    }));
}
