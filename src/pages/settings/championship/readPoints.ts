import { readNumber } from '../../core/ui/readNumber.ts';

/** "25 18, 15/12": whatever stands between the numbers. A comma is one with decimals only beside other separators: "7,5 5". */
export function readPoints(text: string): number[] {
  const parts = text.trim().split(/,?[\s;/]+/);
  const isList = (part: string) => parts.length === 1 || part.split(',').length > 2;
  return parts
    .flatMap((part) => (isList(part) ? part.split(',') : part))
    .flatMap((part) => readNumber(part) ?? []);
}
