/*
 * Guards the table in controlWords against labels in the template library that have no text.
 */
import { expect, test } from 'vitest';
import { templateRecords } from '#common/templates/library.ts';
import { controlWords } from './controlWords.ts';
import texts from './texts.en.json' with { type: 'json' };

test('all settings of finished designs are named in the language of the reader', () => {
  const controls = templateRecords.flatMap(({ doc }) => doc.controls ?? []);
  const labels = controls.flatMap((control) =>
    control.kind === 'choice' ? [control.label, ...control.options.map(({ label }) => label)] : control.label,
  );
  // With a translator that returns its key, a known label becomes a key of the texts; an unknown
  // one comes back unchanged and is reported.
  const unnamed = labels.filter((label) => !(controlWords(label, (key) => key) in texts));
  expect([...new Set(unnamed)]).toEqual([]);
});
