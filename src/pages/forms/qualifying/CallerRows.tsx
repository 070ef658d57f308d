/*
 * Builds the settings of the hot-lap caller: its switch, its mode with a note, and arming by hand
 * or automatically. The controls work on the scene config, while the mode note and the restart
 * warning also listen to the live showcaller topic, so that the operator sees where the running
 * session differs from what is set.
 */
import { isQualifyingArmed } from '#common/domain/scene/showcallerRules.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { useSessionThemeId } from '../../core/theme/useSessionThemeId.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { isFerroSignalLook } from '../../logic/tower/towerLook.ts';
import { FormRows } from '../kit/FormRows.tsx';
import type { FormRow } from '../kit/rows.ts';
import { useCallerResets } from './EngineFaultsRow.tsx';
import { caller, qualifying } from './qualifyingRows.ts';

/**
 * The two components are function declarations further down and hoisted, so this constant can name
 * them. Rows made by caller write to showcaller itself, those made by qualifying to its part of
 * that name.
 */
const rows: readonly FormRow[] = [
  caller.check('enabled', 'control.ovf.hlc.engine', { tipKey: 'control.ovf.hlc.engine.note' }),
  qualifying.select('mode', 'control.ovf.hlc.mode', 'control.ovf.hlc.mode.'),
  { kind: 'own', Content: ModeNote },
  { kind: 'own', Content: ArmRow },
  qualifying.check('autoArm', 'control.ovf.hlc.autoArm', { tipKey: 'control.ovf.hlc.autoArm.note' }),
];

/** When hot laps are called. One look can't do without them and leaves nothing to set. */
export function CallerRows({ overlayKey }: { overlayKey: string }) {
  const t = useTranslate();
  // Both themes have to pass isFerroSignalLook before the sentence replaces the rows; if only one
  // does, the settings stay. The restart warning below does not depend on this.
  const themes = [useSessionThemeId(), useOverlayThemeId(overlayKey)];
  const resets = useCallerResets();
  return (
    <>
      {themes.every(isFerroSignalLook) ? (
        <p className="form-note">{t('control.ovf.hlc.signal')}</p>
      ) : (
        <FormRows overlayKey={overlayKey} rows={rows} />
      )}
      {resets > 0 && (
        <p className="form-note warn">
          <Icon name="alert-triangle" />
          {t(`control.ovf.hlc.faults.${resets === 1 ? 'one' : 'other'}`, { n: resets })}
        </p>
      )}
    </>
  );
}

/** What the mode means, and from when on: a session ends as it began. */
function ModeNote() {
  const t = useTranslate();
  const mode = useSceneValue((config) => config.showcaller.qualifying.mode);
  // Undefined as long as the live topic reports no qualifying mode.
  const running = useTopic('showcaller', (live) => live.qualifying?.mode);
  // Nothing counts as pending while no mode is reported. If one mode is running and another is
  // set, the warning names the running one, and the note above it explains the one that was set.
  const isPending = running !== undefined && running !== mode;
  return (
    <>
      <p className="form-note">{t(`control.ovf.hlc.modeNote.${mode}`)}</p>
      {isPending ? (
        <p className="form-note warn">
          <Icon name="alert-triangle" />
          {t('control.ovf.hlc.mode.pending', { mode: t(`control.ovf.hlc.mode.${running}`) })}
        </p>
      ) : (
        <p className="form-note">{t('control.ovf.hlc.mode.boundary')}</p>
      )}
    </>
  );
}

function ArmRow() {
  const t = useTranslate();
  // The button keeps no state of its own: its label and its disabled state follow the scene
  // config, so they change once the scene does, wherever the arming came from.
  const isArmed = useSceneValue(isQualifyingArmed);
  const { actions } = useSceneControls();
  return (
    <Line label={t('control.ovf.hlc.arm')} tip={t('control.ovf.hlc.arm.note')}>
      <Button disabled={isArmed} onClick={() => actions.armQualifying()}>
        {t(isArmed ? 'control.ovf.hlc.armed' : 'control.ovf.hlc.arm.button')}
      </Button>
    </Line>
  );
}
