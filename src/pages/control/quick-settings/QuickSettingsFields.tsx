/*
 * Draws a table of setting rows as controls that take effect without a save button. A row brings
 * its own get and set functions: the scene config filters the rows and fills their values, and a
 * change goes straight to the scene's setters, so no value is held here. The look of the overlay
 * decides which of the shown rows are disabled.
 */
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import '../../core/texts/forms/formTexts.ts';
import { addTexts } from '../../core/texts/translate.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { sceneAndPageOverrides } from '../../core/theme/sceneAndPageOverrides.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import type { OverlayLook, QuickSettingRow } from './quickSettingsTable.ts';
import texts from './texts.en.json' with { type: 'json' };
import './quickSettings.css';

addTexts(texts);

interface Props {
  overlayKey: string;
  rows: readonly QuickSettingRow[];
}

/** Settings that work at once, one a line. Nothing when none of them counts now. */
export function QuickSettingsFields({ overlayKey, rows }: Props) {
  const t = useTranslate();
  const { config } = useSceneConfig();
  const look = useOverlayLook(overlayKey);
  // A row without a show function counts as shown. The ?? replaces just the missing result, so a
  // false from show still hides the row.
  const shown = rows.filter((row) => row.show?.(config) ?? true);
  // Must stay below the hooks, which React needs to run in the same order on every render.
  if (shown.length === 0) return null;
  // A row that the present look does not use stays visible but disabled, with the reason as its
  // tooltip. labelKey is the React key, so it must be unique within a table.
  return (
    <div className="quick-rows">
      {shown.map((row) =>
        row.unused?.(look) ? (
          <fieldset key={row.labelKey} disabled title={t('control.ovf.na')}>
            <QuickRow row={row} disabled />
          </fieldset>
        ) : (
          <QuickRow key={row.labelKey} row={row} />
        ),
      )}
    </div>
  );
}

function useOverlayLook(overlayKey: string): OverlayLook {
  const themeId = useOverlayThemeId(overlayKey);
  // Whether the scene or page overrides has an entry for this overlay; without a session payload
  // the answer is no.
  const isReplaced =
    useTopic('session', ({ theme }) => Boolean(sceneAndPageOverrides(theme)[overlayKey])) ?? false;
  return { themeId, isReplaced };
}

function QuickRow({ row, disabled = false }: { row: QuickSettingRow; disabled?: boolean }) {
  const t = useTranslate();
  const label = t(row.labelKey);
  return (
    <div className={`ui-line ${disabled ? 'off' : ''}`}>
      <span>{label}</span>
      <QuickControl row={row} label={label} disabled={disabled} />
    </div>
  );
}

interface ControlProps {
  row: QuickSettingRow;
  label: string;
  disabled: boolean;
}

function QuickControl({ row, label, disabled }: ControlProps) {
  const t = useTranslate();
  const { config, setters } = useSceneConfig();
  // The kind narrows the row's type, so that get and set fit the control. There is no default
  // case: a new kind of row needs its own here.
  switch (row.kind) {
    case 'check':
      return (
        <Toggle
          label={label}
          on={row.get(config)}
          disabled={disabled}
          onChange={(on) => row.set(on, setters)}
        />
      );
    // The upper limit may depend on other settings; as a function it is worked out from the config
    // on each render and follows them.
    case 'stepper':
      return (
        <NumberField
          label={label}
          value={row.get(config)}
          min={row.min}
          max={typeof row.max === 'function' ? row.max(config) : row.max}
          step={row.step}
          decimals={row.decimals}
          unit={row.unit}
          disabled={disabled}
          onCommit={(value) => row.set(value, setters)}
        />
      );
    // Labels are translated here, while the stored value stays the one from the table.
    case 'select':
      return (
        <Select
          label={label}
          value={row.get(config)}
          options={row.options.map(({ value, labelKey }) => ({ value, label: t(labelKey) }))}
          disabled={disabled}
          onChange={(value) => row.set(value, setters)}
        />
      );
  }
}
