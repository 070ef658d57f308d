import equal from 'fast-deep-equal';
import { useEffect, useState } from 'react';
import { isRecord } from '#common/lib/isRecord.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { askForWebData } from '../../../core/server/fetchAnswer.ts';

export interface SeriesStandingRow {
  readonly pos: number;
  readonly name: string;
  readonly wins: number;
  readonly points: number;
  /** 0 when not known. */
  readonly custId: number;
  /** Only leagues have numbers of their own. */
  readonly carNumber: string | null;
}

export interface SeriesTable {
  readonly seasonName: string;
  readonly rows: readonly SeriesStandingRow[];
}

const SHOWN = 15;
const noTable: SeriesTable = { seasonName: '', rows: [] };

/** The championship that this race counts for: the league's, else the series' in the class of the followed car. */
export function useSeriesStandings(): SeriesTable {
  const event = useTopic(
    'session',
    ({ leagueId, seriesId, subSessionId }) => ({ leagueId, seriesId, subSessionId }),
    equal,
  );
  const focused = useTopic('director', ({ focusedCarIdx }) => focusedCarIdx);
  const classId =
    useTopic('standings', ({ cars }) => {
      const car = cars.find(({ carIdx }) => carIdx === focused) ?? cars[0];
      return car?.iracingClassId ?? car?.classId;
    }) ?? 0;
  const path = standingsPath(event?.leagueId ?? 0, event?.seriesId ?? 0, classId);
  const [told, setTold] = useState({ path, table: noTable });
  useEffect(() => {
    if (!path) {
      setTold({ path, table: noTable });
      return;
    }
    let gone = false;
    async function ask(from: string): Promise<void> {
      const { answer, wait } = await askForWebData(from);
      if (gone) return;
      // The one on air stays there while a newer one can't be had for a moment.
      setTold((last) => (wait && last.path === from ? last : { path: from, table: readTable(answer) }));
      await wait?.();
      if (wait && !gone) await ask(from);
    }
    void ask(path);
    return () => {
      gone = true;
    };
    // The next race of an evening has the points of the one before.
  }, [path, event?.subSessionId]);
  return told.table;
}

/** Null when there is nothing to ask for. */
export function standingsPath(leagueId: number, seriesId: number, classId: number): string | null {
  if (leagueId > 0) return `/api/iracing/league-standings?league_id=${leagueId}&top=${SHOWN}`;
  if (!(seriesId > 0 && classId > 0)) return null;
  return `/api/iracing/standings?series_id=${seriesId}&car_class_id=${classId}&top=${SHOWN}`;
}

/** Leagues and series name the same things differently. */
export function readTable(answer: Readonly<Record<string, unknown>> | null): SeriesTable {
  if (!Array.isArray(answer?.standings)) return noTable;
  const { season, standings } = answer;
  return {
    seasonName: isRecord(season) ? text(season.seasonName) : '',
    rows: standings.filter(isRecord).map((row) => ({
      pos: number(row.position ?? row.rank),
      name: text(row.driver ?? row.name),
      wins: number(row.wins),
      points: number(row.points),
      custId: number(row.custId),
      carNumber: text(row.carNumber) || null,
    })),
  };
}

const text = (value: unknown) => (typeof value === 'string' ? value.trim() : '');
const number = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : 0);
