/*
 * Shows the settings line where classes, numbered cars and drivers without a number are hidden,
 * and writes each choice through setExcludedEntities. The field and the results come from live
 * topics and the stored choice from the scene, and the functions of exclusionRows.ts turn them
 * into rows. Since hidden cars are missing from the topics, useHiddenCars keeps what was seen
 * under two shared keys and feeds it back as extra results. It writes in an effect what a later
 * render reads.
 */
import { useEffect } from 'react';
import type { ResultsPayload, StandingsPayload } from '#common/domain/live/payloads.ts';
import type { ExcludedEntities } from '#common/domain/scene/switches.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { keep, kept } from '../../core/ui/useKeptState.ts';
import {
  type FieldCar,
  type NamedResult,
  rosterExclusionByDriver,
  rosterExclusionByNumber,
  suggestedHides,
} from './exclusionRows.ts';
import './rosterTexts.ts';
import './roster.css';

/**
 * Narrowed to what the rows need, so that a change in anything else about a car leaves two
 * selections equal under isSame.
 */
const fieldOf = ({ cars }: StandingsPayload): FieldCar[] =>
  cars.map(({ carNumber, custId, driverName, classId, className, isSpectator }) => ({
    carNumber,
    custId,
    driverName,
    classId,
    className,
    isSpectator,
  }));
/**
 * A driver with rows in two sessions comes out twice. The row builders cope with that, by a map
 * keyed by number or by taking the first match.
 */
const resultsOf = ({ sessionResults }: ResultsPayload): NamedResult[] =>
  sessionResults.flatMap(({ rows }) =>
    rows.map(({ carNumber, custId, driverName }) => ({ carNumber, custId, driverName })),
  );
/**
 * One shared array, because cars is a dependency of the effect in useHiddenCars: a fresh one on
 * each render would run that effect each time while there are no standings.
 */
const none: readonly FieldCar[] = [];
const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

/** Cars and classes that no graphic shows: a camera car, race control, another split's class. */
export function RosterExclusions() {
  const t = useTranslate();
  const cars = useTopic('standings', fieldOf, isSame) ?? none;
  const excluded = useSceneValue((config) => config.excludedEntities);
  // The order decides whose name is used: by number the last named entry wins, here the kept one,
  // and by driver the first, here the live result.
  const results = [...(useTopic('results', resultsOf, isSame) ?? []), ...useHiddenCars(cars, excluded)];
  const { setters } = useSceneControls();

  const change = (patch: Partial<ExcludedEntities>) => {
    // The patch replaces whole lists and leaves the other ones as stored. An empty custIds is
    // dropped instead of written: unticking the last driver of [9] hands on an object without that
    // key.
    const { custIds = [], ...others } = { ...excluded, ...patch };
    setters.setExcludedEntities({ ...others, ...(custIds.length > 0 && { custIds }) });
  };
  const keepNumbers = (on: boolean) => {
    const { drivers, classes, custIds } = excluded;
    // Built from the single lists and not spread from excluded, so that switching off leaves
    // keepIracingPositions out; a spread would carry the old true along. Inside this function the
    // name kept hides the imported one.
    const kept = { drivers, classes, ...(custIds?.length && { custIds }) };
    setters.setExcludedEntities({ ...kept, ...(on && { keepIracingPositions: true }) });
  };

  // The cars of a class share one entry, and the name is that of the last of them in the field.
  const classNames = new Map(cars.map(({ classId, className }) => [classId, className]));
  // A hidden class that has no car in the field takes the name kept for it: 74 becomes GT4, or #74
  // if it was not seen before.
  const seenClasses = kept(SEEN_CLASSES, noNames);
  for (const id of excluded.classes)
    if (!classNames.has(id)) classNames.set(id, seenClasses.get(id) ?? `#${id}`);
  // Filtered after the stored classes are added, so an ID of 0 or below gets no row even when it
  // is stored.
  const classes = [...classNames].filter(([id]) => id > 0).sort(([, a], [, b]) => a.localeCompare(b));
  const byNumber = rosterExclusionByNumber(cars, results, excluded);
  const byDriver = rosterExclusionByDriver(cars, results, excluded);
  const suggested = suggestedHides(cars, excluded);
  const watching = new Set(cars.filter((car) => car.isSpectator).map(({ carNumber }) => carNumber));
  const say = (key: string, vars?: Record<string, number>) =>
    t(`control.settings.roster.exclude.${key}`, vars);

  return (
    <Line size="l" label={say('label')} hint={say('hint')} className="set-excl">
      {/* One that is hidden from another evening may be all that races today. */}
      {(classes.length > 1 || excluded.classes.length > 0) && (
        <fieldset>
          <legend>{say('classes')}</legend>
          {classes.map(([id, name]) => (
            <Check
              key={id}
              checked={excluded.classes.includes(id)}
              onChange={(on) => change({ classes: toggled(excluded.classes, id, on) })}
            >
              {name}
            </Check>
          ))}
        </fieldset>
      )}
      {byNumber.length > 0 && (
        <fieldset>
          <legend>{say('cars')}</legend>
          {byNumber.map(({ num, names, stored }) => {
            // Cars with an empty number and no driver ID share one row, so a tick there would name
            // no single car. The box therefore opens only to clear a blank that is already stored.
            const isBlank = num.trim() === '';
            const tags = [
              watching.has(num) && 'official',
              isBlank && (stored ? 'blankStored' : 'noNumber'),
              !isBlank && names.length > 1 && 'sharedNumber',
            ].filter((tag) => tag !== false);
            return (
              <Check
                key={num}
                checked={stored}
                disabled={isBlank && !stored}
                onChange={(on) => change({ drivers: toggled(excluded.drivers, num, on) })}
              >
                <b>{isBlank ? say('blankNumber') : `#${num}`}</b> {names.join(', ')}
                {tags.map((tag) => (
                  <small key={tag}>{say(tag)}</small>
                ))}
              </Check>
            );
          })}
        </fieldset>
      )}
      {byDriver.length > 0 && (
        <fieldset>
          <legend>{say('noNumberCars')}</legend>
          {byDriver.map(({ custId, name, stored }) => (
            <Check
              key={custId}
              checked={stored}
              onChange={(on) => change({ custIds: toggled(excluded.custIds ?? [], custId, on) })}
            >
              <b>{say('blankNumber')}</b> {name} <small>{say('byDriver')}</small>
            </Check>
          ))}
        </fieldset>
      )}
      {suggested.length > 0 && (
        <p className="set-note">
          {say('suggestNote', { count: suggested.length })}
          <Button size="s" onClick={() => change({ drivers: [...excluded.drivers, ...suggested] })}>
            {say('hideSuggested', { count: suggested.length })}
          </Button>
        </p>
      )}
      {byNumber.length + byDriver.length + classes.length === 0 && <p className="set-note">{say('empty')}</p>}
      <div className="set-excl-keep">
        <span>{say('keepNumbers')}</span>
        <Toggle
          label={say('keepNumbers')}
          on={excluded.keepIracingPositions === true}
          onChange={keepNumbers}
        />
        <p className="set-note">{say('keepNumbersHint')}</p>
      </div>
    </Line>
  );
}

const SEEN = 'league.seenCars';
const SEEN_CLASSES = 'league.seenClasses';
const noNames: ReadonlyMap<number, string> = new Map();

/** The service tells no page of hidden cars: the names of their drivers and classes are those of before. */
function useHiddenCars(
  cars: readonly FieldCar[],
  { drivers, custIds = [] }: ExcludedEntities,
): NamedResult[] {
  // Read while rendering but written after it, so when a car vanishes from the field its entry
  // from the render before is still there.
  const seen = kept<readonly NamedResult[]>(SEEN, []);
  useEffect(() => {
    // Whoever is in the field now replaces their earlier entry, so a driver who has changed
    // numbers isn't kept under both. A missing ID counts as 0, and one car with ID 0 thus
    // displaces the kept entries without an ID.
    const now = new Set(cars.map(({ custId }) => custId));
    const names = cars.map(({ classId, className }) => [classId, className] as const);
    // The current names come after the kept ones, so a renamed class takes its new name.
    keep(SEEN_CLASSES, new Map([...kept(SEEN_CLASSES, noNames), ...names]));
    keep(SEEN, [
      ...cars,
      ...kept<readonly NamedResult[]>(SEEN, []).filter((car) => !now.has(car.custId ?? 0)),
    ]);
  }, [cars]);
  // Only entries that are still excluded pass. Without this, each car ever kept would get a row by
  // its number.
  return seen.filter(({ carNumber, custId = 0 }) => drivers.includes(carNumber) || custIds.includes(custId));
}

/**
 * Takes the item out before adding it at the end, so ticking twice leaves no duplicate: 74
 * switched on in [74, 80] gives [80, 74].
 */
function toggled<T>(list: readonly T[], item: T, on: boolean): T[] {
  const others = list.filter((one) => one !== item);
  return on ? [...others, item] : others;
}
