import equal from 'fast-deep-equal';
import { memo } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button, type ButtonProps } from '../../core/ui/Button.tsx';
import { FilledIcon, Icon } from '../../core/ui/Icon.tsx';
import { CueKey } from '../../core/ui/Lamp.tsx';
import { UnhideButton } from '../availability/UnhideButton.tsx';
import { type BoardCell, blockTitle, cellWord } from './boardCell.ts';
import { MoversShowDropdown } from './MoversShowDropdown.tsx';
import { KeptOffText } from './NotOnAirChip.tsx';
import { RegionStatusChip } from './RegionStatusChip.tsx';
import './boardTexts.ts';

/** Always the same functions, so that a cell is drawn again only when something about it changes. */
export interface CellActions {
  readonly press: (cell: BoardCell) => void;
  readonly toggleWhy: (cell: BoardCell) => void;
  readonly ignore: (cell: BoardCell) => void;
  readonly pinTop: (cell: BoardCell) => void;
  readonly pinTab: (cell: BoardCell) => void;
  readonly toggleDrawer: (cell: BoardCell) => void;
}

interface Props {
  cell: BoardCell;
  actions: CellActions;
  labelOf: (overlayKey: string) => string;
  /** Stands before the state. */
  note?: string;
  compact: boolean;
  /** The guided tour points at it. */
  isFirst: boolean;
  isDrawerOpen: boolean;
  isWhyOpen: boolean;
}

/** One graphic: a press puts it on air or takes it off. Its tools come with the pointer or the focus. */
export const OverlayBoardCell = memo(Cell, equal);

function Cell({ cell, actions, labelOf, note, compact, isFirst, isDrawerOpen, isWhyOpen }: Props) {
  const t = useTranslate();
  const { key, label, on, lamp, state, block, hint } = cell;
  const tour = (name: string) => (isFirst ? name : undefined);
  const isOpen = isDrawerOpen && !compact;
  return (
    <div
      className={`ob-cell ${isOpen ? 'has-drawer' : ''} ${isWhyOpen ? 'has-why' : ''}`}
      data-overlay-key={key}
    >
      <CueKey
        shape="cell"
        state={lamp}
        label={label}
        note={
          <>
            {note && <span>{note}</span>}
            <CellWords cell={cell} labelOf={labelOf} />
          </>
        }
        className="ob-toggle"
        aria-pressed={on}
        title={hint}
        tabIndex={-1}
        data-tour={tour('ob-toggle')}
        onClick={() => actions.press(cell)}
      />
      <span className="ob-acts">
        {state === 'lh' && <UnhideButton overlayKey={key} label={label} className="ob-act set" />}
        {state === 'warn' && block && (
          <>
            <Act
              icon="x"
              isSet
              aria-label={t('control.air.ignore.aria', { label })}
              title={t('control.air.ignore.title')}
              onClick={() => actions.ignore(cell)}
            />
            <Act
              icon="help-circle"
              isSet
              aria-label={t('control.air.why.aria', { label })}
              title={blockTitle(t, label, block)}
              aria-expanded={isWhyOpen}
              onClick={() => actions.toggleWhy(cell)}
            />
          </>
        )}
        {!compact && (
          <>
            {key === 'movers' && <MoversShowDropdown />}
            <Act
              icon="arrow-bar-to-up"
              isSet={cell.pinnedTop}
              aria-pressed={cell.pinnedTop}
              aria-label={t(cell.pinnedTop ? 'control.ob.pinTop.removeAria' : 'control.ob.pinTop.addAria', {
                label,
              })}
              title={t(cell.pinnedTop ? 'control.ob.pinTop.onTitle' : 'control.ob.pinTop.offTitle')}
              data-tour={tour('ob-pin-top')}
              onClick={() => actions.pinTop(cell)}
            />
            <Act
              className="ob-pin-tab"
              isSet={cell.pinnedTab}
              aria-pressed={cell.pinnedTab}
              aria-label={t(cell.pinnedTab ? 'control.ob.pinTab.removeAria' : 'control.ob.pinTab.addAria', {
                label,
              })}
              title={t(cell.pinnedTab ? 'control.ob.pinTab.onTitle' : 'control.ob.pinTab.offTitle')}
              onClick={() => actions.pinTab(cell)}
            >
              {cell.pinnedTab ? <FilledIcon name="pinned" size={14} /> : <Icon name="pin" size={14} />}
            </Act>
            <Act
              icon="settings"
              className="ob-gear"
              isSet={isOpen}
              aria-expanded={isOpen}
              aria-label={t('control.ob.gear.aria', { label })}
              title={t('control.ob.gear.aria', { label })}
              data-tour={tour('ob-gear')}
              onClick={() => actions.toggleDrawer(cell)}
            />
          </>
        )}
      </span>
    </div>
  );
}

/** A small tool of the cell. What is set stays in sight. */
function Act({ isSet, className = '', ...rest }: ButtonProps & { isSet: boolean }) {
  const classes = `ob-act ${isSet ? 'set' : ''} ${className}`;
  return <Button kind="quiet" size="s" tabIndex={-1} className={classes} {...rest} />;
}

/** Whether viewers see it, else what is in the way. */
export function CellWords({ cell, labelOf }: Pick<Props, 'cell' | 'labelOf'>) {
  const t = useTranslate();
  const { key, state, region, stings } = cell;
  const kept = state === 'lh' && cell.kept?.reason === 'hidden' ? null : cell.kept;
  const text = cellWord(t, cell);
  return (
    <>
      {text && <span>{text}</span>}
      <RegionStatusChip overlayKey={key} status={region} />
      {kept && <KeptOffText overlayKey={key} reason={kept} labelOf={labelOf} />}
      <PlayedStings stings={stings} />
    </>
  );
}

/** At which moments it comes by itself; nothing for a graphic that plays none. */
export function PlayedStings({ stings }: Pick<BoardCell, 'stings'>) {
  const t = useTranslate();
  if (stings.length === 0) return null;
  const names = stings.map((moment) => t(`control.ob.sting.${moment}`)).join(', ');
  const plays = t('control.ob.playsSting', { names });
  return <span title={t('control.ob.playsSting.title', { plays })}>{plays}</span>;
}
