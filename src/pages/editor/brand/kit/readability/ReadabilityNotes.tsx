/*
 * Turns what readabilityNotes finds in the given colours into a list of warnings, and renders
 * nothing at all when it finds none. The id of a note picks the sentence, into which the
 * translated names of its two colours are put.
 */
import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { readabilityNotes } from '../../../../core/theme/themeContrast.ts';
import { Icon } from '../../../../core/ui/Icon.tsx';
import '../kitTexts.ts';

/** Colours that can hardly be told apart. */
export function ReadabilityNotes({ colours }: { colours: Readonly<Record<ThemeColourKey, string>> }) {
  const t = useTranslate();
  const notes = readabilityNotes(colours);
  if (notes.length === 0) return null;
  return (
    <ul className="kit-notes">
      {notes.map(({ id, a, b }) => (
        <li key={a}>
          <Icon name="alert-triangle" size={14} />
          {t(`control.studio.brand.readability.note.${id}`, {
            a: t(`control.themes.colour.${a}`),
            b: t(`control.themes.colour.${b}`),
          })}
        </li>
      ))}
    </ul>
  );
}
