/*
 * Shows the prepared announcement for a penalty and lets the operator reword, send or dismiss it.
 * The newest offer is displayed until he types; from then on his edited copy takes its place, and
 * newer offers wait behind it. Sending or dismissing drops the copy, which brings the newest offer
 * back into view.
 */
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { TextArea } from '../../core/ui/TextArea.tsx';
import { useBriefState } from '../../core/ui/useBriefState.ts';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { FreshGuard } from '../automation/cockpit/FreshGuard.tsx';
import { type AutoStewardOffer, useAutoSteward, useWhatBecameOf } from './useAutoSteward.ts';

const SENT_MS = 1500;

/** The announcement that race control has prepared for the newest penalty; each session begins without one. */
export function AutoStewardSection() {
  const session = useTopic('session', ({ raceControl }) => raceControl?.sessionKey);
  // The key mounts the block afresh for another session, so its short "sent" notice does not carry
  // over.
  return <Announcement key={session} session={session} />;
}

function Announcement({ session }: { session: string | undefined }) {
  const t = useTranslate();
  const newest = useAutoSteward();
  /** What the operator words himself stays until he is done with it, also while he looks at another page. */
  const [edited, setEdited] = useKeptState<AutoStewardOffer | null>(
    `race-admin.announcement.${session}`,
    null,
  );
  // The edited copy is the offer with other words: it keeps the key, so typing does not restart
  // the FreshGuard, and its air and dismiss still belong to the penalty it was made for.
  const offer = edited ?? newest;
  // Follows the edited offer alone; an untouched one is simply replaced by whatever is newest.
  const became = useWhatBecameOf(edited);
  const text = offer?.text ?? '';
  const [isSent, setSent] = useBriefState(false, SENT_MS);

  const dismiss = () => {
    // If the dismissal is not accepted, the operator's words stay in the field.
    if (offer?.dismiss()) setEdited(null);
  };
  const send = () => {
    // Leaves without clearing anything when sending fails, so the text can be sent again.
    if (!offer?.air(text.trim())) return;
    setSent(true);
    setEdited(null);
  };
  const sentWords = `${t('control.raceadmin.autostew.send')} ✓`;
  return (
    <PanelBlock
      id="ra.announcement"
      title={t('control.raceadmin.autostew.title')}
      waits={offer !== null}
      summary={offer ? '' : t(isSent ? 'control.raceadmin.autostew.sent' : 'control.raceadmin.autostew.none')}
      className="ra-foot"
    >
      {offer ? (
        <>
          <p className="ra-why">{offer.reason}</p>
          <TextArea
            label={t('control.raceadmin.autostew.title')}
            rows={2}
            maxLength={1024}
            value={text}
            onChange={(words) => setEdited({ ...offer, text: words })}
          />
          {became !== null && (
            <p className="ra-why" role="status">
              {became}
            </p>
          )}
          <FreshGuard key={offer.key}>
            <div className="ra-send">
              <Button kind="quiet" onClick={dismiss}>
                {t('control.raceadmin.autostew.dismiss')}
              </Button>
              <Button size="l" disabled={!text.trim()} onClick={send}>
                {t('control.raceadmin.autostew.send')}
              </Button>
            </div>
          </FreshGuard>
        </>
      ) : (
        <p className="ra-why" role="status">
          {isSent ? sentWords : t('control.raceadmin.autostew.none')}
        </p>
      )}
    </PanelBlock>
  );
}
