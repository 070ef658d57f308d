/*
 * Shows and stores the settings by which a timing room opens on its own, for a session or for the
 * league. Settings are read through the bridge, and each change goes back through one store
 * function whose answer becomes the new state. The league's live status comes separately and
 * serves to show its error. The listed name and the adopt switch appear while the league's switch
 * is on.
 */
import type { LeagueLiveStatus, LiveSettings } from '#common/domain/bridge/league.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { showToast } from '../../core/ui/toasts.ts';
import { roomErrorText } from './roomWords.ts';

/** When the room opens without the operator. */
export function AutoRoomBlock() {
  const t = useTranslate();
  const { getLiveSettings, setLiveSettings, leagueLiveGetStatus, onLeagueLiveStatus } = getBridge();
  const [settings, setSettings] = useBridgeStatus<LiveSettings>(getLiveSettings);
  const [live] = useBridgeStatus<LeagueLiveStatus>(leagueLiveGetStatus, onLeagueLiveStatus);
  // Draws nothing until the settings have arrived, or where the bridge can't store them. The hooks
  // have to stay above this line.
  if (!settings || !setLiveSettings) return null;
  const { liveRoom, leagueLive } = settings;
  // Catches its own errors and answers with true or false, so the toggles may ignore the promise
  // while the name field hands the result on to its caller.
  const store = async (change: Partial<LiveSettings>) => {
    try {
      // Takes over what the bridge returns rather than the change that was asked for. If storing
      // fails, the state stays as it was and the controls keep showing the old values.
      setSettings(await setLiveSettings(change));
      return true;
    } catch (error) {
      const message = messageOf(error);
      showToast({ text: roomErrorText(t, message), isWarning: true });
      return false;
    }
  };
  // Sends the whole league part with the change laid over it. With { enabled: false } alone, the
  // public name and the adopt choice would be absent from what is stored.
  const storeLeague = (change: Partial<LiveSettings['leagueLive']>) =>
    store({ leagueLive: { ...leagueLive, ...change } });
  // The summary names the switches that are on. A switch that is off yields false and is filtered
  // out, so with both off the summary is empty.
  return (
    <PanelBlock
      id="ctp.auto"
      title={t('control.cloudTiming.auto.title')}
      summary={[
        liveRoom.autoOpen && t('control.cloudTiming.auto.session'),
        leagueLive.enabled && t('control.cloudTiming.auto.league'),
      ]
        .filter(Boolean)
        .join(', ')}
    >
      <Line
        size="l"
        label={t('control.cloudTiming.auto.session')}
        hint={t('control.cloudTiming.auto.sessionHint')}
      >
        <Toggle on={liveRoom.autoOpen} onChange={(autoOpen) => void store({ liveRoom: { autoOpen } })} />
      </Line>
      <Line
        size="l"
        label={t('control.cloudTiming.auto.league')}
        hint={t('control.cloudTiming.auto.leagueHint')}
      >
        <Toggle on={leagueLive.enabled} onChange={(enabled) => void storeLeague({ enabled })} />
        {leagueLive.enabled && (
          <TextField
            label={t('control.cloudTiming.listedName')}
            placeholder={t('control.cloudTiming.listedName')}
            maxLength={80}
            value={leagueLive.publicName}
            onCommit={(publicName) => storeLeague({ publicName })}
          />
        )}
        {live?.state === 'error' && <Message>{roomErrorText(t, live.error ?? '')}</Message>}
      </Line>
      {leagueLive.enabled && (
        <Line
          size="l"
          label={t('control.cloudTiming.auto.adopt')}
          hint={t('control.cloudTiming.auto.adoptHint')}
        >
          <Toggle
            on={leagueLive.adoptOpenRoom}
            onChange={(adoptOpenRoom) => void storeLeague({ adoptOpenRoom })}
          />
        </Line>
      )}
    </PanelBlock>
  );
}
