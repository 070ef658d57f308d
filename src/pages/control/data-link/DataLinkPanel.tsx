/*
 * Decides which side of the link this machine shows. It reads the receiver's and the sender's
 * status through the bridge and stays subscribed to both. A received race takes the whole panel;
 * otherwise the sharing part appears, with the connect form under it only while nothing is shared,
 * so a machine that shares isn't offered another one's race.
 */
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Empty } from '../../core/ui/Empty.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { ConnectForm } from './ConnectForm.tsx';
import { ReceivedRace } from './ReceivedRace.tsx';
import { SharedRace } from './SharedRace.tsx';
import './dataLinkTexts.ts';
import './dataLink.css';

/** Links the simulator's machine with the one that broadcasts. */
export function DataLinkPanel() {
  const t = useTranslate();
  const { dataLinkSenderStatus, onDataLinkSenderStatus, dataLinkReceiverStatus, onDataLinkStatus } =
    getBridge();
  const [received] = useBridgeStatus(dataLinkReceiverStatus, onDataLinkStatus);
  const [shared] = useBridgeStatus(dataLinkSenderStatus, onDataLinkSenderStatus);
  // Tests whether the bridge has the method, not what it answered. It stands below the hooks
  // because React needs them to run in the same order on each render.
  if (!dataLinkSenderStatus) return <Empty icon="plug-connected" fact={t('control.dataLink.missing')} />;
  // Both are asked for together; until they are known neither side is right.
  if (!shared) return null;
  return (
    <Panel id="data-link" bodyClass="dl">
      {received ? (
        <ReceivedRace link={received} />
      ) : (
        <>
          <SharedRace shared={shared} />
          {!shared.active && (
            <section className="dl-part">
              <h3>{t('control.dataLink.from.title')}</h3>
              <p className="set-field-hint">{t('control.dataLink.from.hint')}</p>
              <ConnectForm />
            </section>
          )}
        </>
      )}
    </Panel>
  );
}
