/*
 * Offers the controls for board takeovers: which preset follows the flag of a race state, which
 * preset is fired by hand, and the buttons to fire or hold it. The components keep no state; they
 * read the scene config through selectors and pass changes to the scene setters, while firing and
 * holding go through the scene actions. What may be fired is decided by shared domain functions,
 * so the select and the buttons agree on the target. The target row and the buttons can be used
 * apart or together in the rows at the end.
 */
import { stateWipeOn } from '#common/domain/scene/ovalPylon/stateWipes.ts';
import {
  canFireTakeover,
  stateFollowPreset,
  takeoverAvailable,
  takeoverFireTarget,
  takeoverManualPresets,
} from '#common/domain/scene/partners/boardTakeover.ts';
import type { RaceState } from '#common/domain/scene/raceStates.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { nameOptions } from '../../../core/ui/named.ts';
import { Select } from '../../../core/ui/Select.tsx';
import '../towerFormTexts.ts';

/** What follows the flag of a race state. */
export function BoardTakeoverStatePresetSelect({ state, label }: { state: RaceState; label?: string }) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const section = useSceneValue((config) => config.boardTakeover);
  // A preset follows the flag, so the select is disabled unless flags cross the tower at all and
  // the one of this state is among them.
  const isWipeOn = useSceneValue(
    ({ ovalPylon }) => ovalPylon.cautionTakeover && stateWipeOn(ovalPylon, state),
  );
  // Picking preset p1 for a state stores on: true and presetId: 'p1' under that state. The spread
  // of stateSponsors keeps the choices of the other states, which would be lost if the new entry
  // were sent alone.
  return (
    <Select<string>
      label={label ?? t('control.bt.states.preset')}
      value={stateFollowPreset(section, state) ?? ''}
      disabled={!isWipeOn}
      options={[{ value: '', label: t('control.bt.preset.none') }, ...nameOptions(t, section.presets)]}
      onChange={(id) =>
        setters.setBoardTakeover({
          stateSponsors: { ...section.stateSponsors, [state]: { on: id !== '', presetId: id || null } },
        })
      }
    />
  );
}

export function BoardTakeoverFireTargetRow() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const section = useSceneValue((config) => config.boardTakeover);
  // The list holds the presets that may be fired by hand, which need not be all presets of the
  // section.
  const offered = takeoverManualPresets(section);
  // Without a target the select is disabled and shows a single entry for none instead of an empty
  // list.
  const target = takeoverFireTarget(section);
  return (
    <Line label={t('control.bt.fireTarget')} tip={t('control.bt.fireTarget.title')}>
      <Select<string>
        value={target?.id ?? ''}
        disabled={!target}
        options={target ? nameOptions(t, offered) : [{ value: '', label: t('control.bt.preset.none') }]}
        onChange={(id) => setters.setBoardTakeover({ fireTarget: id })}
      />
    </Line>
  );
}

export function BoardTakeoverFireButtons() {
  const t = useTranslate();
  const { actions } = useSceneControls();
  const held = useSceneValue((config) => config.boardTakeover.held);
  // Selects a boolean rather than the preset itself, as the buttons need to know only whether
  // there is a target.
  const hasTarget = useSceneValue((config) => takeoverFireTarget(config.boardTakeover) !== undefined);
  const canFire = useSceneValue(canFireTakeover);
  // The reason is given only when a target exists but cannot be fired. With no target at all the
  // buttons keep their usual tips, and the hold button also does so while something is held.
  const reason = hasTarget && !canFire ? t('control.bt.fire.empty') : undefined;
  return (
    <>
      <Button
        disabled={!canFire}
        title={reason ?? t('control.bt.fire.title')}
        onClick={() => actions.fireBoardTakeover()}
      >
        {t('control.bt.fire')}
      </Button>
      <Button
        on={held}
        // What is held can be let go, whatever became of the presets.
        disabled={!canFire && !held}
        title={(!held && reason) || t('control.bt.hold.title')}
        onClick={() => actions.holdBoardTakeover(!held)}
      >
        {t('control.bt.hold')}
      </Button>
    </>
  );
}

/** Firing by hand; nothing where the tower of this theme has no takeovers. */
export function BoardTakeoverFireRows({ themeId }: { themeId: string }) {
  const t = useTranslate();
  // Depends on both the theme and the takeover section, so the rows can come and go when either
  // changes.
  const isAvailable = useSceneValue((config) => takeoverAvailable(themeId, config.boardTakeover));
  if (!isAvailable) return null;
  return (
    <>
      <BoardTakeoverFireTargetRow />
      <Line label={t('control.bt.fire')}>
        <BoardTakeoverFireButtons />
      </Line>
    </>
  );
}
