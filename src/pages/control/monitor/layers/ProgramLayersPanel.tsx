/*
 * Lists the overlays as rows by group, with search, a theme choice and an optional inspector,
 * while the layout is being edited. Two kinds of state meet here: the edit state decides what the
 * monitor shows (forced samples, hidden keys, the active layer), and the scene decides what is on
 * air. `layerGroups` joins both into `Layer` objects on each render, the rows hand these back to
 * the actions, and the actions change one state or the other. Keyboard events first try to move
 * within a column and then fall through to the general arrow key handling.
 */
import { type KeyboardEvent, useEffect, useMemo, useRef } from 'react';
import { graphicIdOfKey, sampleOverlays } from '#common/domain/overlays/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneConfig, useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useStoredSwitch } from '../../../core/storage/useStoredSwitch.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Group } from '../../../core/ui/Group.tsx';
import { Lamp } from '../../../core/ui/Lamp.tsx';
import { SearchField } from '../../../core/ui/SearchField.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useKeptState } from '../../../core/ui/useKeptState.ts';
import { LockedLayoutNote } from '../../../forms/kit/LockedLayoutNote.tsx';
import { type OverlayCatalogueEntry, useOverlayCatalogue } from '../../../overlays/useOverlayCatalogue.ts';
import type { MonitorEdit } from '../monitorEdit.ts';
import { useSeenOverlays } from '../obsSources.ts';
import { LayerInspector } from './LayerInspector.tsx';
import { type LayerActions, LayerRow } from './LayerRow.tsx';
import { type Layer, type LayerGroup, layerGroups } from './layerList.ts';
import './layers.css';
import '../monitorTexts.ts';

interface Props {
  edit: MonitorEdit;
  /** Draws the inspector of the chosen layer under the list. */
  inspector?: boolean;
  /** In a studio, where all custom graphics are its own. */
  studio?: boolean;
}

/** Every overlay of the program while its layout is edited. */
export function ProgramLayersPanel({ edit, inspector = true, studio = false }: Props) {
  // The hooks sit in `Layers`, so none of them runs while nothing is edited, and the list is
  // mounted afresh when editing starts.
  return edit.editing ? <Layers edit={edit} inspector={inspector} studio={studio} /> : null;
}

function Layers({ edit, inspector, studio }: Required<Props>) {
  const t = useTranslate();
  const { config } = useSceneConfig();
  const seen = useSeenOverlays();
  const actions = useLayerActions(edit);
  const { overlays } = useOverlayCatalogue();
  const [hideOff, setHideOff] = useStoredSwitch('qor.layers.hideOff');
  const [query, setQuery] = useKeptState('layers.search', '');
  const list = useRef<HTMLDivElement>(null);
  const keys = useArrowKeys(list);
  // The inspector may have taken the row's place.
  const { activeKey } = edit;
  // Runs after the render that marked the new row, so `.active` already finds it. With `nearest` a
  // row that is in full view doesn't scroll. The row may also be absent, filtered out by the
  // search, and then nothing happens.
  useEffect(() => {
    if (activeKey === null) return;
    list.current?.querySelector('.pll-row.active')?.scrollIntoView({ block: 'nearest' });
  }, [activeKey]);

  // A custom graphic skips the translation and keeps its catalogue label; the others fall back to
  // that label when their display name is empty.
  const labelOf = ({ key, label }: OverlayCatalogueEntry) =>
    (graphicIdOfKey(key) === null && overlayDisplayName(key, label, t)) || label;
  const groups = layerGroups(overlays, labelOf, config, edit, seen, { hideOff, query });
  const heads: Readonly<Record<LayerGroup, string>> = {
    overlays: t('control.preview.layers.groupOverlays'),
    custom: t(studio ? 'control.preview.layers.groupStudio' : 'control.preview.layers.groupCustom'),
    takeovers: t('control.preview.layers.groupTakeovers'),
  };

  return (
    <section className="pll" aria-label={t('control.preview.layers.title')}>
      <header className="pll-head">
        <h3 title={t(studio ? 'control.preview.layers.titleHintStudio' : 'control.preview.layers.titleHint')}>
          {t('control.preview.layers.title')}
        </h3>
        <Group label={t('control.preview.layers.title')}>
          <Button
            size="s"
            title={t('control.preview.layers.allHint')}
            onClick={() => {
              // Forcing the samples is not enough, since a hidden key stays out of the monitor
              // even when it is forced. Both lists have to be set.
              edit.setForcedKeys([...sampleOverlays]);
              edit.setHiddenKeys([]);
            }}
          >
            {t('control.preview.layers.all')}
          </Button>
          <Button
            size="s"
            title={t('control.preview.layers.noneHint')}
            onClick={() => {
              edit.setForcedKeys([]);
              // Takes the keys from the whole catalogue, so layers that the search or the filter
              // leaves out of the list are hidden too.
              edit.setHiddenKeys(overlays.map(({ key }) => key));
            }}
          >
            {t('control.preview.layers.none')}
          </Button>
          <Button
            size="s"
            on={hideOff}
            title={t('control.preview.layers.hideOffHint')}
            onClick={() => setHideOff(!hideOff)}
          >
            {t('control.preview.layers.hideOff')}
          </Button>
          <Button
            size="s"
            kind="primary"
            title={t('control.preview.layers.doneHint')}
            onClick={() => edit.setEditing(false)}
          >
            {t('control.preview.layers.done')}
          </Button>
        </Group>
      </header>
      <ThemePicker />
      <LockedLayoutNote />
      <div className="pll-find">
        <SearchField label={t('control.preview.layers.search')} value={query} onChange={setQuery} wide />
        <p className="pll-legend">
          <span>
            <Lamp state="air" /> {t('control.preview.layers.onAir')}
          </span>
          <span>
            <Lamp state="next" /> {t('control.preview.layers.preview')}
          </span>
        </p>
      </div>
      <div
        ref={list}
        role="toolbar"
        aria-orientation="vertical"
        aria-label={t('control.preview.layers.title')}
        className="pll-list"
        {...keys}
        onKeyDown={(event) => {
          // Stands after the spread of `keys` and so replaces its `onKeyDown`; that is why the
          // handler is called by hand here. Spread later, `keys` would win and the column movement
          // would be lost.
          if (!moveInColumn(event)) keys.onKeyDown(event);
        }}
      >
        {query.trim() !== '' && groups.length === 0 && (
          <p className="pll-none">{t('control.preview.layers.searchNone', { query: query.trim() })}</p>
        )}
        {groups.map(({ group, layers }) => (
          <div key={group}>
            <h4>{heads[group]}</h4>
            <ul>
              {layers.map((layer) => (
                <LayerRow key={layer.key} layer={layer} actions={actions} />
              ))}
            </ul>
          </div>
        ))}
      </div>
      {inspector && edit.activeKey !== null && <LayerInspector edit={edit} layerKey={edit.activeKey} />}
    </section>
  );
}

function useLayerActions({ toggleForced, toggleHidden, setActiveKey }: MonitorEdit): LayerActions {
  const store = useSceneStore();
  const { setters, actions } = useSceneControls();
  // The object stays the same until one of its sources changes, so a change of the scene config
  // alone gives the rows no new actions.
  return useMemo(() => {
    /** One that waits for its moment needs a sample, or there is nothing to take hold of. */
    const show = ({ key, forceable, seen, forced, hidden }: Layer) => {
      // The two steps are independent: an off-air layer that was hidden and has a sample needs
      // both to appear. One that viewers already see is merely unhidden, without a sample.
      if (hidden) toggleHidden(key);
      if (forceable && !seen && !forced) toggleForced(key);
    };
    // A layer that is on air and also forced needs both steps, or it would stay shown through
    // `onAir` after its sample is gone. The flags are those of the row's last render.
    const hide = ({ key, onAir, forced, hidden }: Layer) => {
      if (forced) toggleForced(key);
      if (onAir && !hidden) toggleHidden(key);
    };
    return {
      // Changes the scene and with it the programme, while `toggleShown` and `select` touch just
      // the edit state.
      toggleAir: ({ key, onAir }) => actions.setFeatureManual(key, !onAir),
      toggleShown: (layer) => (layer.shown ? hide(layer) : show(layer)),
      // Selecting reveals a layer but doesn't hide it again, so a second click on the same row
      // leaves it in the monitor.
      select(layer) {
        setActiveKey(layer.key);
        show(layer);
      },
      toggleKeepUp({ key, keptUp }) {
        // Read at the click and not taken from a render, so the new list builds on the current one
        // and the memo needs no config. With ['a'] kept, toggling 'b' gives ['a', 'b'], and
        // toggling it again gives ['a'].
        const kept = store.read().takeoverKeepUp;
        setters.setTakeoverKeepUp(keptUp ? kept.filter((other) => other !== key) : [...kept, key]);
      },
    };
  }, [store, setters, actions, toggleForced, toggleHidden, setActiveKey]);
}

function ThemePicker() {
  const t = useTranslate();
  const { theme, setThemeId } = useTheme();
  return (
    <div className="pll-theme" title={t('control.preview.layers.themeHint')}>
      <span>{t('control.preview.layers.theme')}</span>
      <Select
        size="s"
        label={t('control.preview.layers.theme')}
        title={t('control.preview.layers.themeSelectHint')}
        value={theme.themeId}
        options={themeList.map(({ id, name }) => ({ value: id as string, label: name }))}
        onChange={setThemeId}
      />
    </div>
  );
}

/** Up and down go to the same control of the next layer that has it. */
function moveInColumn(event: KeyboardEvent<HTMLElement>): boolean {
  const step = { ArrowUp: -1, ArrowDown: 1 }[event.key];
  const column = (event.target as HTMLElement).dataset.col;
  // Returning false leaves the event to the caller, which passes it on to the general handler.
  // That covers other keys, elements without a column and arrows pressed with Alt, Ctrl or Meta.
  if (!step || !column || event.altKey || event.ctrlKey || event.metaKey) return false;
  // Searches the whole toolbar in document order, so a step can cross from one group into the
  // next. Disabled buttons are skipped.
  const same = [...event.currentTarget.querySelectorAll<HTMLButtonElement>(`[data-col="${column}"]:enabled`)];
  const next = same[same.indexOf(event.target as HTMLButtonElement) + step];
  // Also done at either end, where there is no next button: focus stays put, the page doesn't
  // scroll, and true keeps the general handler from acting on the same key.
  event.preventDefault();
  next?.focus();
  return true;
}
