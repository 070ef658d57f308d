/*
 * Applies the Ferro look to the overlays that belong to it, in three steps: a button, a question
 * that lists what will change, and a notice with an undo. The state decides which of the three is
 * drawn. The list of changes is worked out from the config in each render, so the question keeps
 * up with the scene while it is open. The patch for the undo lives only in this component's state
 * and is gone once it unmounts.
 */
import { useState } from 'react';
import { mergeSceneConfig, scenePatchTo } from '#common/domain/scene/mergeSceneConfig.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneConfig } from '../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSessionThemeId } from '../../../core/theme/useSessionThemeId.ts';
import { Button } from '../../../core/ui/Button.tsx';
import {
  type FerroChange,
  ferroLookChanges,
  ferroLookPatch,
  ferroOverlays,
  standsAsInFerro,
  type TowerSetting,
} from './ferroLook.ts';
import './cardListTexts.ts';
import './cardList.css';

/**
 * The applied state is the undo patch itself, so there can't be a notice without something to take
 * back.
 */
type State = 'idle' | 'asks' | { readonly undo: ScenePatch };

/** Puts graphics and settings as one theme is made; it says what changes first, and takes it back. */
export function FerroLookApplyButton({ labelOf }: { labelOf: (overlayKey: string) => string }) {
  const t = useTranslate();
  const { config } = useSceneConfig();
  const store = useSceneStore();
  const [state, setState] = useState<State>('idle');
  const keys = ferroOverlays(config, useSessionThemeId() ?? '');
  // With no overlay to place for the present theme there is nothing to offer, and the button is
  // left out.
  if (keys.length === 0) return null;
  const changes = ferroLookChanges(config, keys);
  const listOf = (overlays: readonly string[]) => overlays.map(labelOf).join(', ');

  if (state === 'idle') {
    // Both have to hold for the check mark: no setting differs, and each overlay stands in its
    // place. The button still opens the question then.
    const isInPlace = changes.length === 0 && keys.every((key) => standsAsInFerro(config, key));
    return (
      <Button
        kind="quiet"
        icon={isInPlace ? 'check' : undefined}
        title={t(isInPlace ? 'control.overlays.ferro.inPlace' : 'control.overlays.ferro.applyTitle')}
        onClick={() => setState('asks')}
      >
        {t('control.overlays.ferro.apply')}
      </Button>
    );
  }
  if (state !== 'asks') {
    return (
      <span className="oc-ferro" role="status">
        {t('control.overlays.ferro.applied')}
        <Button
          onClick={() => {
            // If the store doesn't take the change, the notice stays and the undo can be tried
            // again.
            if (store.change(state.undo)) setState('idle');
          }}
        >
          {t('control.overlays.ferro.undo')}
        </Button>
      </span>
    );
  }
  const apply = () => {
    // Read at the click, and used for both the patch and the undo, so the two start from the same
    // config.
    const before = store.read();
    const patch = ferroLookPatch(before, keys, changes);
    // The undo is the way back from the merged result to the config before it. It is worked out
    // only after the store took the change; otherwise the question stays open.
    if (store.change(patch)) setState({ undo: scenePatchTo(mergeSceneConfig(before, patch), before) });
  };
  return (
    <fieldset className="oc-ferro-ask" aria-label={t('control.overlays.ferro.apply')}>
      <b>{t('control.overlays.ferro.confirm')}</b>
      <ul>
        <li>{t('control.overlays.ferro.chg.positions', { n: keys.length, list: listOf(keys) })}</li>
        {changes
          .flatMap((change) => wordsOf(t, change, listOf))
          .map((words) => (
            <li key={words}>{words}</li>
          ))}
      </ul>
      <div className="ui-group">
        <Button onClick={apply}>{t('control.overlays.ferro.confirmYes')}</Button>
        <Button kind="quiet" onClick={() => setState('idle')}>
          {t('control.overlays.ferro.cancel')}
        </Button>
      </div>
    </fieldset>
  );
}

/**
 * Gives one line for each setting that differs in the leaderboard, and a single line for the other
 * kinds. The lines also serve as React keys in the list, so they need to differ from each other.
 */
function wordsOf(
  t: Translate,
  change: FerroChange,
  listOf: (keys: readonly string[]) => string,
): readonly string[] {
  const field = (name: TowerSetting | 'gapDecimals', from: string, to: string) =>
    t('control.overlays.ferro.chg.field', { label: t(`control.overlays.ferro.field.${name}`), from, to });
  switch (change.kind) {
    case 'leaderboard':
      // Only settings named in the target are looked at, and those that already have the wanted
      // value are left out.
      return (Object.keys(change.to) as TowerSetting[])
        .filter((name) => change.from[name] !== change.to[name])
        .map((name) =>
          field(name, settingText(t, name, change.from[name]), settingText(t, name, change.to[name])),
        );
    case 'gapDecimals':
      return [field('gapDecimals', String(change.from), String(change.to))];
    case 'names':
      return [t('control.overlays.ferro.chg.names', { list: listOf(change.keys) })];
    case 'champDensity':
      return [t('control.overlays.ferro.chg.champDensity')];
  }
}

function settingText(t: Translate, name: TowerSetting, value: number | boolean): string {
  if (typeof value === 'boolean')
    return t(value ? 'control.overlays.ferro.on' : 'control.overlays.ferro.off');
  // The page time is kept in milliseconds but read in seconds: 7500 becomes "7.5 s".
  return name === 'cyclePageMs' ? `${value / 1000} s` : String(value);
}
