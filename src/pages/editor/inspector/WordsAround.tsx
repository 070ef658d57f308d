/*
 * Offers two text fields for a data text and patches the selection when one of them is committed.
 * They come without a wrapper, so that they line up with the other lines of the panel around them.
 */
import type { DataTextElement } from '#common/document/format/elements.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { patchElements } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import './inspectorTexts.ts';

/** What stands before and after a live value, such as the "#" of a car number. */
export function WordsAround({ element: { prefix = '', suffix = '' } }: { element: DataTextElement }) {
  const t = useTranslate();
  const builder = useBuilder();
  // An emptied field hands on undefined instead of an empty string. The defaults in the parameters
  // turn that back into '', so the fields get a string either way.
  return (
    <>
      <Line label={t('control.builder.value.before')} size="s">
        <TextField
          wide
          value={prefix}
          onCommit={(text) => builder.change(patchElements({ prefix: text || undefined }))}
        />
      </Line>
      <Line label={t('control.builder.value.after')} size="s">
        <TextField
          wide
          value={suffix}
          onCommit={(text) => builder.change(patchElements({ suffix: text || undefined }))}
        />
      </Line>
    </>
  );
}
