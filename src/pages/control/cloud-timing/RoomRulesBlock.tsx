/*
 * Lets the operator set the access mode, replace the room's code and choose what the public sees.
 * Nothing is kept here: the controls show the status from the parent, so a change appears once a
 * new status arrives, and a refused one leaves the control as it was. Most requests go through
 * manageRoom or askRoom, which tell a refusal in a toast.
 */
import type { RelayStatus } from '#common/domain/bridge/relay.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { AccessChoice } from './AccessOptions.tsx';
import { askRoom, manageRoom } from './manageRoom.ts';

/** Who may come in, and what the public sees. */
export function RoomRulesBlock({ status }: { status: RelayStatus }) {
  const t = useTranslate();
  // Both may be absent from the bridge, hence the optional calls. A missing or failing
  // relaySetPublicColumns passes silently, while relaySetPublicListed goes through askRoom and
  // ends in a warning.
  const { relaySetPublicColumns, relaySetPublicListed } = getBridge();
  // publicName is sent together with true, because listing and name share one call. Its field
  // reports success to TextField only when askRoom gives something other than null; an empty
  // record counts as success.
  const { accessMode, publicColumns, publicListed, publicName } = status;
  return (
    <PanelBlock id="ctp.rules" title={t('control.cloudTiming.rules.title')}>
      <AccessChoice
        mode={accessMode}
        onChange={(mode) => void manageRoom(t, { action: 'setAccessMode', accessMode: mode })}
      />
      <Line size="l" label={t('control.cloudTiming.newLink')} hint={t('control.cloudTiming.newLinkHint')}>
        <ConfirmButton
          words={t('control.cloudTiming.newLink.make')}
          onConfirm={() => void manageRoom(t, { action: 'rotateCode' })}
        />
      </Line>
      <Line size="l" label={t('control.cloudTiming.columns')} hint={t('control.cloudTiming.columnsHint')}>
        <Toggle on={publicColumns} onChange={(on) => void relaySetPublicColumns?.(on).catch(() => {})} />
      </Line>
      <Line size="l" label={t('control.cloudTiming.listed')} hint={t('control.cloudTiming.listedHint')}>
        <Toggle on={publicListed} onChange={(on) => void askRoom(t, relaySetPublicListed?.(on))} />
        {publicListed && (
          <TextField
            label={t('control.cloudTiming.listedName')}
            placeholder={t('control.cloudTiming.listedName')}
            maxLength={80}
            value={publicName ?? ''}
            onCommit={async (name) => (await askRoom(t, relaySetPublicListed?.(true, name))) !== null}
          />
        )}
      </Line>
    </PanelBlock>
  );
}
