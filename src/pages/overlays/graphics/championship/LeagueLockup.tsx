/*
 * Shows whose championship it is, either as the shared brand mark or as a lettered lockup of the
 * league's name. A brand from context goes before the theme's, and the theme chosen for the
 * standings overlay decides which of the two forms is drawn.
 */
import { use } from 'react';
import { BrandMarkContext } from '../../../core/logos/BrandMarkContext.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { wordsOf } from './leagueWords.ts';

/** Whose championship it is: the league's mark, or its name where the look writes it. */
export function LeagueLockup() {
  const themeId = useOverlayThemeId('championship-standings');
  const override = use(BrandMarkContext);
  const { theme } = useTheme();
  const words = wordsOf((override?.brand ?? theme.brand).leagueName);
  // A missing or blank name gives no words and falls back to the mark, so `lead` below has a word.
  if (themeId !== 'ferro-signal' || words.length === 0) {
    return <BrandMark className="tk-logo" nameClassName="air-say tk-league" slot="logo" />;
  }
  const [lead, ...rest] = words;
  return (
    <span className="air-say chb-lockup" role="img" aria-label={words.join(' ')} data-slot="logo">
      <b>{lead}</b>
      {rest.length > 0 && (
        <>
          <i aria-hidden="true" />
          <span>{rest.join(' ')}</span>
        </>
      )}
    </span>
  );
}
