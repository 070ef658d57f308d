/*
 * Offers a championship that is linked to a sheet the move into the league, by a lasting label and
 * by a dialog that asks now and then. Both set the same isMoving flag, which opens
 * MoveToHubWizard. The answer to the dialog is stored as text under NOTICE_KEY, and isNoticeDue
 * reads it to decide when to ask again.
 */
import { useState } from 'react';
import { deployment } from '#common/domain/deployment.ts';
import { useBroadcastQuiet } from '../../../control/shell/useBroadcastQuiet.ts';
import { useAccountSession } from '../../../core/account/useAccountSession.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useStoredText } from '../../../core/storage/useStoredText.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import type { LinkSeason } from '../useSeasonLinking.ts';
import { MoveToHubWizard } from './MoveToHubWizard.tsx';
import { isNoticeDue, NOTICE_KEY, noticeChoice } from './retireNotice.ts';
import './seasonTexts.ts';

interface Props {
  championshipId: string;
  /**
   * False hides the label and the question but not an open wizard, which can thus still show its
   * last view when the link changes during the move.
   */
  isSheetLinked: boolean;
  onLink: LinkSeason;
}

/** The way of a championship out of its spreadsheet into the league; nothing where there is no league service. */
export function SheetRetirement({ championshipId, isSheetLinked, onLink }: Props) {
  const { leagueImportStage } = getBridge();
  const session = useAccountSession();
  const [isMoving, setMoving] = useState(false);
  // Has to stay below the hooks, since React needs them in the same order on each render.
  if (!leagueImportStage || !session || session.unavailable) return null;
  // While the wizard is open, the notice below is told that no sheet is linked, so that two
  // dialogs never stand on top of each other.
  const move = () => setMoving(true);
  return (
    <>
      {isSheetLinked && <SheetLegacyLabel onMove={move} />}
      <SheetRetireNotice isSheetLinked={isSheetLinked && !isMoving} onMove={move} />
      {isMoving && (
        <MoveToHubWizard championshipId={championshipId} onClose={() => setMoving(false)} onLink={onLink} />
      )}
    </>
  );
}

/**
 * May render nothing, so the sentences that it ends must make sense without it.
 */
function HowTo() {
  const t = useTranslate();
  if (!deployment.howToUrl) return null;
  return (
    <a href={deployment.howToUrl} target="_blank" rel="noreferrer">
      {t('control.champ.sheetRetire.howTo')}
    </a>
  );
}

function SheetLegacyLabel({ onMove }: { onMove: () => void }) {
  const t = useTranslate();
  return (
    <div className="chp-legacy chp-bar" data-testid="sheet-legacy">
      <b className="chp-legacy-label">{t('control.champ.sheetRetire.label')}</b>
      <span className="chp-hint">
        {t('control.champ.sheetRetire.note')} <HowTo />
      </span>
      <Button size="s" data-testid="sheet-move" onClick={onMove}>
        {t('control.champ.sheetRetire.move')}
      </Button>
    </div>
  );
}

/** Asks once, never during a show, and again after two weeks at the earliest. */
function SheetRetireNotice({ isSheetLinked, onMove }: { isSheetLinked: boolean; onMove: () => void }) {
  const t = useTranslate();
  const { quiet: isQuiet } = useBroadcastQuiet();
  const [stored, setStored] = useStoredText(NOTICE_KEY);
  // Read once when the component mounts. If 13 days have passed by then, the question doesn't come
  // up merely because the page stays open for another day.
  const [openedAt] = useState(Date.now);
  // Needed besides the stored answer: 'later' stores a time after openedAt, which isNoticeDue
  // takes for a clock that was set back. Opened at 1000 and answered at 5000, the notice would
  // still be due without this flag.
  const [isAnswered, setAnswered] = useState(false);
  if (isAnswered || !isNoticeDue({ isSheetLinked, isQuiet, stored, now: openedAt })) return null;
  const answer = (choice: 'never' | 'later') => {
    // Takes the time anew, so the two weeks count from the answer and not from openedAt.
    setStored(noticeChoice(choice, Date.now()));
    setAnswered(true);
  };
  return (
    <Dialog
      title={t('control.champ.sheetRetire.popup.title')}
      onClose={() => answer('later')}
      actions={
        <>
          <Button kind="quiet" data-testid="sr-never" onClick={() => answer('never')}>
            {t('control.champ.sheetRetire.popup.never')}
          </Button>
          <Button kind="quiet" data-testid="sr-later" onClick={() => answer('later')}>
            {t('control.champ.sheetRetire.popup.later')}
          </Button>
          <Button
            kind="primary"
            data-testid="sr-move"
            onClick={() => {
              // Starting the move counts as 'later', not 'never': whoever leaves the wizard
              // halfway is asked again after two weeks.
              answer('later');
              onMove();
            }}
          >
            {t('control.champ.sheetRetire.move')}
          </Button>
        </>
      }
    >
      <div data-testid="sheet-retire-notice">
        <p>{t('control.champ.sheetRetire.note')}</p>
        <p className="chp-hint">
          {t('control.champ.sheetRetire.popup.body')} <HowTo />
        </p>
      </div>
    </Dialog>
  );
}
