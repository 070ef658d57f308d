/*
 * Offers the popups of a graphic in a panel section, with buttons that add ready-made event cards.
 * Without a selection it lists all popups and the ways to add more; with selected layers it
 * narrows the list to the popups these depend on. The id of the open card lives here, so that
 * adding, renaming and toggling all steer the same list.
 */
import { useState } from 'react';
import { canvasOffAir } from '#common/document/format/canvas.ts';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import type { IconName } from '../../core/ui/icons.ts';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { testTrigger } from '../graphic/canvasShows.ts';
import { revealSelected } from '../graphic/useAddElements.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { AddPopup } from './AddPopup.tsx';
import { addEventPopup, type EventKind, eventKinds } from './eventCard.ts';
import { PopupList } from './PopupList.tsx';
import './popupTexts.ts';
import { popupsOf } from '../doc/popupsOf.ts';

/** What happens in the race and shows a part of the graphic for a moment; of selected layers, those that bring them. */
export function PopupsSection() {
  const t = useTranslate();
  const { elements } = useSelected();
  const triggers = useGraphic((draft) => draft.triggers) ?? [];
  const [opened, open] = useState<string | null>(null);
  const isWhole = elements.length === 0;
  const isOffAir = useGraphic(canvasOffAir);
  // The limit and the off-air check below go by the full list of triggers, not by this narrowed
  // one.
  const shown = isWhole ? triggers : triggers.filter(({ id }) => popupsOf(elements).has(id));
  // Nothing happens in a post.
  if (isOffAir && triggers.length === 0) return null;
  return (
    <PanelSection
      title={t('control.builder.trigger.title')}
      hint={isWhole ? t('control.builder.creative.eventsHelp') : undefined}
    >
      {isWhole && triggers.length < docLimits.triggers && <EventKeys onAdd={open} />}
      <PopupList popups={shown} opened={opened} onOpen={open} />
      {isWhole && (
        <>
          <AddPopup onAdd={open} />
          <p className="rul-note">{t('control.builder.trigger.note')}</p>
        </>
      )}
    </PanelSection>
  );
}

/**
 * Typed as a full record, so a new kind in eventCard.ts does not compile until it has an icon
 * here.
 */
const icons: Readonly<Record<EventKind, IconName>> = {
  flag: 'flag',
  fastestLap: 'stopwatch',
  fastestSector: 'bolt',
  pit: 'door-exit',
};

/** Each brings a card of its own, which shows at once. */
function EventKeys({ onAdd }: { onAdd: (id: string) => void }) {
  const t = useTranslate();
  const builder = useBuilder();
  const add = (kind: EventKind) => {
    // The translated title serves both as the text on the card and as the source of the popup id.
    // If the change is refused, nothing is revealed, opened or tested.
    if (!builder.change(addEventPopup(kind, t(`control.builder.creative.${kind}`)))) return;
    revealSelected(builder);
    // Read from the draft after the change, as the triggers of the last render do not have it yet.
    // The last one is the new one because addEventPopup appends; inserting it elsewhere would open
    // and test the wrong popup.
    const made: GraphicTrigger | undefined = builder.draft.triggers?.at(-1);
    if (!made) return;
    onAdd(made.id);
    testTrigger(made);
  };
  return (
    <div className="pop-events">
      {eventKinds.map((kind) => (
        <Button key={kind} icon={icons[kind]} onClick={() => add(kind)}>
          {t(`control.builder.creative.${kind}`)}
        </Button>
      ))}
    </div>
  );
}
