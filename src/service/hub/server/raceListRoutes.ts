// What happened in the race so far, as a control window has found it: the next one to open, here or on another machine,
// begins with the same list.
import { raceListPath, raceLists } from '#common/domain/localPaths.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Route } from '../contracts.ts';
import { getJson, postJson, refuse, succeed } from './replies.ts';

export function raceListRoutes(): Route[] {
  return raceLists.flatMap((name) => {
    let list: object | null = null;
    return [
      getJson(raceListPath(name), () => succeed({ list })),
      postJson(raceListPath(name), (value) => {
        if (value !== null && !isRecord(value)) return refuse(400, 'invalid_list');
        list = value;
        return succeed();
      }),
    ];
  });
}
