/*
 * Edits the words that a selected repeater or ticker shows while it is empty, either as a bare
 * line for use inside another section or wrapped in a panel section of its own.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { patchElements } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useSelected } from '../graphic/useSelected.ts';
import './listTexts.ts';

/** What stands in the place of a list or of a ticker while there is nothing to show. */
export function EmptyWords() {
  const t = useTranslate();
  const builder = useBuilder();
  // With several elements selected, the first one decides whether the field appears and which
  // words it holds.
  const [element] = useSelected().elements;
  // Blank input is stored as undefined, so three spaces clear the words, while ' No cars ' is kept
  // with its spaces.
  if (element?.type !== 'repeater' && element?.type !== 'ticker') return null;
  return (
    <Line label={t('control.builder.inspector.repeaterEmpty')} size="s">
      <TextField
        wide
        value={element.emptyText ?? ''}
        onCommit={(words) =>
          builder.change(patchElements({ emptyText: words.trim() ? words : undefined }), 'emptyText')
        }
      />
    </Line>
  );
}

export function EmptyWordsSection() {
  return (
    <PanelSection>
      <EmptyWords />
    </PanelSection>
  );
}
