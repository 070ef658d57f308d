/*
 * Lets the operator write a message, send it through the overlay hub and take it down again. The
 * draft lives in a store outside the component, while the live text comes from the session topic,
 * so the lower half changes only when the session reports it. That half shows one of three states:
 * nothing live, seen by viewers, or live but unseen, with the reason if one is known.
 */
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import '../../core/texts/panels/panelTexts.ts';
import { addTexts } from '../../core/texts/translate.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { TextArea } from '../../core/ui/TextArea.tsx';
import { setStewardsDraft, useStewardsDraft } from './stewardsDraft.ts';
import texts from './texts.en.json' with { type: 'json' };
import { useAnnouncementSeen } from './useAnnouncementSeen.ts';
import './stewards.css';

addTexts(texts);

/** The service takes no longer ones. */
const MAX_LETTERS = 1024;

/** A message in the operator's own words for the crawl. */
export function StewardsMessagePanel() {
  const t = useTranslate();
  const draft = useStewardsDraft();
  // The checks below compare with null only, so a missing announcement must not stay undefined: it
  // would pass for a live one.
  const live = useTopic('session', (session) => session.announcement) ?? null;
  const { isSeen, hiddenBy } = useAnnouncementSeen();
  // Blanks alone leave this empty and disable the button. " Hi " goes out as "Hi", while the field
  // keeps its blanks.
  const text = draft.trim();
  // The clear key has the live text as its React key, so another message mounts a new button. It
  // hands that text to the hub, naming the message the operator saw.
  return (
    <Panel id="stewards">
      <div className="stw-draft">
        <h3 className="ui-caption">{t('control.stewards.head')}</h3>
        <TextArea
          label={t('control.stewards.head')}
          placeholder={t('control.stewards.placeholder')}
          rows={3}
          maxLength={MAX_LETTERS}
          value={draft}
          onChange={setStewardsDraft}
        />
        <Button size="l" disabled={!text} onClick={() => getOverlayHubClient().setAnnouncement(text)}>
          {t('control.stewards.showLive')}
        </Button>
      </div>
      <div className={`stw-live ${live === null ? '' : isSeen ? 'air' : 'unseen'}`} role="status">
        {live === null ? (
          t('control.stewards.nothing')
        ) : (
          <>
            <i className="stw-dot" />
            <span>
              {isSeen && <span className="ui-unseen">{t('control.stewards.liveLabel')} </span>}
              <b>{live}</b>
              {!isSeen && <p>{hiddenBy ?? t('control.stewards.unseen.title')}</p>}
            </span>
          </>
        )}
        <Button
          key={live}
          size="s"
          className="ui-fresh"
          disabled={live === null}
          onClick={() => live !== null && getOverlayHubClient().clearAnnouncement(live)}
        >
          {t('control.stewards.clear')}
        </Button>
      </div>
    </Panel>
  );
}
