/*
 * Runs lists of names through sharedCodes and compares the codes given out, from a plain initial
 * down to bare counting.
 */
import { expect, test } from 'vitest';
import { sharedCodes } from './driverCodes.ts';

test.for([
  ['nobody shares his', ['Tom Becker', 'Lee Ng'], []],
  ['the initial tells namesakes apart', ['Sofia Costa', 'Carlos Costa'], ['CCO', 'SCO']],
  ['also those whose surnames only begin alike', ['Jan Costello', 'Ana Costa'], ['ACO', 'JCO']],
  ['a tag before the name is no initial', ['[TTR] Sofia Costa', 'Carlos Costa'], ['CCO', 'SCO']],
  ['nor is one before a single name', ['[TTR] Costa', 'Sofia Costa'], ['SCO', 'CCO']],
  ['or the first name', ['Carla Costa', 'Chris Costa'], ['CAC', 'CHC']],
  ['none is that of a third driver', ['Ana Costa', 'Jan Costa', 'Li Jcolm'], ['ANC', 'JAC']],
  ['a single letter is none', ['Costa', 'Carlos Costa'], ['CO1', 'CO2']],
  ['the same first letters twice', ['Carla Costa', 'Carlos Costa', 'Carl Costa'], ['CO1', 'CO2', 'CO3']],
] as const)('three letters: %s', ([, names, codes]) => {
  // The map keeps the sorted order of the names, not that of the row: Carlos comes before Sofia,
  // and "[TTR] Costa" after "Sofia Costa" since "[" sorts behind capitals.
  expect([...sharedCodes(names).values()]).toEqual(codes);
});
