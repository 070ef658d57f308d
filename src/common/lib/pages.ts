import { wrap } from './wrap.ts';

export function pageCount(count: number, perPage: number): number {
  return Math.max(1, Math.ceil(count / pageSize(perPage)));
}

/** Pages go round: after the last comes the first, before it the last. */
export function pageOf<Item>(list: readonly Item[], page: number, perPage: number): readonly Item[] {
  const size = pageSize(perPage);
  const start = wrap(Math.floor(page), pageCount(list.length, size)) * size;
  return list.slice(start, start + size);
}

const pageSize = (perPage: number) => Math.max(1, Math.floor(perPage));
