import { useState } from 'react';
import { useSceneControls, useSceneValue } from '../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { RuleField, RuleRow } from '../../core/ui/RuleRow.tsx';
import { OverlayPick, useOverlayOptions } from './OverlayPick.tsx';
import { RuleSection } from './RuleSection.tsx';

/** What usually gets in each other's way. */
const first = { when: 'results', hide: ['leaderboard'] };

/** Overlays that keep others off the picture as long as they are on. */
export function AutoHideRules() {
  const t = useTranslate();
  const { setAutoHideRules } = useSceneControls().setters;
  const rules = useSceneValue((config) => config.autoHideRules);
  const options = useOverlayOptions();
  const nameOf = (key = '') => options.find(({ value }) => value === key)?.label ?? key;
  const [open, setOpen] = useState<number | null>(null);
  return (
    <RuleSection
      title={t('control.seq.autoHide')}
      hint={t('control.seq.autoHideHint')}
      addLabel={t('control.seq.autoHideAdd')}
      onAdd={() => {
        setAutoHideRules([...rules, { ...first, enabled: true }]);
        setOpen(rules.length);
      }}
    >
      {rules.map((rule, index) => {
        const set = (change: Partial<typeof rule>) =>
          setAutoHideRules(rules.with(index, { ...rule, ...change }));
        return (
          <RuleRow
            key={index}
            when={nameOf(rule.when)}
            then={t('control.seq.autoHideOff', { name: rule.hide.map(nameOf).join(', ') })}
            on={rule.enabled}
            onToggle={(enabled) => set({ enabled })}
            onRemove={() => {
              setAutoHideRules(rules.toSpliced(index, 1));
              setOpen(null);
            }}
            open={open === index}
            onOpen={(isOpen) => setOpen(isOpen ? index : null)}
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
