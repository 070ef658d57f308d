/*
 * Asks the bridge regularly whether a league's roster has changed, and opens a dialog when there
 * are rows to show. For each entrant the operator keeps the new values or overrides them with the
 * earlier ones. Applying writes the chosen overrides through the scene setters; applying and
 * closing both end in `finish`, which dismisses the notice at the bridge and stops the asking.
 */
import { useEffect, useState } from 'react';
import type { OnAirDifference } from '#common/domain/bridge/roster.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Dialog } from '../../core/ui/Dialog.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { DifferenceRows } from './DifferenceRows.tsx';
import './onAir.css';
import { byEntrant, rowsToOverride } from './onAirFields.ts';

const POLL_MS = 15_000;

interface Notice {
  readonly leagueId: string;
  readonly rows: readonly OnAirDifference[];
}

/** A league's roster has changed: says what viewers read from now on, and offers what they read before. */
export function OnAirChangeNotice() {
  const [notice, finish] = useNotice();
  return notice && <NoticeDialog notice={notice} onDone={finish} />;
}

type Choice = 'keep' | 'override';

function NoticeDialog({ notice, onDone }: { notice: Notice; onDone: () => void }) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const overrides = useSceneValue((config) => config.onAirOverrides);
  // Holds only the entrants whose choice was touched; one without an entry counts as `keep`.
  const [choices, setChoices] = useState<Readonly<Record<number, Choice>>>({});
  const entrants = byEntrant(notice.rows);
  const apply = () => {
    for (const { custId, rows } of entrants) {
      // Nothing is written for those kept, so an override they already have stays.
      if (choices[custId] !== 'override') continue;
      // The window itself tells of what couldn't be sent.
      if (!setters.setOnAirOverride(custId, rowsToOverride(rows, overrides[custId], new Date()))) return;
    }
    onDone();
  };
  return (
    <Dialog
      wide
      title={t('control.onAir.notice.title')}
      onClose={onDone}
      actions={
        <>
          <Button kind="quiet" onClick={onDone}>
            {t('control.onAir.notice.dismiss')}
          </Button>
          <Button kind="primary" onClick={apply}>
            {t('control.onAir.notice.apply')}
          </Button>
        </>
      }
    >
      <p>{t('control.onAir.notice.lead')}</p>
      {entrants.map(({ custId, driver, rows }) => (
        <div key={custId} className="onair-entrant">
          <b>{driver}</b>
          <Segments
            label={driver}
            value={choices[custId] ?? 'keep'}
            choices={[
              { value: 'keep', label: t('control.onAir.notice.keep') },
              { value: 'override', label: t('control.onAir.notice.override') },
            ]}
            onChange={(choice) => setChoices({ ...choices, [custId]: choice })}
          />
          <DifferenceRows rows={rows} />
        </div>
      ))}
      <p className="ui-faint">{t('control.onAir.notice.later')}</p>
    </Dialog>
  );
}

/** Asks until the operator has answered once. */
function useNotice(): [notice: Notice | null, finish: () => void] {
  const [notice, setNotice] = useState<Notice | null>(null);
  const [isAnswered, setAnswered] = useState(false);
  const isOpen = notice !== null;
  useEffect(() => {
    const { getOnAirChangeNotice } = getBridge();
    // No asking while a notice is open, after an answer, or with a bridge that lacks the method.
    if (isAnswered || isOpen || !getOnAirChangeNotice) return;
    // A reply can arrive after the clean-up; without this flag it could open a notice that is no
    // longer wanted.
    let isGone = false;
    const ask = () =>
      getOnAirChangeNotice().then(
        (next) => !isGone && next && next.rows.length > 0 && setNotice(next),
        () => {},
      );
    // The interval first fires after 15 seconds, so the first question is asked here. A failed one
    // is ignored, and the next tick asks again.
    void ask();
    const timer = setInterval(ask, POLL_MS);
    return () => {
      isGone = true;
      clearInterval(timer);
    };
  }, [isAnswered, isOpen]);
  const finish = () => {
    // If the bridge has no such method, the whole chain is skipped, `catch` included. The dialog
    // closes without waiting for the reply.
    if (notice) {
      void getBridge()
        .dismissOnAirChangeNotice?.(notice.leagueId)
        .catch(() => {});
    }
    setNotice(null);
    // Lasts as long as the component is mounted: later changes aren't asked for until it is
    // mounted anew.
    setAnswered(true);
  };
  return [notice, finish];
}
