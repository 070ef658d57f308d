/*
 * Turns the field definitions of one configuration record into form rows, so that bounds and
 * options are taken from the definition and not repeated in each form. A row reads through `read`
 * and writes through `write`, which gets a part holding just the changed field. Numbers can be
 * shown in another unit than they are stored in, and are converted on both ways.
 */
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type {
  Fields,
  NumberField,
  RecordField,
  RecordOf,
  TextField,
  ValueOf,
  WordField,
} from '#common/domain/scene/section.ts';
import type { SceneSetters } from '../../core/scene/sceneSetters.ts';
import type { FormRow, SelectRow, StepperRow, TextRow, ValueRow } from './rows.ts';

type More = Pick<ValueRow, 'show' | 'unused' | 'tipKey'>;
/**
 * Picks the keys by the kind of field, while `SwitchOf` goes by the type of its value.
 */
type KeyOf<F extends Fields, Kind> = { [K in keyof F]: F[K] extends Kind ? K : never }[keyof F] & string;
type SwitchOf<F extends Fields> = {
  [K in keyof F]: [ValueOf<F[K]>] extends [boolean] ? K : never;
}[keyof F] &
  string;

export interface StepperOptions extends More, Pick<StepperRow, 'step' | 'unit' | 'decimals'> {
  /** Stored as a share of 1, or in milliseconds. */
  readonly as?: 'percent' | 'seconds';
}

/**
 * Stored value times `factor` is the shown one: 0.25 becomes 25 %, 1500 becomes 1.5 s.
 */
const scales = {
  percent: { factor: 100, unit: '%' },
  seconds: { factor: 1 / 1000, unit: 's' },
} as const;

/**
 * Makes rows for the fields of one record of the scene configuration, which gives their bounds and words:
 * `const rows = sectionRows(podium, (config) => config.podium, (part, { setPodium }) => setPodium(part))`, then
 * `rows.check('showTeam', 'control.…')`.
 */
export function sectionRows<F extends Fields, P>(
  { fields }: RecordField<F, P>,
  read: (config: SceneConfig) => RecordOf<F>,
  write: (part: P, setters: SceneSetters) => void,
) {
  // `V` is the caller's word and isn't checked at run time; the key types of the methods below
  // keep it true.
  const access = <V>(key: keyof F) => ({
    get: (config: SceneConfig) => (read(config) as Readonly<Record<keyof F, unknown>>)[key] as V,
    set: (value: V, setters: SceneSetters) => write({ [key]: value } as P, setters),
  });
  return {
    check: (key: SwitchOf<F>, labelKey: string, more?: More) =>
      ({ kind: 'check', labelKey, ...access<boolean>(key), ...more }) satisfies FormRow,

    stepper(key: KeyOf<F, NumberField>, labelKey: string, { as, ...more }: StepperOptions = {}): StepperRow {
      const { min, max } = fields[key] as unknown as NumberField;
      const { get, set } = access<number>(key);
      const row = { kind: 'stepper', labelKey, get, set, min, max, ...more } as const;
      if (!as) return row;
      const { factor, unit } = scales[as];
      // Rounding also drops binary noise: 0.07 * 100 gives 7.000000000000001, shown as 7. Without
      // `decimals` only whole numbers are shown. `step` isn't converted, so it is given in the
      // shown unit.
      const shown = (stored: number) => Number((stored * factor).toFixed(more.decimals ?? 0));
      return {
        ...row,
        unit,
        min: shown(min),
        max: shown(max),
        get: (config) => shown(get(config)),
        // Four decimals are stored, so a percentage keeps two: 12.34 becomes 0.1234.
        set: (value, setters) => set(Number((value / factor).toFixed(4)), setters),
      };
    },

    /** `optionKey`: the words' texts stand under it: "control.ovf.x.style." */
    select: (
      key: KeyOf<F, WordField<string>>,
      labelKey: string,
      optionKey: string,
      more?: More,
    ): SelectRow => ({
      kind: 'select',
      labelKey,
      ...access<string>(key),
      options: (fields[key] as unknown as WordField<string>).words.map((value) => ({
        value,
        labelKey: `${optionKey}${value}`,
      })),
      ...more,
    }),

    text: (
      key: KeyOf<F, TextField>,
      labelKey: string,
      more?: More & Pick<TextRow, 'placeholderKey'>,
    ): TextRow => ({
      kind: 'text',
      labelKey,
      ...access<string>(key),
      max: (fields[key] as unknown as TextField).max,
      ...more,
    }),
  };
}
