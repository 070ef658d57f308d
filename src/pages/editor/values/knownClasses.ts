// The car classes that an operator can choose: those of the race, or those that are known from before.
import { useEffect, useState } from 'react';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { normalizeSearchText } from '#common/lib/searchText.ts';
import { runningOrder } from '#common/race/carTables.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useStoredState } from '../../core/storage/useStoredState.ts';
import { useTables } from '../data/customData.ts';
import { useLiveSnapshot, useRaceSource } from './liveSnapshot.ts';
import type { CarParams, SubjectId } from './subjects.ts';

export interface ClassEntry {
  readonly classId: number;
  /** None while only the id is known. */
  readonly className?: string;
  readonly classColor?: string;
}

type Classes = readonly ClassEntry[];
const noClasses: Classes = [];

/** `isLive`: they race now. */
export function useKnownClasses(): { readonly classes: Classes; readonly isLive: boolean } {
  const source = useRaceSource();
  const { standings } = useLiveSnapshot(['standings']);
  const racing = source === 'sample' || !standings ? noClasses : classesOf(standings.cars);
  const [remembered, remember] = useStoredState('qor.te.classes.v1', readClasses, JSON.stringify);
  useEffect(() => {
    const next = withRacing(remembered, racing);
    // The classes of the mock race would be offered for ever.
    if (source === 'live' && JSON.stringify(next) !== JSON.stringify(remembered)) remember(next);
  }, [source, racing, remembered, remember]);
  const known = useClassesOfRosters();
  const tables = useTables();
  if (racing.length > 0) return { classes: racing, isLive: true };
  return { classes: mergeClassLists(remembered, known, classesOfTables(tables)), isLive: false };
}

/** Whoever asks for a place in a class begins with one that exists. */
export function withKnownClass(subject: SubjectId, before: CarParams, classes: Classes): CarParams {
  const [first] = classes;
  return subject === 'byClassPosition' && !before.classId && first
    ? { ...before, classId: first.classId }
    : before;
}

/** In the order of their leaders. */
const classesOf = oncePer((cars: readonly StandingsCar[]): Classes => {
  const named = [...runningOrder(cars), ...cars].filter(({ className }) => className.trim() !== '');
  return mergeClassLists(
    named.map(({ classId, className, classColor }) => ({
      classId,
      className,
      ...(classColor && { classColor }),
    })),
  );
});

const MAX_REMEMBERED = 24;

/** The newest first. */
export function withRacing(remembered: Classes, racing: Classes): Classes {
  const others = remembered.filter(({ classId }) => !racing.some((entry) => entry.classId === classId));
  return [...racing, ...others].slice(0, MAX_REMEMBERED);
}

/** Each class once, where it comes first; later lists add the name or the colour that is missing. */
export function mergeClassLists(...lists: readonly Classes[]): Classes {
  const merged = new Map<number, ClassEntry>();
  for (const entry of lists.flat()) merged.set(entry.classId, { ...entry, ...merged.get(entry.classId) });
  return [...merged.values()];
}

/** How operators head the column with the names of classes. */
const nameHeads = new Set(
  'class,class name,name,klasse,klassenname,clase,nombre,nombre de la clase,classe,nome,nome da classe'.split(
    ',',
  ),
);

export function classesOfTables(tables: readonly CustomDataCollection[]): Classes {
  const classes = tables
    .filter(({ scope }) => scope === 'class')
    .flatMap(({ fields, rows }) => {
      const field = fields.find(
        ({ type, name, calculation }) =>
          type === 'text' && calculation === undefined && nameHeads.has(normalizeSearchText(name)),
      );
      return Object.entries(rows).map(([key, row]) => {
        const name = field && row[field.id];
        const className = typeof name === 'string' ? name.trim() : '';
        return { classId: Number(key), ...(className && { className }) };
      });
    });
  return mergeClassLists(classes.filter(({ classId }) => Number.isSafeInteger(classId) && classId > 0));
}

/** Those that the service knows by name. Pages typed into a browser have nobody to ask. */
function useClassesOfRosters(): Classes {
  const [classes, setClasses] = useState(noClasses);
  useEffect(() => {
    let isCurrent = true;
    const asked = getBridge().knownClasses?.() ?? Promise.resolve(noClasses);
    void asked.catch(() => noClasses).then((answer) => isCurrent && setClasses(answer));
    return () => {
      isCurrent = false;
    };
  }, []);
  return classes;
}

function readClasses(stored: string | null): Classes {
  try {
    const list: unknown = JSON.parse(stored ?? '[]');
    if (!Array.isArray(list)) return noClasses;
    return list
      .filter((entry) => isRecord(entry) && Number.isInteger(entry.classId))
      .slice(0, MAX_REMEMBERED);
  } catch {
    return noClasses;
  }
}
