/*
 * Lets the operator rename and recolour the classes found in the live standings. `classesOf` boils
 * the standings down to a sorted list, and `isSame` tells whether that list really differs from
 * the last one. Edits go straight to the overlay client under the class id; no copy is kept here.
 * A note also counts the cars whose class or division has been set.
 */
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { SeriesEditor } from '../setups/SeriesEditor.tsx';
import { RosterExclusions } from './RosterExclusions.tsx';
import { rosterRows, useRosterCsv } from './rosterCsv.ts';
import './rosterTexts.ts';
import './roster.css';

interface ClassList {
  readonly classes: readonly { readonly id: number; readonly name: string; readonly colour: string }[];
  readonly custIds: readonly number[];
  /**
   * Counts cars that have a division, not different divisions: three cars in two divisions give 3.
   */
  readonly divisions: number;
}

const classesOf = ({ cars }: StandingsPayload): ClassList => {
  // Cars of one class share an entry, and the last of them decides its name and colour.
  const byId = new Map(
    cars.map(({ classId: id, className: name, classColor: colour }) => [id, { id, name, colour }]),
  );
  // Sorting takes the running order out of the result, so an overtake leaves it equal. The id
  // settles ties between classes of the same name.
  return {
    classes: [...byId.values()].sort((a, b) => a.name.localeCompare(b.name) || a.id - b.id),
    custIds: cars.map(({ custId }) => custId).sort((a, b) => a - b),
    divisions: cars.filter(({ division }) => division).length,
  };
};
/**
 * Comparing as text works because both lists are built by `classesOf`, with the same order of keys
 * and entries.
 */
const isSame = (a: ClassList, b: ClassList) => JSON.stringify(a) === JSON.stringify(b);

/** How the classes are called and coloured on air, and who isn't shown at all. */
export function ClassesPane() {
  return (
    <div className="set-section">
      <SeriesEditor />
      <ClassNamesSettings />
      <RosterExclusions />
    </div>
  );
}

export function ClassNamesSettings() {
  const t = useTranslate();
  const found = useTopic('standings', classesOf, isSame);
  // Until standings have arrived the defaults give an empty list and no note.
  const { classes = [], custIds = [], divisions: n = 0 } = found ?? {};
  // `flatMap` drops roster rows without a class, as an empty array adds nothing. With 4 and 9
  // listed and 3, 4 and 9 in the session, `cars` below is 2.
  const listed = new Set(rosterRows(useRosterCsv()).flatMap((row) => (row.carClass ? row.custId : [])));
  /** Their class comes from the operator's own list. */
  const cars = custIds.filter((custId) => listed.has(custId)).length;
  const client = getOverlayHubClient();
  // The colour field takes six hex digits after the hash. Any other class colour, `#fff` for
  // example, is shown as the grey `#888888`, and a committed value of another form isn't sent. The
  // reset button sends null instead of a colour.
  return (
    <Line
      size="l"
      label={t('control.settings.roster.classNames.label')}
      hint={t('control.settings.roster.classNames.hint')}
    >
      {(cars > 0 || n > 0) && (
        <p className="set-note">
          {t('control.settings.roster.classCsv', {
            cars,
            divisions: n > 0 ? t('control.settings.roster.classCsvDiv', { n }) : '',
          })}
        </p>
      )}
      {classes.length === 0 && <p className="set-note">{t('control.settings.roster.classNames.empty')}</p>}
      {classes.map(({ id, name, colour }) => (
        <div key={id} className="set-classrow">
          <ClassNameInput classId={id} current={name} />
          <ColourField
            label={t('control.settings.roster.classColorTitle', { name })}
            value={/^#[\da-f]{6}$/i.test(colour) ? colour : '#888888'}
            onCommit={(next) => /^#[\da-f]{6}$/i.test(next) && client.setClassColor(id, next)}
          />
          <Button
            kind="quiet"
            icon="arrow-back-up"
            label={t('control.settings.roster.classColorReset')}
            onClick={() => client.setClassColor(id, null)}
          />
        </div>
      ))}
    </Line>
  );
}

function ClassNameInput({ classId, current }: { classId: number; current: string }) {
  // Text of nothing but blanks is sent as null, so a class can't be given an empty name.
  const t = useTranslate();
  return (
    <TextField
      className="set-classname-inp"
      label={t('control.settings.roster.classNameAria', { name: current })}
      placeholder={current}
      value={current}
      maxLength={128}
      onCommit={(text) => getOverlayHubClient().setClassName(classId, text.trim() || null)}
    />
  );
}
