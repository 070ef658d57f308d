/*
 * Edits the words that replace the usual ones in a race gap, such as for the leader or for cars
 * that are laps down. A committed text is merged into the element's words and validated as a
 * whole; it reaches the builder only if the validation finds nothing. A refusal stays in local
 * state and shows as an error under the field it came from, and the usual words serve as
 * placeholders.
 */
import { useState } from 'react';
import type { DataTextElement, FormatWords } from '#common/document/format/elements.ts';
import { validateFormatWords } from '#common/document/validate/fallback.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { isRaceGapFormat } from '#common/domain/data/formats.ts';
import { patched } from '#common/lib/patched.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { lapsDownText } from '#common/race/lapsDown.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { patchElements } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import './inspectorTexts.ts';

/**
 * Used just for the number in the error message; whether a text is accepted is decided by
 * validateFormatWords.
 */
const LONGEST = 24;
/** The count of laps stands there. */
const token = '{n}';

/** What gaps say without own words. */
const usualWords = {
  leader: (t: Translate) => t('overlay.leader'),
  // Takes the usual text for two laps and puts the token where the number is: a text like "+2
  // laps" would show as "+{n} laps".
  lapsDown: () => lapsDownText(2).replace('2', token),
  notRunning: (t: Translate) => t('overlay.dnf'),
} as const;
/**
 * Object.keys is typed as plain strings, hence the cast; the order of usualWords is the order of
 * the fields.
 */
const keys = Object.keys(usualWords) as (keyof typeof usualWords)[];

/** Own words for what a race can do to a gap; nothing for values that are no gaps of a race. */
export function FormatWordsFields({ element }: { element: DataTextElement }) {
  const t = useTranslate();
  const builder = useBuilder();
  const [refused, refuse] = useState<{ key: string; reason: string } | null>(null);
  const { binding, formatWords = {} } = element;
  // The element's own format wins; without one, the default of the bound data point decides
  // whether the value is a race gap.
  const format = element.format ?? findDataPoint(binding.scope, binding.field)?.defaultFormatter;
  if (!isRaceGapFormat(format)) return null;
  const store = (key: keyof FormatWords, text: string): boolean => {
    // Blank text becomes undefined, which stands for no own word under this key.
    const words: FormatWords = patched(formatWords, { [key]: text.trim() || undefined });
    if (validateFormatWords(words)) {
      // Exactly one token splits a text into two parts: "{n} laps" gives 2, "laps" gives 1 and
      // "{n} {n}" gives 3. Anything else that is refused is reported as too long.
      const isWithoutToken = key === 'lapsDown' && text.split(token).length !== 2;
      refuse({ key, reason: isWithoutToken ? 'needsToken' : 'tooLong' });
      return false;
    }
    refuse(null);
    // When no own words are left, the whole property is set to undefined rather than to an empty
    // record.
    builder.change(patchElements({ formatWords: Object.keys(words).length > 0 ? words : undefined }));
    return true;
  };
  return (
    <>
      <p className="ui-section-hint">{t('control.studio.formatWords.hint', { token })}</p>
      {keys.map((key) => (
        <Line key={key} label={t(`control.studio.formatWords.${key}`)} size="s">
          <TextField
            wide
            placeholder={usualWords[key](t)}
            value={formatWords[key] ?? ''}
            error={
              refused?.key === key
                ? t(`control.studio.formatWords.${refused.reason}`, { token, max: LONGEST })
                : null
            }
            onKeyDown={({ key: pressed }) => pressed === 'Escape' && refuse(null)}
            onCommit={(text) => store(key, text)}
          />
        </Line>
      ))}
    </>
  );
}
