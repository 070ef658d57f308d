import {
  type CSSProperties,
  type ReactNode,
  use,
  useEffect,
  useId,
  useLayoutEffect,
  useMemo,
  useRef,
} from 'react';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { sceneVariantPatch } from '#common/domain/scene/styleVariants.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { loadLook } from '../../core/theme/applyTheme.ts';
import { type CssRule, type Declarations, writeCssRules } from '../../core/theme/cssRules.ts';
import { mergedSceneStyles } from '../../core/theme/mergedSceneStyles.ts';
import { MotionFeelOverride, MotionFeelProvider } from '../../core/theme/motionFeel.tsx';
import { themedCssRules } from '../../core/theme/sceneRules.ts';
import { ThemeStateContext } from '../../core/theme/ThemeStateContext.ts';
import {
  type CssVariables,
  graphicVariables,
  surroundingVariables,
  themeScopeAttribute,
} from '../../core/theme/themeVariables.ts';

interface Props {
  theme: ThemeState;
  /** More rules for what is drawn here; `scope` is the selector that theirs begin with. */
  extraRules?: (scope: string) => readonly CssRule[];
  children: ReactNode;
}

/** Draws overlays and graphics in a theme that isn't on air, beside the one that is. */
export function ThemeScope({ theme, extraRules, children }: Props) {
  const id = useId();
  useEffect(() => loadLook(theme), [theme]);

  const scope = `[${themeScopeAttribute}="${CSS.escape(id)}"] .lay-themed[data-theme]`;
  const sheet = useRef<HTMLStyleElement>(null);
  const rules = useMemo(
    () => [...lookRules(theme, scope), ...(extraRules?.(scope) ?? [])],
    [theme, scope, extraRules],
  );
  useLayoutEffect(() => {
    if (sheet.current?.sheet) writeCssRules(sheet.current.sheet, rules);
  }, [rules]);

  return (
    <div {...{ [themeScopeAttribute]: id }} style={useMemo(() => surroundings(theme), [theme])}>
      <style ref={sheet} />
      <ThemeStateContext value={theme}>
        <SceneConfigOverrideContext value={useStyledScene(theme)}>
          <MotionFeelOverride feel={theme.motionFeel}>
            <MotionFeelProvider>{children}</MotionFeelProvider>
          </MotionFeelOverride>
          {Object.keys(theme.slotStates ?? {}).length > 0 && <SlotStates theme={theme} scope={scope} />}
        </SceneConfigOverrideContext>
      </ThemeStateContext>
    </div>
  );
}

/** Few looks have rules, and these need the whole table of data points. */
function SlotStates(props: { theme: ThemeState; scope: string }) {
  const Rules = lazyPage(loadSlotStates);
  return <Rules {...props} />;
}

const loadSlotStates = () => import('./ScopedSlotStates.tsx').then((m) => m.ScopedSlotStates);

/** Of the look's own colours, and of the parts that it restyles. */
function lookRules(theme: ThemeState, scope: string): readonly CssRule[] {
  const options = { themeId: theme.themeId, scopePrefix: scope };
  return [
    [scope, withoutGaps(graphicVariables(theme))],
    ...themedCssRules(mergedSceneStyles(theme), options),
  ];
}

/** What the look doesn't set must not come in from the page around. */
function surroundings(theme: ThemeState): CSSProperties {
  const variables = Object.entries(surroundingVariables(theme)).map(([name, value]) => [
    name,
    value || 'initial',
  ]);
  return { display: 'contents', ...Object.fromEntries(variables) };
}

function withoutGaps(variables: CssVariables): Declarations {
  return Object.fromEntries(
    Object.entries(variables).filter((entry): entry is [string, string] => entry[1] !== null),
  );
}

/** The configuration with the designs that the look brings; null where the one around holds. */
function useStyledScene({ sceneVariants }: ThemeState) {
  const around = use(SceneConfigOverrideContext);
  const config = useSceneValue((scene) => scene);
  return useMemo(() => {
    const styled = mergeSceneConfig(config, sceneVariantPatch(sceneVariants));
    return styled === config ? around : styled;
  }, [around, config, sceneVariants]);
}
