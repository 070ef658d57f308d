/*
 * Shows the standings of one championship as a table and saves them to files. The store is counted
 * with its qualifiers, the result passes through the naming hook, and is then split into groups,
 * of which the operator looks at one. A long table is folded to its first rows until it is opened.
 * The picture is taken from the rendered table, so saving it opens the fold for a moment, while
 * the CSV and JSON files are made from the standings themselves.
 */
import { useMemo, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { EditedChampionship } from '#common/domain/bridge/championships.ts';
import { isOfficialSeason } from '#common/league/points/liveRound.ts';
import { missedPlayoff } from '#common/league/points/ranking.ts';
import { roundsRun } from '#common/league/points/roundsRun.ts';
import { rowAtCut } from '#common/league/points/rowAtCut.ts';
import { standingsWithQualifiers } from '#common/league/points/standings.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { MenuButton } from '../../core/ui/Menu.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { type Column, Table } from '../../core/ui/Table.tsx';
import { showToast } from '../../core/ui/toasts.ts';
import { champPlaceText } from '../../logic/race/championshipBubble.ts';
import { saveStandings, saveStandingsPicture } from './championshipFiles.ts';
import { championshipStandingsGroups, type StandingsGroup } from './standingsGroups.ts';
import './championshipTexts.ts';
import { useStandingsAsNamed } from './useStandingsAsNamed.ts';

interface Props {
  championship: EditedChampionship;
  /** Drivers may qualify from these. */
  all: Readonly<Record<string, ChampionshipStore>>;
}

/** What lies below stays in sight. */
const SHORT_LENGTH = 10;

/**
 * Pairs a driver with his rank inside the group, which can differ from the driver's own rank.
 */
type Row = StandingsGroup['rows'][number];

/** How the championship stands, as the graphics on air show it. */
export function StandingsBlock({ championship, all }: Props) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const { theme } = useTheme();
  const table = useRef<HTMLDivElement>(null);
  const [chosen, choose] = useState('overall');
  const [showsAll, showAll] = useState(false);
  const { config, rounds } = championship;
  const counted = useMemo(
    () => standingsWithQualifiers(championship, all, null, new Map()),
    [championship, all],
  );
  // Saving, grouping and the search for the cut all use this result and not the raw count, so they
  // agree on the same driver objects.
  const standings = useStandingsAsNamed(counted, championship.id);
  const groups = useMemo(
    () => championshipStandingsGroups(standings, config.points.scoreByClass),
    [standings, config.points.scoreByClass],
  );
  const columns = useMemo(() => standingsColumns(t, locale), [t, locale]);
  // A choice of groups is offered if the season is official or at least one group has a name.
  // Otherwise just the first group stays, and the select is not drawn.
  const offered = isOfficialSeason(config) || groups.some(({ name }) => name) ? groups : groups.slice(0, 1);
  // The chosen key can vanish when the championship changes. The first group is then shown, but
  // the choice is kept and applies again if its group comes back.
  const group = offered.find(({ key }) => key === chosen) ?? offered[0];
  const { name } = config;
  const run = roundsRun(rounds);
  // Before the first round this is empty, which also leaves out the hint beside the heading.
  const after =
    run > 0 ? t(`control.champ.panel.standings.${run === 1 ? 'afterOne' : 'after'}`, { n: run }) : '';
  // This must be the same object as in the rows, since the table compares by identity to mark the
  // cut. The length below follows the cut too: a cut at 16 shows 18 rows, a cut at 4 still shows
  // 10.
  const lastAboveCut = standings.cutLine && rowAtCut(standings.drivers, standings.cutLine);
  // The cut and who is just behind it are what everybody looks for.
  const shortLength = Math.max(SHORT_LENGTH, (standings.cutLine ?? 0) + 2);
  if (!group || group.rows.length === 0)
    return (
      <Empty icon="trophy" fact={t('control.champ.panel.standings.none')}>
        {t('control.champ.panel.standings.noneHint')}
      </Empty>
    );

  return (
    <section aria-label={t('control.champ.panel.standings')}>
      <div className="chp-bar">
        <h3>{t('control.champ.panel.standings')}</h3>
        {after && <span className="chp-hint">{after}</span>}
        {offered.length > 1 && (
          <Select
            size="s"
            label={t('control.champ.panel.standings.group')}
            value={group.key}
            options={offered.map(({ key, kind, name: label }) => ({
              value: key,
              label: label || t(`control.champ.panel.standings.${kind}`),
            }))}
            onChange={choose}
          />
        )}
        <MenuButton
          kind="quiet"
          size="s"
          className="chp-end"
          icon="download"
          label={t('control.champ.panel.saveAs')}
          items={[
            {
              label: t('control.champ.panel.save.csv'),
              // Takes the whole standings, whatever group is chosen and however many rows are
              // shown.
              onSelect: () => saveStandings(name, standings, 'csv'),
            },
            {
              label: t('control.champ.panel.save.json'),
              onSelect: () => saveStandings(name, standings, 'json'),
            },
            {
              label: t('control.champ.panel.save.picture'),
              // flushSync makes React write the opened table to the page before the next line,
              // otherwise the picture would hold the folded rows. The old state is set again
              // before the saving is awaited, so saveStandingsPicture has to take what it needs
              // from the element before it first gives way.
              onSelect: async () => {
                // Whole, also while the table is folded.
                flushSync(() => showAll(true));
                const about = { name, group: group.name, after };
                const saving = table.current && saveStandingsPicture(about, table.current, theme.controlMode);
                showAll(showsAll);
                const isSaved = await saving;
                // A missing table element ends here as well, as a picture that wasn't saved.
                if (!isSaved)
                  showToast({ text: t('control.champ.panel.save.pictureFailed'), isWarning: true });
              },
            },
          ]}
        >
          {t('control.champ.panel.saveAs')}
        </MenuButton>
      </div>
      <div ref={table} className="chp-standings">
        <Table
          label={t('control.champ.panel.standings')}
          columns={columns}
          rows={showsAll ? group.rows : group.rows.slice(0, shortLength)}
          keyOf={({ driver }) => driver.custId}
          nameOf={({ driver }) => driver.displayName}
          lookOf={({ driver }) => (group.kind === 'overall' && driver === lastAboveCut ? 'chp-cut' : '')}
        />
      </div>
      {group.rows.length > shortLength && (
        <Button kind="quiet" size="s" onClick={() => showAll(!showsAll)}>
          {t(`control.champ.panel.standings.${showsAll ? 'less' : 'more'}`, { n: group.rows.length })}
        </Button>
      )}
    </section>
  );
}

/**
 * The formatter is built once for all rows. The caller keeps the columns until the language or the
 * locale changes.
 */
function standingsColumns(t: Translate, locale: string): Column<Row>[] {
  const number = new Intl.NumberFormat(locale);
  return [
    {
      key: 'pos',
      head: t('control.champ.panel.col.pos'),
      look: 'pos',
      align: 'r',
      // The tie was found for the driver's own rank. If he is third overall but first in this
      // group, the mark would be wrong here and is left out.
      cell: ({ rank, driver }) =>
        champPlaceText({ rank, tied: rank === driver.rank ? driver.tied : undefined }),
    },
    { key: 'car', head: '#', align: 'r', cell: ({ driver }) => driver.carNumber },
    {
      key: 'driver',
      head: t('control.champ.panel.col.driver'),
      look: 'name',
      cell: ({ driver }) => driver.displayName,
    },
    {
      key: 'team',
      head: t('control.champ.panel.col.team'),
      look: 'soft',
      from: 420,
      cell: ({ driver }) => driver.team || '–',
    },
    {
      key: 'wins',
      head: t('control.champ.panel.col.wins'),
      align: 'r',
      from: 520,
      // No wins give 0, which shows as a dash and not as a number.
      cell: ({ driver }) => driver.wins || '–',
    },
    {
      key: 'points',
      head: t('control.champ.panel.col.pts'),
      align: 'r',
      // Points are replaced by a dash for a driver who missed the playoff, judged by the same
      // confirmed points that would be shown.
      cell: ({ driver }) => (
        <b>{missedPlayoff(driver, driver.confirmedPoints) ? '–' : number.format(driver.confirmedPoints)}</b>
      ),
    },
  ];
}
