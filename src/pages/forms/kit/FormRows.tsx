/*
 * Draws the rows of an overlay's form against the current scene config and writes changes at once
 * through the scene setters. `FormRows` drops the rows that don't apply, splits the rest into
 * groups at the headings and greys those that the overlay's look makes useless. Each row then goes
 * down through `Row` and `RowContent`; those that hold a value end in `ValueLine`, which adds the
 * key for resetting. The look comes from `useOverlayLook`, which combines the theme with a design
 * that may stand in for the overlay.
 */
import equal from 'fast-deep-equal';
import { createContext, Fragment, use } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import type { SceneSetters } from '../../core/scene/sceneSetters.ts';
import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { sceneAndPageOverrides } from '../../core/theme/sceneAndPageOverrides.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { ResetKey } from '../../core/ui/ResetKey.tsx';
import { engineTypeInfo } from '../../overlays/custom/engine/engineTypes.ts';
import { useGraphicDoc } from '../../overlays/custom/useGraphicDoc.ts';
import { SettingControl } from './FormControl.tsx';
import type { FormRow, OverlayLook, ValueRow } from './rows.ts';
import '../../core/texts/forms/formTexts.ts';
import './form.css';

/** Rows that stand above the form already, such as the quick settings in a drawer: the form leaves them out. */
export const RowsAboveContext = createContext<readonly FormRow[]>([]);

/**
 * `rows` should keep the same row objects in the same order between renders, since positions in it
 * serve as React keys.
 */
interface Props {
  overlayKey: string;
  rows: readonly FormRow[];
}

/** Settings that work at once, one a line. Nothing when none of them counts now. */
export function FormRows({ overlayKey, rows }: Props) {
  const { config } = useSceneConfig();
  const look = useOverlayLook(overlayKey);
  const above = use(RowsAboveContext);
  // Rows above are recognised by identity, so the context has to hold the very same objects; an
  // equal copy would be shown twice.
  const shown = rows.filter((row) => !above.includes(row) && (row.show?.(config, look) ?? true));
  if (shown.length === 0) return null;
  // The note on unused rows appears once, before the first of them, however many follow.
  const firstUnused = shown.find((row) => row.unused?.(look));
  // Keys are positions in the full list, not among the visible rows, so a row keeps its key, and
  // its control its state, when one before it in the group appears or goes.
  return (
    <div className="form-rows">
      {groupsOf(shown).map((group) => (
        <div key={rows.indexOf(group[0] as FormRow)} className="form-group">
          {group.map((row) => (
            <Fragment key={rows.indexOf(row)}>
              {row === firstUnused && <UnusedNote />}
              <Row overlayKey={overlayKey} row={row} isUnused={row.unused?.(look) ?? false} />
            </Fragment>
          ))}
        </div>
      ))}
    </div>
  );
}

/** A heading begins a group. */
function groupsOf(rows: readonly FormRow[]): readonly (readonly FormRow[])[] {
  // Head, a, head, b gives two groups of two. Rows that come before the first heading make a group
  // without one.
  const groups: FormRow[][] = [];
  for (const row of rows) {
    const last = groups.at(-1);
    if (last && row.kind !== 'head') last.push(row);
    else groups.push([row]);
  }
  return groups;
}

function UnusedNote() {
  const t = useTranslate();
  return <p className="form-note">{t('control.ovf.na')}</p>;
}

export function useOverlayLook(overlayKey: string): OverlayLook {
  const themeId = useOverlayThemeId(overlayKey);
  // The id of a design that is set for this overlay, by the scene or the page; without one the
  // built-in overlay is drawn.
  const designId = useTopic('session', ({ theme }) => sceneAndPageOverrides(theme)[overlayKey]);
  const design = useGraphicDoc(designId);
  // While an id is set but its design isn't there, the overlay counts as replaced, and this
  // changes once a design arrives that holds the built-in one. A pop-out without
  // `followLeaderboard` counts as following, since only an explicit false turns that off.
  return {
    themeId,
    isReplaced: Boolean(designId) && !(design && holdsBuiltIn(design, overlayKey)),
    followsPopout:
      design?.elements.some(
        (el) => el.type === 'repeater' && el.popout && el.popout.followLeaderboard !== false,
      ) ?? false,
  };
}

/** A design that was begun from the built-in overlay still draws it, by its settings. */
function holdsBuiltIn({ elements }: GraphicDoc, overlayKey: string): boolean {
  // A `builtinScene` element names its scene itself; for other types the scene comes from the
  // engine's table, and a type without an entry there doesn't match.
  return elements.some((el) =>
    el.type === 'builtinScene' ? el.scene === overlayKey : engineTypeInfo(el.type)?.scene === overlayKey,
  );
}

function Row({ overlayKey, row, isUnused }: { overlayKey: string; row: FormRow; isUnused: boolean }) {
  const t = useTranslate();
  const content = <RowContent overlayKey={overlayKey} row={row} disabled={isUnused} />;
  // The fieldset also disables the native controls of an 'own' row, whose content isn't given
  // `disabled`.
  return isUnused ? (
    <fieldset disabled title={t('control.ovf.na')}>
      {content}
    </fieldset>
  ) : (
    content
  );
}

function RowContent({ overlayKey, row, disabled }: { overlayKey: string; row: FormRow; disabled: boolean }) {
  const t = useTranslate();
  const { config } = useSceneConfig();
  // The kinds without a value are dealt with by name, so that what reaches the default is a
  // `ValueRow`. A new kind without a value needs a case of its own.
  switch (row.kind) {
    case 'own':
      return <row.Content overlayKey={overlayKey} />;
    case 'head':
      return <h3 className="form-head">{t(row.textKey, row.vars?.(config))}</h3>;
    case 'note':
      return <p className="form-note">{t(row.textKey, row.vars?.(config))}</p>;
    case 'warning':
      return (
        <p className="form-note warn">
          <Icon name="alert-triangle" /> {t(row.textKey, row.vars?.(config))}
        </p>
      );
    default:
      return <ValueLine row={row} disabled={disabled} />;
  }
}

function ValueLine({ row, disabled }: { row: ValueRow; disabled: boolean }) {
  const t = useTranslate();
  const { config, setters } = useSceneConfig();
  const label = t(row.labelKey);
  // A list to be ordered takes several lines, so it gets a block instead of a place at the right
  // of its label.
  const isWide = row.kind === 'order';
  return (
    <div className={`${isWide ? 'form-block' : 'ui-line'} ${disabled ? 'off' : ''}`}>
      <span title={row.tipKey && t(row.tipKey)}>
        {label}
        {!disabled && isChanged(row, config) && (
          <ResetKey label={label} onReset={() => resetRow(row, setters)} />
        )}
      </span>
      <SettingControl row={row} record={config} to={setters} label={label} disabled={disabled} />
    </div>
  );
}

function isChanged(row: ValueRow, config: SceneConfig): boolean {
  // The row's own `get` reads both scenes, so only this setting counts. The comparison is by
  // content, because two lists with the same entries needn't be the same array.
  return !equal(row.get(config), row.get(newProfileScene));
}

function resetRow({ get, set }: ValueRow, setters: SceneSetters): void {
  // Each kind of row takes what it gives.
  const setAny = set as (value: unknown, setters: SceneSetters) => void;
  // Takes the value from the same scene that `isChanged` compares with, and writes it as if the
  // user had entered it, so the row's own merging applies here too.
  setAny(get(newProfileScene), setters);
}
