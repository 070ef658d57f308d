import { useMemo } from 'react';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { useLettersInRow, useNameRuler } from '../../kit/useNameInRoom.ts';
import { CREW_SIGN } from './championshipTable.ts';
import { initialsAmong, surnamesAmong } from './surnamesAmong.ts';

interface Place {
  themeId: string;
  /** Px for each crew. */
  room: number;
  size: number;
}

/** In parts of the type size: narrower letters can't be read. */
const LEAST_LETTER = 0.38;

/** Those who share a car, by their whole names where all crews have room for them, else by initials or surnames. */
export function useCrewNames(
  rows: readonly Pick<DriverStandingsRow, 'displayName'>[],
  { themeId, room, size }: Place,
): (crew: string) => string {
  const wide = useNameRuler(themeId);
  const most = useLettersInRow(themeId)(room, size, LEAST_LETTER);
  return useMemo(() => {
    const people = rows.flatMap(({ displayName }) => peopleIn(displayName));
    const forms = [wholeName, initialsAmong(people), surnamesAmong(people)].map(
      (form) => (crew: string) => peopleIn(crew).map(form).join(CREW_SIGN),
    );
    const fits = (form: (crew: string) => string) =>
      rows.every(({ displayName }) => wide(form(displayName), 'is-narrow') <= most);
    return forms.find(fits) ?? forms.at(-1) ?? String;
  }, [rows, wide, most]);
}

const wholeName = ({ displayName }: { displayName: string }) => displayName;

const peopleIn = (crew: string) => crew.split(CREW_SIGN).map((displayName) => ({ displayName }));
