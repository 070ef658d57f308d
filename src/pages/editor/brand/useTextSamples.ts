import type { TextStyle } from '#common/domain/themes/textStyles.ts';
import { matchesSearch } from '#common/lib/searchText.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { textStyleForRole } from '../doc/place/textRoles.ts';
import { useBrandKit } from '../look/brandKit.ts';
import './brandTexts.ts';

export interface TextSample extends TextStyle {
  /** A text style of the look. */
  readonly isOwn?: true;
}

/** Looks without text styles of their own write those, too. */
const roles = ['display', 'label', 'data'] as const;

/** The text styles that are offered, by what is searched for. */
export function useTextSamples(query: string): readonly TextSample[] {
  const t = useTranslate();
  const { textStyles, numberFontId } = useBrandKit();
  const samples: readonly TextSample[] =
    textStyles.length > 0
      ? textStyles.map((style) => ({ ...style, isOwn: true }))
      : roles.map((role) => ({
          ...textStyleForRole(role, [], numberFontId),
          id: role,
          name: t(`control.studio.textStyles.role.${role}`),
          role,
        }));
  return samples.filter(({ name }) => matchesSearch(query, name));
}
