/*
 * Shows the problems found in the popups and below them a card for each popup it is given. The
 * caller holds the id of the open card, and the cards report back through onOpen with an id or
 * null.
 */
import type { GraphicTrigger } from '#common/document/format/document.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { problemText } from '../doc/problem.ts';
import { triggerProblems } from '../doc/triggerProblems.ts';
import { useGraphic } from '../graphic/builder.ts';
import { PopupCard } from './PopupCard.tsx';
import './popupTexts.ts';

interface Props {
  popups: readonly GraphicTrigger[];
  opened: string | null;
  onOpen: (id: string | null) => void;
}

/** One of them is open at a time. Above them stands what is wrong with them. */
export function PopupList({ popups, opened, onOpen }: Props) {
  const t = useTranslate();
  // Read from the whole graphic, not from the popups passed in, so a problem still shows when its
  // popup is filtered out by a selection.
  const problems = useGraphic(triggerProblems);
  // A rename changes the card's key and mounts it anew. Passing onOpen as onRename moves the
  // opened id along, so the card stays open.
  return (
    <>
      {problems.map((problem) => (
        <p key={problemText(problem, t)} className="rul-note warn" role="alert">
          {problemText(problem, t)}
        </p>
      ))}
      {popups.length > 0 && (
        <ul>
          {popups.map((popup) => (
            <PopupCard
              key={popup.id}
              popup={popup}
              isOpen={popup.id === opened}
              onToggle={(isOpen) => onOpen(isOpen ? popup.id : null)}
              onRename={onOpen}
            />
          ))}
        </ul>
      )}
    </>
  );
}
