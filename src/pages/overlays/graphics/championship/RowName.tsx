import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { namesakesAmong } from '../../../core/drivers/useNamesakes.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { ListName } from '../../kit/ListName.tsx';

interface Props {
  name: string;
  isSurname?: boolean;
  size?: number;
  /** See `ListName`. */
  of?: string;
  className?: string;
}

/** A driver's cell in a list of the season, of whom not everybody need be in the race. */
export function RowName(cell: Props) {
  return <ListName {...cell} hasNamesake={useSeasonNamesakes()(cell.name)} />;
}

type Drivers = readonly Pick<DriverStandingsRow, 'displayName'>[];

/** Whether somebody else in the championship has the driver's surname. */
export function useSeasonNamesakes(): (name: string) => boolean {
  return namesakesOf(useTopic('championship', ({ standings }) => standings?.drivers) ?? nobody);
}

const nobody: Drivers = [];
/** Each row of a list asks. */
const namesakesOf = oncePer((drivers: Drivers) =>
  namesakesAmong(drivers.map(({ displayName }) => displayName)),
);
