/*
 * Shows how the connection between this machine and the room is doing. The numbers come from
 * useRoomHealth, which polls the bridge, while the pause, the rate and the CDN error come from the
 * status that the parent passes in, so the two can be a few seconds apart. A failed poll turns the
 * summary to 'failed' and takes the facts away until a later poll succeeds.
 */
import { useEffect, useState } from 'react';
import type { RelayHealth, RelayStatus } from '#common/domain/bridge/relay.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { formatDuration } from './formatDuration.ts';

const LOOK_MS = 5000;

/** How the board gets to the guests. */
export function RoomHealthBlock({ status }: { status: RelayStatus }) {
  const t = useTranslate();
  const health = useRoomHealth();
  const { paused, effectiveRateHz, cdnPublishing, cdnError } = status;
  // Null and undefined must stay apart here: null is a failed look and gives 'failed', undefined
  // means nothing has come yet and gives 'idle'.
  const realtime = health === null ? 'failed' : (health?.realtime ?? 'idle');
  const state = t(`control.cloudTiming.health.rt.${realtime}`);
  const ago = (sec: number | null) =>
    sec === null
      ? t('control.cloudTiming.health.never')
      : t('control.cloudTiming.health.ago', { time: formatDuration(sec) });
  // Null or undefined health passes straight through, so the list stays empty instead of showing
  // zeros.
  const facts = health && [
    ['uptime', formatDuration(health.uptimeSec)],
    ['rate', paused ? t('control.cloudTiming.health.paused') : `${effectiveRateHz} Hz`],
    ['published', ago(health.lastPublishAgeSec)],
    ['heartbeat', ago(health.lastHeartbeatAgeSec)],
    ['commands', `${health.commandCount} / ${health.rejectedCount}`],
    ['reconnects', `${health.reconnects}`],
  ];
  return (
    <PanelBlock
      id="ctp.health"
      title={t('control.cloudTiming.health.title')}
      summary={state}
      waits={realtime === 'failed'}
    >
      <dl className="ctp-facts">
        {facts?.map(([name, value]) => (
          <div key={name}>
            <dt>{t(`control.cloudTiming.health.${name}`)}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
      {!cdnPublishing && cdnError && (
        <p className="set-field-hint">{t('control.cloudTiming.health.cdn', { error: cdnError })}</p>
      )}
    </PanelBlock>
  );
}

/** Undefined until the service has told, null when it doesn't answer. */
function useRoomHealth(): RelayHealth | null | undefined {
  const [health, setHealth] = useState<RelayHealth | null>();
  useEffect(() => {
    const look = () =>
      void getBridge()
        .relayGetHealth?.()
        .then(setHealth, () => setHealth(null));
    look();
    const timer = setInterval(look, LOOK_MS);
    // Without this the polling would go on after the block is gone.
    return () => clearInterval(timer);
  }, []);
  return health;
}
