/*
 * Lets the operator choose cars by number, driver, team or class, and set how strongly the choice
 * weighs. Options come from the standings and chosen items from the scene config. The two are
 * matched by one string, which optionOf makes for both sides. Picking an option decodes that
 * string and adds the item to its list, and removing a chip filters it out again.
 */
import equal from 'fast-deep-equal';
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import type { CameraSelection } from '#common/domain/scene/autoDirector.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { RemovableChip } from '../../core/ui/Chip.tsx';
import { Combobox, type ComboOption } from '../../core/ui/Combobox.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Segments } from '../../core/ui/Segments.tsx';

/** The cars that the operator wants to see more often than others, or alone. */
export function CarSelection() {
  const t = useTranslate();
  const { setAutoDirector } = useSceneControls().setters;
  const settings = useSceneValue((config) => config.autoDirector);
  const { selection, selectionScope, config } = settings;
  // optionsOf builds new objects for each standings message, so the result is compared deeply:
  // gaps and positions change all the time, while names and numbers rarely do. Without standings
  // the list is empty and the chips fall back to nameOf.
  const options = useTopic('standings', optionsOf, equal) ?? [];
  const chosen = chosenOf(selection);
  // A patch holds only the list that changes, and that list in full.
  const set = (next: Partial<CameraSelection>) => setAutoDirector({ selection: next });
  return (
    <>
      <Combobox
        wide
        label={t('control.ad.cars.add')}
        placeholder={t('control.ad.cars.add')}
        options={options.filter(({ value }) => !chosen.some((one) => one.value === value))}
        onPick={(value) => {
          // The option carries its list and item as JSON, so a numeric class id comes back as a
          // number and still equals the one in the config.
          const { list, item } = JSON.parse(value) as Pick<Chosen, 'list' | 'item'>;
          // No check for duplicates is needed: options that are already chosen are filtered out
          // above.
          set({ [list]: [...selection[list], item] });
        }}
      />
      {chosen.length > 0 && (
        <div className="ad-keys">
          {chosen.map(({ value, list, item }) => (
            <RemovableChip
              key={value}
              label={options.find((option) => option.value === value)?.label ?? nameOf(list, item)}
              onRemove={() => set({ [list]: selection[list].filter((other) => other !== item) })}
            />
          ))}
        </div>
      )}
      <Segments
        size="s"
        label={t('control.ad.cars.scope')}
        value={selectionScope}
        choices={(['favour', 'constrain', 'none'] as const).map((scope) => ({
          value: scope,
          label: t(`control.ad.cars.scope.${scope}`),
        }))}
        onChange={(next) => setAutoDirector({ selectionScope: next })}
      />
      {selectionScope === 'favour' && (
        <div className="ui-line">
          <span>{t('control.ad.cars.share')}</span>
          <NumberField
            label={t('control.ad.cars.share')}
            value={Math.round(config.selectionBias * 100)}
            min={0}
            max={100}
            step={5}
            unit="%"
            onCommit={(next) => setAutoDirector({ config: { selectionBias: next / 100 } })}
          />
        </div>
      )}
      {(['favourWholeField', 'includeClassLeaders', 'filterOverlays'] as const).map((key) => (
        <Check key={key} checked={settings[key]} onChange={(on) => setAutoDirector({ [key]: on })}>
          {t(`control.ad.cars.${key}`)}
        </Check>
      ))}
    </>
  );
}

/**
 * One chosen item, whichever of the lists it comes from.
 */
interface Chosen {
  /** Names the item among all that can be chosen. */
  readonly value: string;
  readonly list: keyof CameraSelection;
  readonly item: string | number;
}

/**
 * The order here is the order of the chips: numbers first, classes last.
 */
const lists = ['carNumbers', 'driverNames', 'teams', 'classIds'] as const;

function chosenOf(selection: CameraSelection): Chosen[] {
  return lists.flatMap((list) =>
    selection[list].map((item) => ({ value: optionOf(list, item), list, item })),
  );
}

/**
 * Strings are compared, so the order of the keys counts, and so does the type: item 7 and item "7"
 * give different values. Options and chosen items must both be named here, or a chosen car would
 * still be offered.
 */
function optionOf(list: keyof CameraSelection, item: string | number): string {
  return JSON.stringify({ list, item });
}

/**
 * Stands in for the label when the item is not among the options, for example when a chosen car is
 * not in the standings. A driver who was chosen by name, because his number is shared, is shown
 * without it.
 */
function nameOf(list: keyof CameraSelection, item: string | number): string {
  return list === 'carNumbers' ? `#${item}` : String(item);
}

function optionsOf({ cars }: StandingsPayload): ComboOption[] {
  // Offers each class and team once, however many cars belong to it. The prefix in the key keeps a
  // team apart from a class whose id has the same text. Cars without a class name or team add
  // nothing.
  const groups = new Map<string, ComboOption>();
  for (const { classId, className, team } of cars) {
    if (className) groups.set(`class ${classId}`, { value: optionOf('classIds', classId), label: className });
    if (team) groups.set(`team ${team}`, { value: optionOf('teams', team), label: team });
  }
  // If two cars carry 12, both are offered by driver name; a car that alone has 7 is offered by
  // number. The labels look alike in both cases.
  const numbered = Map.groupBy(cars, ({ carNumber }) => carNumber);
  const single = cars.map(({ carNumber, driverName }) => ({
    // A number that cars of two classes have would choose both.
    value:
      numbered.get(carNumber)?.length === 1
        ? optionOf('carNumbers', carNumber)
        : optionOf('driverNames', driverName),
    label: `#${carNumber} ${driverName}`,
  }));
  // Numeric comparison puts #9 before #10, where plain text would put it after. The sort works in
  // place, but on the array just made and not on the payload.
  return [
    ...single.sort((a, b) => a.label.localeCompare(b.label, 'en', { numeric: true })),
    ...groups.values(),
  ];
}
