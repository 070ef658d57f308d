/*
 * Draws one design as a list item: a button that opens it or, while its name is being typed, a
 * plain box with a text field. The card itself keeps just this mode and whether the focus must
 * come back. Changes go out through the callbacks it is given, and the note below it is asked for
 * with noteFor on each render. The star and the menu entries for changes appear only with the
 * callbacks they need.
 */
import { useId, useState } from 'react';
import { formatAgo } from '../../../core/texts/units.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { MenuButton, type MenuItem } from '../../../core/ui/Menu.tsx';
import { GraphicThumbnail } from '../../preview/GraphicThumbnail.tsx';
import type { DesignState, HubDesign } from '../designs/designList.ts';
import { kindOfGraphic } from '../designs/typeOfGraphic.ts';
import { CardRenameField } from './CardRenameField.tsx';
import { LookThumbnail } from './LookThumbnail.tsx';
import { CardNote } from './NoteView.tsx';
import { StarButton } from './StarButton.tsx';
import type { DesignCardActions } from './useDesignCardActions.ts';
import '../hubTexts.ts';
import '../hub.css';

interface Props {
  design: HubDesign;
  onOpen: (design: HubDesign) => void;
  starred?: boolean;
  onToggleStar?: (design: HubDesign) => void;
  actions?: DesignCardActions;
}

/** A look or a graphic of the operator's own: one key that opens it, with its star and its menu. */
export function DesignCard({ design, onOpen, starred = false, onToggleStar, actions }: Props) {
  const t = useTranslate();
  // Many cards share a page, so the ids that the aria attributes point to need a prefix of their
  // own per card.
  const id = useId();
  // While true, the field takes the place of the whole button, since an input can't sit inside a
  // button, and the star and the menu are hidden.
  const [isRenamed, setRenamed] = useState(false);
  // Set when Enter or Escape closed the field, so that the button that mounts next takes the
  // focus. After a blur it is false, and the focus stays where the user has put it.
  const [isBack, setBack] = useState(false);
  const { key, name } = design;
  const note = actions?.noteFor(design);
  const picture = (
    <span className="hub-picture" aria-hidden="true">
      {design.kind === 'broadcast' ? (
        <LookThumbnail look={design.theme} />
      ) : (
        <GraphicThumbnail
          graphic={design.def}
          label={t('control.studio.design.thumbAria', { name: design.name })}
        />
      )}
    </span>
  );
  return (
    <li className="hub-card">
      {isRenamed ? (
        <div className="hub-card-open">
          {picture}
          <CardRenameField
            name={name}
            onDone={(next, byKey) => {
              // The field closes before the rename is answered; until the design itself changes,
              // the card shows the old name.
              setRenamed(false);
              setBack(byKey);
              // Null, blank and unchanged names start no request. For a card named "News", typing
              // " News " is skipped too, while " Sport " is handed on as typed.
              if (next?.trim() && next.trim() !== name) void actions?.change?.rename(design, next);
            }}
          />
          <DesignMeta design={design} />
        </div>
      ) : (
        <button
          ref={isBack ? takeFocus : null}
          type="button"
          className="hub-card-open"
          data-design={key}
          aria-labelledby={`${id}-name`}
          aria-describedby={`${id}-meta`}
          onClick={() => onOpen(design)}
        >
          {picture}
          <b id={`${id}-name`} className="ui-cut" title={name}>
            {name}
          </b>
          <DesignMeta id={`${id}-meta`} design={design} />
        </button>
      )}
      {!isRenamed && (
        <span className="hub-card-keys">
          {onToggleStar && <StarButton name={name} starred={starred} onToggle={() => onToggleStar(design)} />}
          <MenuButton
            kind="quiet"
            size="s"
            label={t('control.studio.card.more', { name })}
            items={cardMenu()}
          />
        </span>
      )}
      {note && <CardNote note={note} />}
    </li>
  );

  // Opening is offered in each case, renaming and copying need `change`, and the star entry needs
  // its callback. Deleting comes last, behind a rule.
  function cardMenu(): readonly MenuItem[] {
    const { change } = actions ?? {};
    return [
      { label: t('control.studio.card.open'), onSelect: () => onOpen(design) },
      ...(change
        ? [
            { label: t('control.studio.card.rename'), onSelect: () => setRenamed(true) },
            { label: t('control.studio.file.makeCopy'), onSelect: () => void change.duplicate(design) },
          ]
        : []),
      ...(onToggleStar
        ? [
            {
              label: t(starred ? 'control.studio.card.unstar' : 'control.studio.card.star'),
              onSelect: () => onToggleStar(design),
            },
          ]
        : []),
      ...(change
        ? [
            'rule' as const,
            {
              label: t('control.studio.card.trash'),
              warn: true,
              onSelect: () => void change.remove(design),
            },
          ]
        : []),
    ];
  }
}

/** Whoever has typed a name goes on at its card. */
const takeFocus = (card: HTMLElement | null) => card?.focus();

/**
 * The class added to the badge. The Record type makes a new state fail to compile until it has an
 * entry here.
 */
const toneOf: Readonly<Record<DesignState, string>> = { draft: 'hub-draft', changed: 'warn', published: '' };

/** How it stands, what it is, and when it was changed last. */
function DesignMeta({ id, design }: { id?: string; design: HubDesign }) {
  const t = useTranslate();
  const { state, updatedAt } = design;
  const ago = useAgo(updatedAt);
  // A look has no graphic definition to find a type by. A graphic for which none is found gets the
  // general label below.
  const type = design.kind === 'broadcast' ? undefined : kindOfGraphic(design.def);
  const kind =
    design.kind === 'broadcast'
      ? t('control.studio.design.broadcast')
      : t(type?.labelKey ?? 'control.studio.design.graphic');
  return (
    <span id={id} className="hub-meta">
      <span className={`ui-badge ${toneOf[state]}`}>{t(`control.studio.design.state.${state}`)}</span>
      <span className="ui-cut">
        {kind}
        {ago && ` · ${t('control.studio.design.editedAgo', { when: ago })}`}
      </span>
    </span>
  );
}

/** "2 hours ago", "just now"; empty for what is no time. */
export function useAgo(time: string | undefined): string {
  const t = useTranslate();
  const language = useLanguage();
  // Date.parse gives NaN for text that is no date, so a missing and an unreadable time both end as
  // an empty string, and DesignMeta then leaves out the part about the last edit. The hooks stand
  // above this return because their order must be the same on each render.
  if (!time || Number.isNaN(Date.parse(time))) return '';
  // An empty text from formatAgo is taken as too short a time to count.
  return formatAgo(language, time) || t('control.studio.ago.justNow');
}
