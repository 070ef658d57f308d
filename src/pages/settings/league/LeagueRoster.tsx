/*
 * Shows the league's drivers as a table in which numbers and teams from a season can stand in for
 * the league's own. The component passes rows, selection and presses to `Table`, while
 * `rosterColumns` decides what each cell shows and how it sorts. It holds no state: the open
 * driver, the busy flag and the actions all belong to the parent. Display values come from
 * `rosterValues.ts`, so sorting and cells draw on the same result.
 */
import { useMemo } from 'react';
import type { LeagueRosterEntry } from '#common/domain/bridge/league.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { type Column, Table } from '../../core/ui/Table.tsx';
import { DriverPhoto, PhotoPill } from './DriverPhoto.tsx';
import {
  type DisplayValue,
  profileStatus,
  rosterDisplayValues,
  rosterName,
  type SeasonEntries,
} from './rosterValues.ts';
import './leagueTexts.ts';

interface Props {
  roster: readonly LeagueRosterEntry[];
  /**
   * Null when there is no season to take values from; it is passed on as it is to
   * `rosterDisplayValues`.
   */
  season: SeasonEntries | null;
  /**
   * The `custId` of the driver whose row is marked; null matches no row.
   */
  openId: number | null;
  onOpen: (custId: number) => void;
  /** Absent for who may only look. */
  onInvite?: ((custId: number) => void) | undefined;
  onRemove?: ((driver: LeagueRosterEntry) => void) | undefined;
  /**
   * Disables the two tools in each row; opening a driver stays possible meanwhile.
   */
  busy: boolean;
}

/** The league's drivers; a press opens one beside the table. */
export function LeagueRoster({ roster, season, openId, onOpen, onInvite, onRemove, busy }: Props) {
  const t = useTranslate();
  // The columns are rebuilt when one of the listed values changes. Callbacks that the parent
  // creates anew on each render would undo the memo.
  const columns = useMemo(
    () => rosterColumns(t, season, busy, onInvite, onRemove),
    [t, season, busy, onInvite, onRemove],
  );
  return (
    <Table
      label={t('control.settings.league.view.roster')}
      columns={columns}
      rows={roster}
      keyOf={({ custId }) => custId}
      nameOf={rosterName}
      lookOf={({ custId }) => (custId === openId ? 'sel on' : '')}
      isCurrent={({ custId }) => custId === openId}
      onPick={({ custId }) => onOpen(custId)}
      movesAtOnce
    />
  );
}

/**
 * Calls no hooks, so it can run inside `useMemo`. A further parameter here must also join that
 * dependency list, or the table keeps columns built from an old value.
 */
function rosterColumns(
  t: Translate,
  season: SeasonEntries | null,
  busy: boolean,
  onInvite: Props['onInvite'],
  onRemove: Props['onRemove'],
): Column<LeagueRosterEntry>[] {
  // Marks a value taken from the season with its own look and an explaining title. Otherwise an
  // empty value becomes a dash. The test id exists on season values alone, so its presence tells
  // where a value came from.
  const seasonValue = ({ value, fromSeason }: DisplayValue, titleKey: string, testId: string) =>
    fromSeason ? (
      <span className="lp-season" title={t(titleKey)} data-testid={testId}>
        {value}
      </span>
    ) : (
      value || '–'
    );
  return [
    { key: 'photo', head: '', cell: (driver) => <DriverPhoto driver={driver} /> },
    {
      key: 'number',
      head: '#',
      align: 'r',
      // Sorts as numbers, so '7' comes before '42', which as text would be the other way round. An
      // empty text gives 0 and a text like 'A1' gives NaN; `||` turns both into null, and a driver
      // numbered '0' as well.
      sort: (driver) => Number(rosterDisplayValues(driver, season).number.value) || null,
      cell: (driver) =>
        seasonValue(
          rosterDisplayValues(driver, season).number,
          'control.settings.league.fromSeason.numberTitle',
          `lp-season-number-${driver.custId}`,
        ),
    },
    {
      key: 'name',
      head: t('control.settings.league.col.name'),
      look: 'name',
      sort: rosterName,
      // The `custId` stands beside the name and so tells drivers of the same name apart.
      cell: (driver) => (
        <span data-testid={`lp-row-${driver.custId}`}>
          {rosterName(driver)} <small className="ui-faint">{driver.custId}</small>
        </span>
      ),
    },
    {
      key: 'team',
      head: t('control.settings.league.col.team'),
      look: 'soft',
      from: 560,
      cell: (driver) =>
        seasonValue(
          rosterDisplayValues(driver, season).team,
          'control.settings.league.fromSeason.title',
          `lp-season-team-${driver.custId}`,
        ),
    },
    {
      key: 'country',
      head: t('control.settings.league.col.country'),
      from: 640,
      // An empty `stubCountry` gives way to the profile's nationality; a driver without a profile
      // ends at the dash.
      cell: ({ context, profile }) => context.stubCountry || profile?.nationality || '–',
    },
    {
      key: 'profile',
      head: t('control.settings.league.col.profile'),
      from: 480,
      // 'open' gets a dash rather than a badge. Every other status becomes part of the text key,
      // so a new status needs a text of its own.
      cell: (driver) => {
        const status = profileStatus(driver);
        return status === 'open' ? '–' : <Badge>{t(`control.settings.league.profile.${status}`)}</Badge>;
      },
    },
    {
      key: 'photoState',
      head: t('control.settings.league.col.photo'),
      from: 720,
      cell: (driver) => <PhotoPill driver={driver} />,
    },
    ...(onInvite && onRemove
      ? [
          {
            key: 'tools',
            head: '',
            align: 'r' as const,
            // The column exists only if both callbacks are given; with just one of them there are
            // no tools at all. Inviting needs the `custId` alone, while removing hands over the
            // whole driver, so the receiver also has the name.
            cell: (driver: LeagueRosterEntry) => (
              <span className="lp-tools">
                <Button
                  kind="quiet"
                  size="s"
                  icon="link"
                  disabled={busy}
                  label={`${t('control.settings.league.invite')}: ${rosterName(driver)}`}
                  onClick={() => onInvite(driver.custId)}
                />
                <Button
                  kind="quiet"
                  size="s"
                  icon="x"
                  disabled={busy}
                  label={`${t('control.settings.league.remove')}: ${rosterName(driver)}`}
                  onClick={() => onRemove(driver)}
                />
              </span>
            ),
          },
        ]
      : []),
  ];
}
