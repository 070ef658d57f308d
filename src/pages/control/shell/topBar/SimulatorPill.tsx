/*
 * Tells which source feeds the race and how it fares, in one of three forms. With a data link it
 * is a button to the link's settings, without the bridge calls for a switch it is plain text, and
 * otherwise it opens a menu of sources. A choice in the menu only fills wanted, which brings up
 * SwitchSimulatorDialog; the switch itself is made there. Words and warning are worked out before
 * the forms part, so they agree in all of them.
 */
import { useState } from 'react';
import { type SimId, simIds, simLabels } from '#common/domain/simulators.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useDataLink } from '../../../core/bridge/useDataLink.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useRunningSource } from '../../../core/live/useRunningSource.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Menu, type MenuItem } from '../../../core/ui/Menu.tsx';
import { openControlPage } from '../../../core/windows/controlNavigation.ts';
import '../shellTexts.ts';
import { useBridgeStatus } from '../../../core/bridge/useBridgeStatus.ts';
import { simulatorStatus, useConnection } from '../banners/useConnection.ts';
import { SwitchSimulatorDialog } from './SwitchSimulatorDialog.tsx';

/** Where the race comes from. A press lets the operator choose, in windows that may. */
export function SimulatorPill() {
  const t = useTranslate();
  const told = useTopic('session', ({ health }) => simulatorStatus(health)) ?? 'searching';
  const { lostLink, frozen, waitingForSim } = useConnection();
  // What the session told last is out of date once the link is lost, so it is overruled here.
  const status = lostLink ? 'reconnecting' : told;
  const isSample = useTopic('session', ({ source }) => source === 'mock') ?? false;
  const { getSimulator, setSimulator, restartForSimulator } = getBridge();
  const [stored] = useBridgeStatus(getSimulator);
  // The stored choice only fills in while no running source is known.
  const running = useRunningSource() ?? stored;
  const link = useDataLink();
  const [anchor, setAnchor] = useState<Element | null>(null);
  // The source that waits for the operator's yes; null keeps the dialog away.
  const [wanted, setWanted] = useState<SimId | 'sample' | null>(null);
  // The type admits keys without words, so a status that is not listed here falls back to its own
  // name on the pill.
  const words: Readonly<Record<string, string | undefined>> = {
    connected: t('control.cp.status.connected'),
    searching: t('control.cp.status.searching'),
    refused: t('control.cp.status.refused'),
    stale: t('control.cp.status.stale'),
    reconnecting: t('control.cp.status.reconnecting'),
  };
  // Frozen data is no trouble while the page merely waits for a simulator, as after a race that
  // has ended. A lost link is trouble in either case.
  const isTrouble = lostLink || (frozen && !waitingForSim);
  const className = `cp-pill ${isTrouble ? 'warn' : ''}`;
  const label = (
    <>
      <span className="cp-pill-lead">{t('control.top.simulator')} </span>
      <b>{isSample && !lostLink ? t('control.top.sample') : (words[status] ?? status)}</b>
    </>
  );
  // The link is asked about before the switching calls, so a linked page gets no menu even where
  // its bridge could switch.
  if (link) {
    // The way back to a simulator of this machine's own leads over the link.
    const isUp = link.state === 'connected';
    // With the link up and the status at searching, the sender's name is followed by the words for
    // searching. With the link down the words are those for reconnecting, whatever the status
    // says.
    return (
      <button
        type="button"
        className={`cp-pill ${isUp && !isTrouble ? '' : 'warn'}`}
        data-tour="simulator"
        title={t('control.top.simTip')}
        onClick={() => openControlPage('settings', 'data-link')}
      >
        {t('control.top.raceOf')} <b>{link.senderName}</b>
        {(!isUp || status !== 'connected') && ` · ${words[isUp ? status : 'reconnecting'] ?? status}`}
      </button>
    );
  }
  // A switch needs both calls, one to store the choice and one to restart. If either is absent,
  // the pill is a span that cannot be pressed.
  if (!setSimulator || !restartForSimulator) {
    return (
      <span className={className} data-tour="simulator">
        {label}
      </span>
    );
  }

  const choice = (source: SimId | 'sample', on: boolean) => ({
    on,
    radio: true as const,
    // Picking the source that is already on clears wanted, so nobody is asked to restart for no
    // change.
    onSelect: () => setWanted(on ? null : source),
  });
  const items: MenuItem[] = [
    { heading: t('control.top.raceFrom') },
    { label: t('control.top.sampleRace'), note: t('control.top.sampleNote'), ...choice('sample', isSample) },
    ...simIds.map((id) => ({
      label: simLabels[id],
      ...choice(id, running === id),
    })),
  ];
  return (
    <>
      <button
        type="button"
        className={className}
        data-tour="simulator"
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        title={t('control.top.simTip')}
        onClick={({ currentTarget }) => setAnchor(anchor ? null : currentTarget)}
      >
        {label}
      </button>
      {anchor && (
        <Menu
          label={t('control.top.raceFrom')}
          items={items}
          anchor={anchor}
          placement="bottom-end"
          onClose={() => setAnchor(null)}
        />
      )}
      {wanted && <SwitchSimulatorDialog to={wanted} onCancel={() => setWanted(null)} />}
    </>
  );
}
