/*
 * Holds two strips about steward messages: one for a cue that still waits, with a chime and a
 * countdown, and one for the text that is set as the announcement now. Both only display and send
 * requests through the overlay hub client; nothing is put on air here when the countdown reaches
 * 0.
 */
import { useEffect, useState } from 'react';
import type { StewardCue } from '#common/domain/live/payloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { serviceNow } from '../../../core/live/serviceClock.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { useAnnouncementSeen } from '../../stewards/useAnnouncementSeen.ts';
import { playCueChime } from './cueSounds.ts';
import { useSecondsTo } from './useSecondsTo.ts';

/** A message of the stewards that goes on air when its time is up, or at the operator's word. */
export function StewardCueStrip({ cue }: { cue: StewardCue }) {
  const t = useTranslate();
  // Fixed at mounting, as the base of the countdown when the cue brings no time of its own. Taken
  // anew at each render, the end would keep moving away. Shown at 50,000 with a countdown of
  // 10,000 ms, it ends at 60,000 and reads 7 at 53,200.
  const [shownAt] = useState(serviceNow);
  const sec = useSecondsTo(cue.goesAt ?? shownAt + cue.countdownMs);
  // Sounds once per mounted strip. The parent keys the strip by the cue's id, so a following cue
  // mounts a new one and chimes again.
  useEffect(playCueChime, []);
  const client = getOverlayHubClient();
  // A cue with the action 'hold' shows a fixed word in place of the seconds, although they are
  // still worked out.
  return (
    <div className="ck-place ck-strip wait ck-ask ck-flash" role="alert">
      <Badge tone="warn">{t(`control.stewards.cue.cls.${cue.cls}`)}</Badge>
      <b className="ui-cut ck-who">{cue.sender}</b>
      <span className="ck-text">{cue.text}</span>
      <b className="ck-sec">
        {cue.action === 'hold' ? t('control.stewards.cue.pending') : t('control.cp.rc.actsIn', { sec })}
      </b>
      <Button size="s" className="ui-fresh" onClick={() => client.fireStewardCue(cue.id)}>
        {t('control.stewards.cue.sendNow')}
      </Button>
      <Button size="s" kind="quiet" className="ui-fresh" onClick={() => client.clearStewardCue(cue.id)}>
        {t('control.stewards.cue.cancel')}
      </Button>
      <b className="ck-behind" title={t('control.stewards.cue.behind', { count: cue.behind })}>
        {cue.behind > 0 && `+${cue.behind}`}
      </b>
    </div>
  );
}

/** What viewers read now, or would if its graphic were on. */
export function AnnouncementOnAir({ text }: { text: string }) {
  const t = useTranslate();
  // A reason in hiddenBy is shown first, whatever isSeen says. Without one the label tells whether
  // the text is on air or unseen, and only the unseen case gets the explaining title.
  const { isSeen, hiddenBy } = useAnnouncementSeen();
  return (
    <div className={`ck-place ck-strip ck-now ${isSeen ? 'air' : 'wait'}`}>
      <b title={isSeen || hiddenBy ? undefined : t('control.stewards.unseen.title')}>
        {hiddenBy ?? t(isSeen ? 'control.stewards.cue.onAir' : 'control.stewards.unseen')}
      </b>
      <span className="ck-text ui-cut" title={text}>
        {text}
      </span>
      <Button
        key={text}
        size="s"
        className="ui-fresh"
        onClick={() => getOverlayHubClient().clearAnnouncement(text)}
      >
        {t('control.stewards.cue.clearCrawl')}
      </Button>
    </div>
  );
}
