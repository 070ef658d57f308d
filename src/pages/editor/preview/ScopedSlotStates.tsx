import { useLayoutEffect, useRef } from 'react';
import { conditionHolds } from '#common/document/visibility.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { writeCssRules } from '../../core/theme/cssRules.ts';
import { slotStateRules } from '../../core/theme/slotStateRules.ts';
import { slotStateTopics } from '../../core/theme/watchSlotStates.ts';
import { useLiveSnapshot } from '../values/liveSnapshot.ts';

interface Props {
  theme: ThemeState;
  /** What the rules begin with. */
  scope: string;
}

/** Parts of graphics look as the look's rules want them in the race around. They change at once, whatever the hold. */
export function ScopedSlotStates({ theme: { slotStates = {}, themeId }, scope }: Props) {
  const sheet = useRef<HTMLStyleElement>(null);
  const race = useLiveSnapshot(slotStateTopics);
  const config = useSceneValue((scene) => scene);
  const options = { themeId, config, scopePrefix: `${scope}[data-theme]` };
  const rules = slotStateRules(slotStates, (rule) => conditionHolds(rule.when, race), options);
  const text = JSON.stringify(rules);
  useLayoutEffect(() => {
    if (sheet.current?.sheet) writeCssRules(sheet.current.sheet, rules);
  }, [text]);
  return <style ref={sheet} />;
}
