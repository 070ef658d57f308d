import { type ReactNode, useCallback, useRef, useSyncExternalStore } from 'react';
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { onRulePreview, previewedRuleStyles, rulePreview } from '../../../core/theme/rulePreview.ts';
import type { CustomTheme } from '../../state/look.ts';
import { LookScope } from '../LookScope.tsx';
import { PreviewLanguage } from '../PreviewLanguage.tsx';
import { usePreviewRace } from '../race/usePreviewRace.ts';
import { useSeen } from './useSeen.ts';

/** Looks are judged, not driven. */
const PERIOD_MS = 1000;

interface Props {
  look: CustomTheme;
  className?: string;
  /** How often the race moves on. */
  periodMs?: number;
  children: ReactNode;
}

/** Around pictures of a look that isn't on air: the look, and the race of all previews. It stands still unseen. */
export function LookStage({ look, className, periodMs = PERIOD_MS, children }: Props) {
  const root = useRef<HTMLDivElement>(null);
  const { race } = usePreviewRace(useSeen(root), periodMs);
  const rule = useSyncExternalStore(onRulePreview, rulePreview);
  const { slotStates, base: themeId = recommendedTheme } = look;
  const extraRules = useCallback(
    (scope: string) =>
      rule
        ? // One attribute more, so that it wins over the usual look of the part.
          previewedRuleStyles(slotStates, rule, { themeId, scopePrefix: `${scope}[data-theme]` })
        : [],
    [slotStates, themeId, rule],
  );
  return (
    <div ref={root} className={className}>
      <LiveDataOverrideContext value={race}>
        <LookScope look={look} extraRules={extraRules}>
          <PreviewLanguage>{children}</PreviewLanguage>
        </LookScope>
      </LiveDataOverrideContext>
    </div>
  );
}
