/*
 * Two panels that set sponsors for all drivers, one for the current championship and one for the
 * running session. Both read the stored scene config and a live topic, use the live id to find the
 * entry that applies now, and hand its default to the shared picker. A choice is written back
 * through the scene setters with the rest of the entry copied along, so sponsors stored for single
 * drivers survive a change of the default.
 */
import type { SponsorRung } from '#common/domain/scene/partners/driverSponsors.ts';
import { impressionSessionKey } from '#common/race/sessionKeys.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { DriverSponsorPicker } from './DriverSponsorPicker.tsx';
import './sponsorFormTexts.ts';

interface Props {
  showNoneTick?: boolean;
}

/** Sponsors that all drivers of a championship have. */
export function BroadcastSponsorsSettings({ showNoneTick = true }: Props) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const partners = useSceneValue((config) => config.partners);
  const byChampionship = useSceneValue((config) => config.driverSponsors.byChampionship);
  const id = useTopic('championship', (championship) => championship.championshipId);
  // Without a championship there is no key to store under. The return stands after the hooks,
  // since React needs them to run in the same order on every render.
  if (!id) return <p className="form-note">{t('control.broadcast.sponsors.noChampionship')}</p>;
  // A championship with no entry yet is shown as unset; the entry is written only with the first
  // choice.
  const stored = byChampionship[id] ?? { default: null, drivers: {} };
  // Both spreads matter: the outer one carries the other championships over, the inner one this
  // championship's drivers.
  const set = (value: SponsorRung) =>
    setters.setDriverSponsors({ byChampionship: { ...byChampionship, [id]: { ...stored, default: value } } });
  return (
    <>
      <p className="form-note">{t('control.broadcast.sponsors.leagueHint')}</p>
      <DriverSponsorPicker
        partners={partners}
        value={stored.default}
        label={t('control.broadcast.sponsors.leagueDefault')}
        showNoneTick={showNoneTick}
        onChange={set}
      />
    </>
  );
}

/** Sponsors that all drivers have in the running session, and in no other. */
export function EventSponsorsSettings({ showNoneTick = true }: Props) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const partners = useSceneValue((config) => config.partners);
  const event = useSceneValue((config) => config.driverSponsors.event);
  const sessionKey = useTopic('session', ({ subSessionId, sessionNum }) =>
    impressionSessionKey(subSessionId, sessionNum),
  );
  if (!sessionKey) return null;
  // An event stored for another session counts as none. If the store holds session A while B runs,
  // the picker shows null, and the first choice writes a fresh event with B's key and no drivers
  // in place of A's.
  const running = event?.sessionKey === sessionKey ? event : null;
  const set = (value: SponsorRung) =>
    setters.setDriverSponsors({
      event: { ...(running ?? { sessionKey, drivers: {} }), default: value },
    });
  // Taking away the ticks only sets the default to null and keeps the event with its drivers; the
  // button below drops the whole event.
  return (
    <>
      <p className="form-note">{t('control.broadcast.sponsors.eventHint')}</p>
      <DriverSponsorPicker
        partners={partners}
        value={running?.default ?? null}
        label={t('control.broadcast.sponsors.eventDefault')}
        showNoneTick={showNoneTick}
        onChange={set}
      />
      {running && (
        <div>
          <Button kind="warn" onClick={() => setters.setDriverSponsors({ event: null })}>
            {t('control.broadcast.sponsors.clearEvent')}
          </Button>
        </div>
      )}
    </>
  );
}
