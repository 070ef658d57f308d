/*
 * Shows a visibility condition as a sentence of named moments and builds a new condition from
 * every pick. `classifyShowWhen` turns the value into choice ids and a match mode, the handlers
 * edit that list, and `buildShowWhen` turns it back for `onChange`. The menu has no state of its
 * own, so what it shows follows from `value`. A value that is mixed or has no name yields no ids,
 * and then only the first row appears.
 */
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { ChoiceParamField } from './showWhen/ChoiceParamField.tsx';
import { choiceOptions } from './showWhen/choiceOptions.ts';
import type { CarMode } from './showWhen/choices.ts';
import {
  addShowWhenRow,
  buildShowWhen,
  classifyShowWhen,
  isSingleChoice,
  type Match,
} from './showWhen/recognise.ts';
import { TryItLink } from './showWhen/TryItLink.tsx';
import { useShowWhenChoices } from './showWhen/useShowWhenChoices.ts';
import './ruleTexts.ts';
import './rules.css';

/**
 * `subject` selects the wording, and `inRow` decides whether moments are about the car of the row
 * or the focused one. With `mixed` set, `value` isn't used for the menu's rows.
 */
export interface ShowWhenProps {
  subject: keyof typeof labelKeys;
  value: VisibilityCondition | undefined;
  inRow: boolean;
  /** Those that it is about don't agree. */
  mixed?: boolean;
  onChange: (value: VisibilityCondition | undefined) => unknown;
}

const labelKeys = {
  graphic: 'control.studio.showWhen.graphicWhen',
  layer: 'control.builder.simpleVis.when',
  layers: 'control.studio.showWhen.layersWhen',
} as const;

/** More can hardly be followed in one sentence. */
const MOST_ROWS = 4;

/**
 * Stands in for mixed, custom and absent conditions, so that the code below can read `ids` and
 * `match` without asking which case it is.
 */
const nothing: { readonly ids: readonly string[]; readonly match: Match } = { ids: [], match: 'all' };

/** When something is on screen, as moments of the race that have names. */
export function ShowWhenMenu({ subject, value, inRow, mixed = false, onChange }: ShowWhenProps) {
  const t = useTranslate();
  // The same mode must go to classifying, building and listing, or a condition built here might
  // not be recognised on the next render.
  const car: CarMode = inRow ? 'row' : 'focused';
  const choices = useShowWhenChoices(car);
  const known = mixed ? null : classifyShowWhen(value, choices, car);
  const { ids, match } = known?.kind === 'known' ? known : nothing;
  // Runs parallel to `ids`: an id without a choice leaves undefined in its place, so positions
  // still agree.
  const chosen = ids.map((id) => choices.find((choice) => choice.id === id));
  // When the elements disagree, no single condition may serve as the base for the new one.
  const current = mixed ? undefined : value;
  // Every edit of the rows ends here. `how` defaults to the present match mode, so callers pass it
  // just when it changes.
  const set = (next: readonly string[], how: Match = match) =>
    onChange(buildShowWhen(next, how, choices, car, current));

  // "Always" is no choice, so it isn't found and clears the condition. A single choice replaces
  // the first row and keeps the others. Any other choice can't be combined, so it takes the place
  // of all rows and the match goes back to "all".
  const pickFirst = (id: string) => {
    const choice = choices.find((one) => one.id === id);
    if (!choice) return void onChange(undefined);
    if (isSingleChoice(choice, car)) set([id, ...ids.slice(1)]);
    else set([id], 'all');
  };
  // Adding a row can change the match mode as well, so both results have to be stored together.
  const add = () => {
    const next = addShowWhenRow(ids, match, choices, car);
    set(next.ids, next.match);
  };
  // The rows after the first offer just these, since the rest can't stand beside another moment.
  const single = choices.filter((choice) => isSingleChoice(choice, car));
  // Mixed and custom are listed while they apply, so that the select has an option for its value.
  // They are disabled because they describe a state and can't be picked.
  const states = [
    { value: 'always', label: t('control.builder.simpleVis.always') },
    ...(mixed ? [{ value: 'mixed', label: t('control.studio.showWhen.mixed'), disabled: true }] : []),
    ...(known?.kind === 'custom'
      ? [{ value: 'custom', label: t('control.builder.simpleVis.custom'), disabled: true }]
      : []),
  ];
  return (
    <div className="rul-menu">
      <Line label={t(labelKeys[subject])} size="s">
        <Select
          value={mixed ? 'mixed' : (ids[0] ?? known?.kind ?? 'always')}
          options={[...states, ...choiceOptions(choices, current, car, t)]}
          onChange={pickFirst}
        />
        {ids.length > 1 && <RemoveKey n={1} onRemove={() => set(ids.slice(1))} />}
      </Line>
      {value && chosen[0] && (
        <ChoiceParamField choice={chosen[0]} condition={value} car={car} onChange={onChange} />
      )}
      {ids.slice(1).map((id, index) => {
        // `index` counts from the second row. With ids a, b and c, b has index 0, is labelled 2,
        // and is found at position 1 of `ids` and `chosen`.
        const n = index + 2;
        const choice = chosen[index + 1];
        return (
          <div key={n}>
            <Line
              label={t(match === 'any' ? 'control.studio.rules.or' : 'control.studio.rules.and')}
              size="s"
            >
              <Select
                label={t('control.builder.simpleVis.condition', { n })}
                value={id}
                options={choiceOptions(single, current, car, t)}
                onChange={(next) => set(ids.with(index + 1, next))}
              />
              <RemoveKey n={n} onRemove={() => set(ids.toSpliced(index + 1, 1))} />
            </Line>
            {value && choice && (
              <ChoiceParamField choice={choice} condition={value} car={car} onChange={onChange} />
            )}
          </div>
        );
      })}
      {ids.length > 1 && (
        <>
          <Line label={t('control.builder.inspector.visMatchLabel')} size="s">
            <Select
              value={match}
              options={[
                { value: 'all', label: t('control.builder.inspector.visMatchAll') },
                { value: 'any', label: t('control.builder.inspector.visMatchAny') },
              ]}
              onChange={(next) => set(ids, next)}
            />
          </Line>
          <p className="ui-section-hint">
            {t(
              match === 'any'
                ? `control.studio.showWhen.anyHelp.${subject}`
                : `control.studio.showWhen.allHelp.${subject}`,
            )}
          </p>
        </>
      )}
      {known?.kind === 'custom' && (
        <p className="ui-section-hint">{t('control.builder.simpleVis.replaceHelp')}</p>
      )}
      {!mixed && <TryItLink condition={value} car={car} />}
      {ids.length > 0 && ids.length < MOST_ROWS && (
        <Button size="s" icon="plus" onClick={add}>
          {t('control.builder.inspector.visibilityAdd')}
        </Button>
      )}
    </div>
  );
}

/**
 * The key shows just an icon, so `n` goes into its label to tell the rows apart.
 */
function RemoveKey({ n, onRemove }: { n: number; onRemove: () => void }) {
  const t = useTranslate();
  return (
    <Button
      kind="quiet"
      size="s"
      icon="x"
      label={t('control.builder.simpleVis.remove', { n })}
      onClick={onRemove}
    />
  );
}
