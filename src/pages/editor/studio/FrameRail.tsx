/*
 * Draws the column of buttons that open the panels of a surface, in the groups given by
 * railGroups. It keeps no open state of its own: the parent passes the open panel in and hears of
 * each press.
 */
import { Fragment, useRef } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import type { PanelId, Surface } from '../state/panels.ts';
import { panelElementId } from './panelFocus.ts';
import { railGroups, studioPanels } from './panels.ts';

interface Props {
  surface: Surface;
  /**
   * Null while no panel is open; no button is marked then.
   */
  open: PanelId | null;
  /**
   * Also called for the panel that is open already, so the parent decides what a second press
   * does.
   */
  onPress: (id: PanelId) => void;
}

/** One key for each panel. */
export function FrameRail({ surface, open, onPress }: Props) {
  const t = useTranslate();
  const rail = useRef<HTMLElement>(null);
  const panels = studioPanels[surface];
  // Panels that the surface lacks go first. A group can become empty through this and is dropped
  // below, before the rules between groups are placed.
  const groups = railGroups[surface].map((group) => group.filter((id) => panels[id]));
  return (
    <nav
      ref={rail}
      className="studio-rail"
      data-tour="te-panels"
      aria-label={t('control.studio.frame.rail')}
      data-region
      {...useArrowKeys(rail, 'column')}
    >
      {groups
        .filter((group) => group.length > 0)
        .map((group, index) => (
          <Fragment key={group[0]}>
            {index > 0 && <hr />}
            {group.map((id) => {
              const label = t(`control.studio.frame.item.${id}`);
              // aria-controls is set for the open panel alone, since a closed one has no element
              // with that id to point to.
              return (
                <button
                  key={id}
                  type="button"
                  className={id === open ? 'on' : ''}
                  title={label}
                  data-panel={id}
                  aria-expanded={id === open}
                  aria-controls={id === open ? panelElementId : undefined}
                  onClick={() => onPress(id)}
                >
                  <Icon name={panels[id]?.icon ?? 'layout-2'} size={20} />
                  <span>{label}</span>
                </button>
              );
            })}
          </Fragment>
        ))}
    </nav>
  );
}
