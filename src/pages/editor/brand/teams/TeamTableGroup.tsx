/*
 * Lists the open look's team rows and turns what is done to them into edits of its team table. The
 * helpers for the table answer a new one, which goes to the editor through one shared setter that
 * also clears an old fault. Logos from files take longer: a row is remembered, the one hidden file
 * input is opened, and the result is put into the table as it is by then. Without rows, ready-made
 * tables are offered as buttons; with rows they move into a select, beside palettes and badges for
 * the whole table.
 */
import '../brandTexts.ts';
import '../brand.css';
import { useRef, useState } from 'react';
import { themeLimits } from '#common/document/theme/validateThemeDoc.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { defaultTeamTable, type TeamTable } from '#common/domain/themes/state.ts';
import { lastTopicPayload } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { useTriedChoices } from '../../../core/ui/rehearsal.ts';
import { Select } from '../../../core/ui/Select.tsx';
import { lastFile } from '../../../core/ui/useFileReading.ts';
import { logoToPng } from '../../../forms/kit/logoToPng.ts';
import { refusedLogoText } from '../../../forms/kit/refusedLogoText.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { teamPalettes } from './palettes.ts';
import { TeamRow } from './TeamRow.tsx';
import {
  addTeam,
  badgeTeams,
  changeTeam,
  paintTeams,
  removeTeam,
  sampleTeams,
  type TeamRowId,
  teamRows,
} from './teamTable.ts';
import './teams.css';

/** Larger than any graphic shows it, and small enough for forty teams. */
const logoSize = { maxW: 256, maxH: 256, maxBytes: themeLimits.otherLogo } as const;

/** Colours and logos of teams and single cars. Without rows of its own a look shows those on air. */
export function TeamTableGroup() {
  const t = useTranslate();
  const editor = useLookEditor();
  const table = useLook((look) => look.teamTable);
  // A missing table and one without rows both give an empty list. That is why the badge and the
  // reset go by the table, but the empty hint and the ready tables go by the rows.
  const rows = teamRows(table);
  // Set when a logo can't be taken, and cleared by the next change that goes through set.
  const [fault, setFault] = useState<string | null>(null);
  const chooser = useRef<HTMLInputElement>(null);
  // The row that the file chooser was opened for. One input serves all rows, so its change event
  // can't tell which row asked.
  const [target, setTarget] = useState<TeamRowId | null>(null);

  // An undefined table, as from a ready table that isn't found, clears the fault but edits
  // nothing. Going back to the inherited table is not done here, since that has to take teamTable
  // out of the look.
  const set = (next: TeamTable | undefined, mark?: string) => {
    setFault(null);
    if (next) editor.edit({ teamTable: next }, mark);
  };
  /** Of the table as it is now, since a logo takes its time. */
  const change = (row: TeamRowId, fields: Parameters<typeof changeTeam>[2], mark?: string) =>
    set(changeTeam(editor.draft.teamTable, row, fields), mark);
  // The choices bound here are the edits themselves, so a press has only to call the one it is
  // given.
  const { bind } = useTriedChoices<() => void>((press) => press(), true);
  const takeLogo = async (file: File, row: TeamRowId) => {
    // Read before the wait, because editor.draft can belong to another look once the file has been
    // read.
    const { id } = editor.draft;
    try {
      // The name is made of look, kind and key, so files for different rows don't share one. If
      // the row is renamed or removed during the wait, changeTeam finds no row with the old key
      // and the logo is dropped.
      const logo = await lastFile(`${id} ${row.kind} ${row.key}`, logoToPng(file, logoSize));
      // Another look may have been opened in the meantime.
      if (editor.draft.id === id) change(row, { logo });
    } catch (error) {
      // Where there are no words for this very error, the general message about reading is shown.
      setFault(refusedLogoText(t, error) ?? t('control.themes.logoErrRead'));
    }
  };

  return (
    <PanelSection title={t('control.te.teamGroup')} hint={t('control.te.teamGroupHint')}>
      <div className="bd-scope">
        <Badge tone={table ? 'ready' : 'plain'}>
          {t(table ? 'control.te.scope.overridden' : 'control.te.scope.inherited')}
        </Badge>
        <span>{t(table ? 'control.te.team.carried' : 'control.te.team.inherited')}</span>
        {table && (
          <Button kind="quiet" size="s" onClick={() => editor.edit(({ teamTable: _, ...look }) => look)}>
            {t('control.te.scope.resetInherited')}
          </Button>
        )}
      </div>
      {rows.length === 0 && <p className="bd-hint">{t('control.te.teamEmpty')}</p>}
      {rows.map((row) => (
        <TeamRow
          key={`${row.kind}:${row.key}`}
          row={row}
          onChange={(fields, mark) => change(row, fields, mark)}
          onTry={(fields) => editor.rehearse(fields && (() => change(row, fields)))}
          onRemove={() => set(removeTeam(table, row))}
          onChooseLogo={() => {
            // The picker answers in a later event. By then a render has given the input's handler
            // this row as its target.
            setTarget(row);
            chooser.current?.click();
          }}
        />
      ))}
      <input
        ref={chooser}
        hidden
        type="file"
        accept="image/png,image/jpeg,image/webp,image/svg+xml"
        onChange={({ target: input }) => {
          // The file has to be taken out before the value is cleared below, because clearing also
          // empties the input's list of files.
          const file = input.files?.[0];
          if (file && target) void takeLogo(file, target);
          // The same file can be chosen again.
          input.value = '';
        }}
      />
      {fault && <Message>{fault}</Message>}
      <div className="bd-end">
        <Button
          size="s"
          icon="plus"
          onClick={() =>
            set(
              addTeam(
                table,
                carsNow().map(({ carNumber }) => carNumber),
              ),
            )
          }
        >
          {t('control.te.teamAdd')}
        </Button>
        {rows.length === 0 &&
          ready.map(({ labelKey, hintKey, table: make }) => (
            <Button
              key={labelKey}
              kind="quiet"
              size="s"
              title={hintKey && t(hintKey)}
              {...bind(() => set(make()), labelKey)}
            >
              {t(labelKey)}
            </Button>
          ))}
      </div>
      {rows.length > 0 && (
        <div className="bd-end bd-all">
          <Select
            size="s"
            label={t('control.te.applyPalette')}
            value=""
            options={[
              { value: '', label: t('control.te.applyPalette'), disabled: true },
              ...teamPalettes.map(({ id, labelKey }) => ({ value: id, label: t(labelKey) })),
            ]}
            onChange={(id) => {
              // The select's value stays fixed, so it works as a menu: a choice is applied once,
              // and the same palette can be chosen again after rows were added or recoloured.
              const palette = teamPalettes.find((one) => one.id === id);
              if (palette) set(paintTeams(table, palette.colours));
            }}
          />
          <Button size="s" icon="wand" {...bind(() => set(badgeTeams(table)), 'badges')}>
            {t('control.te.genAllBadges')}
          </Button>
          <Select
            size="s"
            label={t('control.studio.teams.replace')}
            value=""
            options={[
              { value: '', label: t('control.studio.teams.replace'), disabled: true },
              ...ready.map(({ labelKey }) => ({ value: labelKey, label: t(labelKey) })),
            ]}
            onChange={(key) => set(ready.find(({ labelKey }) => labelKey === key)?.table())}
          />
        </div>
      )}
    </PanelSection>
  );
}

interface ReadyTable {
  /**
   * Also the React key, the value in the select and the name given to bind, so two ready tables
   * must not share one.
   */
  readonly labelKey: string;
  /**
   * Only the buttons show it, as their tooltip; the select has no place for it.
   */
  readonly hintKey?: string;
  /**
   * A function, so that the cars are looked up when the table is wanted and not when the module
   * loads.
   */
  readonly table: () => TeamTable;
}

/** Tables to begin with. Beside rows of one's own they stand further away: they take their place. */
const ready: readonly ReadyTable[] = [
  { labelKey: 'control.te.teamReset', table: () => defaultTeamTable },
  {
    labelKey: 'control.te.fillDemo',
    hintKey: 'control.te.fillDemoHint',
    // With no cars on air, or none that names a team, sampleTeams turns to the demo field, so this
    // still gives rows.
    table: () => sampleTeams(carsNow(), teamPalettes[0]?.colours ?? []),
  },
];

/** Of the race in the pictures. */
function carsNow(): readonly StandingsCar[] {
  // Reads the last payload without subscribing, so new standings don't render the group again.
  // Before there is one the list is empty, and addTeam then counts up from 1 to a free number.
  return lastTopicPayload('standings')?.cars ?? [];
}
