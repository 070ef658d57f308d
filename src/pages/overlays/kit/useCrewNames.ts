import { useMemo } from 'react';
import { initialsAmong, surnamesAmong } from './surnamesAmong.ts';
import { useLettersInRow, useNameRuler } from './useNameInRoom.ts';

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
  crews: readonly string[],
  { themeId, room, size }: Place,
): (crew: string) => string {
  const wide = useNameRuler(themeId);
  const most = useLettersInRow(themeId)(room, size, LEAST_LETTER);
  // Most that is told of the cars doesn't change their crews.
  const listed = crews.join('\n');
  return useMemo(() => {
    const all = listed.split('\n');
    const people = all.flatMap((crew) => crew.split(betweenDrivers)).map((displayName) => ({ displayName }));
    const forms = [wholeName, initialsAmong(people), surnamesAmong(people)].map(
      (form) => (crew: string) => eachOfCrew(crew, (displayName) => form({ displayName })),
    );
    const fits = (form: (crew: string) => string) =>
      all.every((crew) => wide(form(crew), 'is-narrow') <= most);
    return forms.find(fits) ?? forms.at(-1) ?? String;
  }, [listed, wide, most]);
}

const wholeName = ({ displayName }: { displayName: string }) => displayName;

const betweenDrivers = / [/·] /;

/** "Kim Ek / Bo Li", each of them in the form. */
export function eachOfCrew(crew: string, form: (name: string) => string): string {
  return crew
    .split(/( [/·] )/)
    .map((part, index) => (index % 2 === 0 ? form(part) : part))
    .join('');
}
