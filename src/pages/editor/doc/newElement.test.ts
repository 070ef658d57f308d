/*
 * Makes one element of each type, puts it alone into a small graphic, and asks `faultOf` whether
 * that could be saved. Faults are collected over all types, so one run names every type that
 * fails.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { type ElementType, elementTypes } from '#common/document/format/elementTypes.ts';
import { translateIn } from '../../core/texts/translate.ts';
import { faultOf } from './check.ts';
import { newElement } from './newElement.ts';
import { elementName } from './typeInfo.ts';

test('every type of element begins as one that can be saved, under a name in words', () => {
  const faults = ([...elementTypes] as ElementType[]).flatMap((type) => {
    const element = newElement(type);
    const doc: GraphicDoc = {
      id: 'doc',
      slug: 'doc',
      name: 'Doc',
      box: { w: 1920, h: 1080 },
      elements: [element],
    };
    const name = elementName(element, (key) => translateIn('en', key));
    const fault = faultOf(doc);
    // A name with a dot, or one equal to the type, is reported even when the graphic itself has no
    // fault.
    return fault || name.includes('.') || name === type ? [`${type} "${name}": ${fault}`] : [];
  });
  expect(faults).toEqual([]);
});
