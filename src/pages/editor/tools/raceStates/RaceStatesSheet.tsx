/*
 * Side panel with which an operator tells the sample race what to show. The overrides come from
 * useRaceStates, and each press sends a patch whose answer replaces what is drawn, so no chip
 * keeps a state of its own. The cars that the chips act on are worked out from the live topics and
 * passed to raceStateGroups along with the overrides. The demo data chip is the exception: it
 * flips a switch on this page first and tells the race of it only when overrides are available.
 */
import { useSyncExternalStore } from 'react';
import { demoDataOn, onDemoDataChange, setDemoData } from '../../../core/live/demoSwitch.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Chip } from '../../../core/ui/Chip.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { SideSheet } from '../../checks/sheet/SideSheet.tsx';
import { type RaceCars, raceStateGroups } from './raceStateGroups.ts';
import { type RaceOverrides, useRaceStates } from './useRaceStates.ts';
import '../toolTexts.ts';
import '../tools.css';

/** The simulated race can have no more and no fewer cars. */
const field = { min: 2, max: 64 };

/** Lets the sample race show what would otherwise have to be waited for. Every page shows it, viewers' too. */
export function RaceStatesSheet({ onClose }: { onClose: () => void }) {
  const t = useTranslate();
  const { states, hasFailed, set, clear, setField, retry } = useRaceStates();
  // The focus set by an override goes in as the first choice, so the other chips act on the car
  // that was just picked here.
  const cars = useRaceCars(states?.overrides.focusedCarIdx);
  // False both while the states are still loading and when the race takes no overrides. The
  // unavailable text therefore also asks for `states`, or it would show during loading.
  const isAvailable = states?.available === true;
  return (
    <SideSheet
      icon="flag"
      title={t('control.state.title')}
      closeLabel={t('control.state.close')}
      onClose={onClose}
    >
      {hasFailed && (
        <Banner
          level="warn"
          fact={t('control.state.failed')}
          actions={
            <Button size="s" onClick={retry}>
              {t('control.state.retry')}
            </Button>
          }
        />
      )}
      {isAvailable && (
        <div className="tl-intro">
          <p>{t('control.state.intro')}</p>
          <Button size="s" disabled={isUntouched(states.overrides)} onClick={clear}>
            {t('control.state.clearAll')}
          </Button>
        </div>
      )}
      {states && !isAvailable && <p className="tl-intro">{t('control.state.unavailable')}</p>}
      <DemoData onChange={(isOn) => isAvailable && set({ demo: isOn || null })} />
      {isAvailable &&
        raceStateGroups(states.overrides, cars).map(({ id, keys }) => (
          <PanelSection key={id} title={t(`control.state.grp.${id}`)}>
            <div className="tl-chips">
              {keys.map(({ labelKey, on, press }) => (
                <Chip key={labelKey} on={on} onPress={() => set(press)}>
                  {t(labelKey)}
                </Chip>
              ))}
            </div>
          </PanelSection>
        ))}
      {isAvailable && (
        <PanelSection title={t('control.state.grp.field')}>
          <Line size="s" label={t('control.state.fieldSize')}>
            <NumberField {...field} value={states.fieldSize} onCommit={setField} />
          </Line>
          <Chip
            on={states.overrides.singleClass === true}
            onPress={() => set({ singleClass: states.overrides.singleClass ? null : true })}
          >
            {t('control.state.singleClass')}
          </Chip>
        </PanelSection>
      )}
    </SideSheet>
  );
}

/**
 * The loose comparison counts null and undefined alike: { flag: null } is as untouched as {},
 * while { pacing: true } is not.
 */
const isUntouched = (overrides: RaceOverrides) => Object.values(overrides).every((value) => value == null);

/** Fills the gaps of the live data on this page alone. */
function DemoData({ onChange }: { onChange: (isOn: boolean) => void }) {
  const t = useTranslate();
  // The switch lives outside React, so the chip subscribes to it and also follows changes made
  // elsewhere.
  const isOn = useSyncExternalStore(onDemoDataChange, demoDataOn);
  const press = () => {
    setDemoData(!isOn);
    onChange(!isOn);
  };
  return (
    <PanelSection title={t('control.state.grp.demo')} hint={t('control.state.demoTitle')}>
      <Chip on={isOn} onPress={press}>
        {t('control.state.demo')}
      </Chip>
    </PanelSection>
  );
}

/** `chosen`: the car that the race was told to follow. */
function useRaceCars(chosen: number | null | undefined): RaceCars {
  const followed = useTopic('director', ({ focusedCarIdx }) => focusedCarIdx);
  // The order is packed into a string because strings compare by content, whereas a new array
  // would differ at each update even with the same order. Cars at positions 1, 2 and 3 with
  // indices 7, 3 and 12 give "7 3 12".
  const order =
    useTopic('standings', ({ cars }) =>
      cars
        .toSorted((a, b) => a.position - b.position)
        .map(({ carIdx }) => carIdx)
        .join(' '),
    ) ?? '';
  // An empty string has to be caught first: ''.split(' ') gives [''], and Number('') is 0, which
  // would pass for a car with index 0.
  const places = order === '' ? [] : order.split(' ').map(Number);
  const leader = places[0] ?? null;
  // From "7 3 12" come leader 7 and all [3, 7, 12]. The fallbacks use ?? because index 0 is a
  // number like the others and must not be skipped.
  return { all: places.toSorted((a, b) => a - b), leader, focused: chosen ?? followed ?? leader ?? 0 };
}
