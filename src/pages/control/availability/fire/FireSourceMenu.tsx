/*
 * Shows an arrow button and, while it is open, a radio menu of the sessions a board can take its
 * content from. The component decides nothing about the sessions: names, choices and the current
 * pick come in with `state`. A choice goes to `fire`, and whatever that returns is handed straight
 * to `onFired`. The only state kept here is the anchor element, which is also the sign that the
 * menu is open.
 */
import { useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Menu, type MenuItem } from '../../../core/ui/Menu.tsx';
import type { SourceSession } from './sourceSessions.ts';
import type { SceneFireState } from './useSceneFire.ts';

interface Props {
  state: SceneFireState;
  /** Names the look: "card" in boards and forms, "pgl" in the take bar. */
  variant: string;
  disabled?: boolean;
  /** Hears what the operator must know of the choice, or null. */
  onFired: (notice: string | null) => void;
}

/** The arrow beside a board's button: which session the board shows. */
export function FireSourceMenu({ state, variant, disabled, onFired }: Props) {
  const t = useTranslate();
  const [anchor, setAnchor] = useState<Element | null>(null);
  const { name, menu, pickedNum, onAir, autoText, autoBlocked, fire } = state;

  // An item is marked only while the board is on air, so a pick that is still remembered isn't
  // shown as running. `text` changes the label alone; the hint keeps the session's plain name.
  const sessionItem = ({ sessionNum, label }: SourceSession, text = label): MenuItem => ({
    label: text,
    hint: t('control.fire.sessionHint', { name, session: label }),
    radio: true,
    on: onAir && pickedNum === sessionNum,
    onSelect: () => onFired(fire(sessionNum)),
  });
  const { suggested, others } = menu;
  const items: MenuItem[] = [
    { heading: t('control.fire.menuHead', { name }) },
    ...(suggested ? [sessionItem(suggested, t('control.fire.suggested', { session: suggested.label }))] : []),
    {
      label: t('control.fire.auto'),
      note: autoBlocked ?? autoText,
      hint: autoBlocked ?? t('control.fire.autoHint', { name, source: autoText }),
      radio: true,
      on: onAir && pickedNum === null,
      refused: autoBlocked !== null,
      // Null asks for the automatic source. It can't be replaced by 0, which is a session's
      // number.
      onSelect: () => onFired(fire(null)),
    },
    ...others.map((session) => sessionItem(session)),
    ...(suggested || others.length > 0
      ? []
      : [{ heading: t(state.cue === 'grid' ? 'control.fire.none.grid' : 'control.fire.none.results') }]),
  ];
  const label = t('control.fire.arrowAria', { name });
  return (
    <>
      <Button
        size="l"
        icon="chevron-down"
        className={`fire-arrow fire-arrow--${variant}`}
        label={label}
        disabled={disabled}
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
      />
      {anchor && !disabled && (
        <Menu
          label={label}
          items={items}
          anchor={anchor}
          placement="bottom-end"
          onClose={() => setAnchor(null)}
        />
      )}
    </>
  );
}
