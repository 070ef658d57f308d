/*
 * Lists the rules that take overlays off the picture while another one is on, and lets the
 * operator edit them. The rules come from the scene config, and useRules joins them with their
 * setter, so adding and changing both go through the one list. Each row reads as a sentence and
 * opens two overlay pickers that hand a partial change to the row's set.
 */
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { RuleField, RuleRow } from '../../core/ui/RuleRow.tsx';
import { OverlayPick, useOverlayOptions } from './OverlayPick.tsx';
import { RuleSection } from './RuleSection.tsx';
import { useRules } from './useRules.ts';

/** What usually gets in each other's way. */
const first = { when: 'results', hide: ['leaderboard'] };

/** Overlays that keep others off the picture as long as they are on. */
export function AutoHideRules() {
  const t = useTranslate();
  const { setAutoHideRules } = useSceneControls().setters;
  const rules = useSceneValue((config) => config.autoHideRules);
  // Decides how a new rule starts: with the results on at the moment of adding, enabled is false
  // and the leaderboard stays; with them off, the rule is armed at once.
  const wouldHide = useSceneValue((config) => isOverlayOn(config, first.when));
  const options = useOverlayOptions();
  // Falls back to the key itself, so a rule for an overlay that is no longer offered stays
  // readable. It also serves as a callback of map, whose extra arguments it ignores.
  const nameOf = (key = '') => options.find(({ value }) => value === key)?.label ?? key;
  const list = useRules(rules, setAutoHideRules);
  return (
    <RuleSection
      title={t('control.seq.autoHide')}
      hint={t('control.seq.autoHideHint')}
      addLabel={t('control.seq.autoHideAdd')}
      // Nothing may leave the picture before the operator has chosen the graphics.
      onAdd={() => list.add({ ...first, enabled: !wouldHide })}
    >
      {rules.map((rule, index) => {
        const { set, row } = list.rowOf(rule, index);
        return (
          <RuleRow
            key={index}
            when={nameOf(rule.when)}
            then={t('control.seq.autoHideOff', { name: rule.hide.map(nameOf).join(', ') })}
            {...row}
          >
            <RuleField label={t('control.seq.autoHideWhen')}>
              <OverlayPick
                label={t('control.seq.autoHideWhen')}
                value={rule.when}
                onPick={(when) => set({ when })}
              />
            </RuleField>
            <RuleField label={t('control.seq.autoHideThen')}>
              <OverlayPick
                label={t('control.seq.autoHideThen')}
                value={rule.hide[0] ?? ''}
                onPick={(key) => set({ hide: [key] })}
              />
            </RuleField>
          </RuleRow>
        );
      })}
    </RuleSection>
  );
}
