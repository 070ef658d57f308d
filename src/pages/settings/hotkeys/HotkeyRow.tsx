/*
 * Draws one command with the key in force, the buttons to record, clear and reset it, and a switch
 * that makes it work everywhere. The row keeps no binding of its own: each control reports through
 * onRecord or onBind, and the outcome comes back in the props. The key in force is worked out here
 * from the stored choice and the command's first key.
 */
import { memo, useEffect, useRef } from 'react';
import { isGlobalEligible } from '#common/domain/control/chords.ts';
import type { CommandDef } from '#common/domain/control/commands.ts';
import type { HotkeyBinding } from '#common/domain/scene/scalars.ts';
import { defaultBinding } from '../../control/director/hotkeys/bindings.ts';
import { commandLabel } from '../../core/texts/commandLabel.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import './hotkeyTexts.ts';

interface Props {
  command: CommandDef;
  /** What the operator chose: a key, none (null), or nothing yet. */
  stored: HotkeyBinding | null | undefined;
  isRecording: boolean;
  isFocused: boolean;
  /**
   * Has an effect only while the key in force is global, so a failure reported for a key that has
   * since lost that flag stays hidden.
   */
  hasFailed: boolean;
  note: string | null;
  onRecord: (commandId: string) => void;
  /**
   * Null stores the choice of no key, undefined drops the choice. The clear button sends null only
   * if the command has a first key, which would otherwise come back; without one, undefined
   * already leaves it unbound.
   */
  onBind: (commandId: string, binding: HotkeyBinding | null | undefined) => void;
}

/**
 * Memoised, so a row whose props are unchanged is skipped when the editor renders. That works only
 * while the parent keeps onRecord and onBind stable.
 */
export const HotkeyRow = memo(function HotkeyRow(props: Props) {
  const { command, stored, isRecording, isFocused, hasFailed, note, onRecord, onBind } = props;
  const t = useTranslate();
  const row = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // Also runs on mount, which matters when a row appears already focused because its group has
    // just been opened.
    if (isFocused) row.current?.scrollIntoView({ block: 'center' });
  }, [isFocused]);

  const { id } = command;
  const label = commandLabel(command, t);
  const first = defaultBinding(command);
  // Compares with undefined on purpose: null is a choice and must not fall back. With Numpad1 as
  // first key, undefined shows that key, while null shows the command as unbound.
  const binding = stored === undefined ? first : stored;
  // Without this the switch is disabled, and its title explains what the key needs.
  const canBeGlobal = binding !== null && isGlobalEligible(binding);
  const everywhere = t('control.settings.hotkeys.global');
  const record = t(isRecording ? 'control.settings.hotkeys.recording' : 'control.settings.hotkeys.record');
  return (
    <div ref={row} className={`hk-row ${isFocused ? 'hk-row--focus' : ''}`} data-command-id={id}>
      <span className="hk-label">{label}</span>
      <span className={`hk-chip ${binding ? '' : 'hk-chip--unset'}`}>
        {binding?.label ?? t('control.settings.hotkeys.unbound')}
      </span>
      <Button
        kind="quiet"
        size="s"
        className="hk-record"
        on={isRecording}
        aria-label={`${record}: ${label}`}
        onClick={() => onRecord(id)}
      >
        {record}
      </Button>
      <span className="hk-tool">
        {binding && (
          <Button
            kind="quiet"
            size="s"
            icon="x"
            label={t('control.settings.hotkeys.clear')}
            onClick={() => onBind(id, first ? null : undefined)}
          />
        )}
      </span>
      <span className="hk-tool">
        {stored !== undefined && (
          <Button
            kind="quiet"
            size="s"
            icon="arrow-back-up"
            label={t('control.settings.hotkeys.reset')}
            onClick={() => onBind(id, undefined)}
          />
        )}
      </span>
      <Toggle
        className={`set-toggle hk-global ${canBeGlobal ? '' : 'hk-global--off'}`}
        on={binding?.global === true}
        disabled={!canBeGlobal}
        aria-label={`${everywhere}: ${label}`}
        title={t(
          canBeGlobal
            ? 'control.settings.hotkeys.globalHint'
            : 'control.settings.hotkeys.globalNeedsModifier',
        )}
        words={[everywhere, everywhere]}
        onChange={(on) => {
          if (!binding) return;
          // Switching off removes the field instead of storing false, so F9 with global: true
          // becomes just its code and label, the same as a key that was never global.
          const { global: _, ...chord } = binding;
          onBind(id, on ? { ...chord, global: true } : chord);
        }}
      />
      {hasFailed && binding?.global && (
        <span
          className="hk-warn"
          role="img"
          aria-label={t('control.settings.hotkeys.globalFailed')}
          title={t('control.settings.hotkeys.globalFailed')}
        >
          <Icon name="alert-triangle" size={14} />
        </span>
      )}
      {note && (
        <span className="hk-note">
          <Message>{note}</Message>
        </span>
      )}
    </div>
  );
});
