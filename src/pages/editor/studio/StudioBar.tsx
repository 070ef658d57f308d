/*
 * Lays out the bar in three groups and leaves the state to its caller: name, history, actions and
 * the saving display all come in as props. The keys on the right are different, as they are looked
 * up by surface in barKeys and loaded when drawn. A context can put something else in the place of
 * the home key.
 */
import { type ReactNode, use } from 'react';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { MenuButton } from '../../core/ui/Menu.tsx';
import { focusCanvas } from '../graphic/canvasRegion.ts';
import { goTo } from '../state/intent.ts';
import type { Surface } from '../state/panels.ts';
import { BarStartContext } from './BarStartContext.ts';
import { type BarKey, barKeys } from './bar.ts';
import { type FileActions, FileMenu } from './FileMenu.tsx';
import { GraphicNameField } from './GraphicNameField.tsx';
import { WindowLamp } from './WindowLamp.tsx';

/**
 * Options are told apart by id, and value is the id of the one now open.
 */
interface Switcher {
  readonly options: readonly { readonly id: string; readonly label: string }[];
  readonly value: string;
  readonly onChange: (id: string) => void;
}

/**
 * What is optional here drops its part of the bar when it is missing: no crumb, no way back and no
 * slash; no switcher, a plain badge instead of a menu.
 */
interface Props {
  surface: Surface;
  name: string;
  onRename?: (name: string) => void;
  /** What kind of design it is. */
  typeLabel: string;
  /** Leads to the others of its kind. */
  switcher?: Switcher;
  /**
   * The bar keeps no history of its own. The two flags only disable the keys, and a press calls
   * undo or redo as given.
   */
  history: {
    readonly canUndo: boolean;
    readonly canRedo: boolean;
    readonly undo: () => void;
    readonly redo: () => void;
  };
  /** Where a person came from. */
  crumb?: { readonly label: string; readonly onBack: () => void };
  actions: FileActions;
  /** How it is saved. */
  saving: ReactNode;
  /** Made to be saved as a picture, never for air. */
  exportOnly?: boolean;
}

/** The bar above the canvas: home, file and history; what is edited; and what comes next. */
export function StudioBar(props: Props) {
  const { surface, name, onRename, typeLabel, switcher, history, crumb, actions, saving, exportOnly } = props;
  const t = useTranslate();
  // Only null or undefined falls back to the home key. Any other value of the context takes its
  // place, even one that draws nothing.
  const start = use(BarStartContext);
  return (
    <section className="studio-bar" aria-label={t('control.studio.bar.label')} data-region>
      <h1 className="ui-unseen">{t('control.studio.bar.heading', { name })}</h1>
      <WindowLamp />
      <div>
        <button type="button" className="ui-btn studio-skip" onClick={focusCanvas}>
          {t('control.studio.bar.skipToCanvas')}
        </button>
        {start ?? (
          <Button
            kind="quiet"
            icon="home"
            label={t('control.studio.nav.home')}
            onClick={() => void goTo({ page: 'home' })}
          />
        )}
        <FileMenu surface={surface} actions={actions} />
        <i className="studio-sep" />
        <Button
          kind="quiet"
          icon="arrow-back-up"
          label={t('control.te.undo')}
          title={t('control.te.undoTitle')}
          disabled={!history.canUndo}
          onClick={history.undo}
        />
        <Button
          kind="quiet"
          icon="arrow-forward-up"
          label={t('control.te.redo')}
          title={t('control.te.redoTitle')}
          disabled={!history.canRedo}
          onClick={history.redo}
        />
        {saving}
      </div>
      <div>
        {crumb && (
          <>
            <Button kind="quiet" icon="chevron-left" onClick={crumb.onBack}>
              {crumb.label}
            </Button>
            <span className="studio-slash">/</span>
          </>
        )}
        <GraphicNameField name={name} onRename={onRename} />
        <TypeChip label={typeLabel} switcher={switcher} />
        {exportOnly && (
          <span className="studio-export" title={t('control.studio.export.chipHint')}>
            <Badge>{t('control.studio.export.chip')}</Badge>
          </span>
        )}
      </div>
      <div>
        {(['resize', 'preview', 'check', 'publish'] as const).map((key) => (
          <BarSlot key={key} surface={surface} name={key} />
        ))}
      </div>
    </section>
  );
}

/**
 * The bar asks for the same four keys in the same order on each surface; one that barKeys does not
 * have for a surface leaves no gap element behind.
 */
function BarSlot({ surface, name }: { surface: Surface; name: BarKey }) {
  const load = barKeys[surface][name];
  if (!load) return null;
  // lazyPage runs at each render here, so the loader should stay the one function held in barKeys.
  // A function written inline would be a new one each time.
  const Key = lazyPage(load);
  return <Key />;
}

/**
 * The design's type as a badge, or as a menu that leads to its siblings.
 */
function TypeChip({ label, switcher }: { label: string; switcher?: Switcher }) {
  const t = useTranslate();
  // A single option would be the design that is already open, so a menu needs at least two.
  if (!switcher || switcher.options.length < 2) return <Badge>{label}</Badge>;
  const { options, value, onChange } = switcher;
  return (
    <MenuButton
      size="s"
      className="studio-type"
      label={t('control.studio.bar.switchMenu')}
      aria-label={t('control.studio.bar.switchAria', { name: label })}
      items={options.map(({ id, label: name }) => ({
        label: name,
        on: id === value,
        radio: true,
        // The entry that is already on can be pressed as well; it does nothing, so onChange is
        // called for a real change only.
        onSelect: () => {
          if (id !== value) onChange(id);
        },
      }))}
    >
      {label}
    </MenuButton>
  );
}
