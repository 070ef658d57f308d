/*
 * Lists the drivers with a search, opens the picked one in a panel beside the list, and sets
 * sponsors for everyone in a second card. DriverList filters the table from useDriverTable and
 * hands each hit to a DriverLine, whose click sets or clears the pick that DriverPanel shows.
 * CheckCameras gets the whole table, so a search does not narrow which streams are probed.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { jaskTourAnchors } from '../../../../control/tour/jaskTour.ts';
import { isCamUsable } from '../../../../core/cameras/crewCams.ts';
import { useLacksMemberIds } from '../../../../core/drivers/useLacksMemberIds.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import '../../../../core/texts/settings/sharedSettingsTexts.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Empty } from '../../../../core/ui/Empty.tsx';
import { SearchField } from '../../../../core/ui/SearchField.tsx';
import { useKeptState } from '../../../../core/ui/useKeptState.ts';
import {
  BroadcastSponsorsSettings,
  EventSponsorsSettings,
} from '../../../../forms/sponsors/DriverSponsorsSettings.tsx';
import { probeCams } from '../../readiness/camProbes.ts';
import { StudioCard } from '../../StudioCard.tsx';
import { DriverLine } from './DriverLine.tsx';
import { DriverPanel } from './DriverPanel.tsx';
import { isFound } from './driverRows.ts';
import { RosterKey } from './RosterKey.tsx';
import { type DriverEntry, useDriverTable } from './useDriverTable.ts';
import '../sectionTexts.ts';
import '../sections.css';

/** Who goes on air, under which name, with which number, camera and sponsor. */
export function Drivers() {
  const t = useTranslate();
  return (
    <>
      <StudioCard
        textKey="control.jask.drivers"
        guide="pylon-extras"
        settings="league-profiles"
        wide
        anchor={jaskTourAnchors.drivers}
      >
        <DriverList />
      </StudioCard>
      <StudioCard textKey="control.jask.drivers.everyone" guide="sponsors" wide>
        <div className="form-rows" title={t('control.jask.drivers.everyone.tip')}>
          <BroadcastSponsorsSettings showNoneTick={false} />
          <EventSponsorsSettings showNoneTick={false} />
        </div>
      </StudioCard>
    </>
  );
}

/**
 * The search comes from useKeptState under a key of its own, while the pick is plain state and is
 * gone once the list unmounts.
 */
function DriverList() {
  const t = useTranslate();
  const drivers = useDriverTable();
  const lacksIds = useLacksMemberIds();
  const [query, setQuery] = useKeptState('jask.drivers.search', '');
  // Keeps the whole entry, not just its id, as a reserve. At each render the current entry with
  // the same custId takes its place; if driver 7 is picked and then drops out of the table, the
  // panel stays open with the last known entry, marked as not in session.
  const [lastPicked, pick] = useState<DriverEntry | null>(null);
  // Another one may take over the car while the operator is still typing.
  const picked =
    lastPicked &&
    (drivers.find(({ custId }) => custId === lastPicked.custId) ?? { ...lastPicked, inSession: false });
  // Only the search uses the trimmed text; the field keeps what was typed, including a space
  // between two words still being entered.
  const wanted = query.trim();
  // Looks through the on-air name as well as `name`, so a driver is found by either. The pick is
  // looked up in `drivers`, not in this list, so a search that hides the line does not close the
  // panel.
  const found = drivers.filter(({ onAir, name, carNumber, profile, roster }) =>
    isFound(wanted, [onAir.name, name, carNumber, roster.team, profile?.team, profile?.hometown]),
  );
  // Comes before the general empty case because it can name the reason: the member ids are
  // lacking. With the two swapped, this message would never show.
  if (drivers.length === 0 && lacksIds) {
    return (
      <Empty icon="users" fact={t('control.drivers.noIds')}>
        {t('control.drivers.noIds.why')}
      </Empty>
    );
  }
  if (drivers.length === 0) {
    return (
      <Empty icon="users" fact={t('control.jask.drivers.none')} action={<RosterKey />}>
        {t('control.jask.drivers.noneWhy')}
      </Empty>
    );
  }
  // Comparing `driver === picked` works because both come from the same `drivers` array of this
  // render. A click on the picked line passes null and closes the panel. The panel's key keeps the
  // busy state and message of one driver's form from showing up under the next.
  return (
    <>
      <div className="jask-keys start jask-driver-tools">
        <SearchField label={t('control.jask.drivers.search')} value={query} onChange={setQuery} />
        <span className="jask-soft">{t('control.jask.drivers.count', { n: found.length })}</span>
        <CheckCameras drivers={drivers} />
      </div>
      {!drivers.some(({ inSession }) => inSession) && (
        <p className="jask-small">
          {t(lacksIds ? 'control.drivers.noIds.why' : 'control.jask.drivers.fromRoster')}
        </p>
      )}
      {found.length === 0 && <p className="jask-soft">{t('control.jask.drivers.noMatch', { q: wanted })}</p>}
      <div className={`jask-drivers ${picked ? 'split' : ''}`}>
        <ul>
          {found.map((driver) => (
            <DriverLine
              key={driver.custId}
              driver={driver}
              isPicked={driver === picked}
              onPick={() => pick(driver === picked ? null : driver)}
            />
          ))}
        </ul>
        {picked && <DriverPanel key={picked.custId} driver={picked} onClose={() => pick(null)} />}
      </div>
    </>
  );
}

/** Looks at every stream once more; USB cameras tell by themselves. */
function CheckCameras({ drivers }: { drivers: readonly DriverEntry[] }) {
  const t = useTranslate();
  const [isBusy, setBusy] = useState(false);
  // An empty array adds nothing in flatMap, so unusable and local cameras drop out. Three drivers
  // with a stream, a USB camera and no camera give one link.
  const links = drivers.flatMap(({ link }) => (isCamUsable(link) && link.source !== 'local' ? link : []));
  // Reads the links of the latest render without being a dependency of the effect. `links` is a
  // new array at each render, so listing it there would abort and restart a running probe.
  const look = useEffectEvent((signal: AbortSignal) => probeCams(links, 0, signal));
  // The click only sets the flag; this effect does the work and clears the flag at the end. The
  // clean-up aborts the probe if the operator leaves the list meanwhile.
  useEffect(() => {
    if (!isBusy) return;
    const leaving = new AbortController();
    void look(leaving.signal).then(() => setBusy(false));
    return () => leaving.abort();
  }, [isBusy]);
  // A link of whatever kind keeps the key in sight. If there are only USB cameras, it shows but is
  // disabled, as `links` is empty.
  if (!drivers.some(({ link }) => link)) return null;
  return (
    <span className="jask-keys">
      <Button
        icon="video"
        busy={isBusy}
        disabled={links.length === 0}
        title={t('control.jask.pre.group.cameras.tip')}
        onClick={() => setBusy(true)}
      >
        {t('control.jask.drivers.checkCams')}
      </Button>
    </span>
  );
}
