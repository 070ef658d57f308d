/*
 * Opens a room with the options the bridge hands over. They are read into local state, edited
 * there and sent as a whole on submit, so changes that are not submitted reach no room. The status
 * that comes back goes to onStatus, and with it the panel above can change from this form to the
 * open room.
 */
import type { RelayOptions } from '#common/domain/settings.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { LinkRow } from '../../core/ui/LinkRow.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { showToast } from '../../core/ui/toasts.ts';
import { AccessChoice, AccessOptionsFold } from './AccessOptions.tsx';
import type { RoomProps } from './roomProps.ts';
import { roomErrorText } from './roomWords.ts';

/** How the room opened last is how it opens again. */
export function OpenRoomForm({ status, onStatus, canOpen }: RoomProps & { canOpen: boolean }) {
  const t = useTranslate();
  const { relayGetOptions, relayOpen } = getBridge();
  const [options, setOptions] = useBridgeStatus<RelayOptions>(relayGetOptions);
  if (!options) return null;
  // Merges one field into a copy of the rest, as relayOpen takes the complete set.
  const change = (part: Partial<RelayOptions>) => setOptions({ ...options, ...part });
  // A rejected call is reported as unreachable in a toast and the form keeps its options for
  // another try. Without relayOpen the whole chain is skipped.
  const open = () =>
    relayOpen?.(options).then(onStatus, () =>
      showToast({ text: roomErrorText(t, 'unreachable'), isWarning: true }),
    );
  // The button is busy by the state of the relay and not by a flag of its own, so it also shows an
  // opening that was started elsewhere. canOpen is false for someone signed out, who can still
  // look at the options and edit them.
  return (
    <form
      className="ctp-part"
      onSubmit={(event) => {
        event.preventDefault();
        void open();
      }}
    >
      <LinkRow
        icon="cloud-off"
        fact={t(`control.cloudTiming.state.${status.state}`)}
        note={t('control.cloudTiming.about')}
      />
      <AccessChoice mode={options.accessMode} onChange={(accessMode) => change({ accessMode })} />
      <AccessOptionsFold fold summary={t('control.cloudTiming.options')}>
        <Line size="l" label={t('control.cloudTiming.maxViewers')}>
          <NumberField
            min={1}
            max={10_000}
            value={options.maxViewers}
            onCommit={(maxViewers) => change({ maxViewers })}
          />
        </Line>
        <Line size="l" label={t('control.cloudTiming.maxControllers')}>
          <NumberField
            min={0}
            max={50}
            value={options.maxControllers}
            onCommit={(maxControllers) => change({ maxControllers })}
          />
        </Line>
        <Line size="l" label={t('control.cloudTiming.columns')} hint={t('control.cloudTiming.columnsHint')}>
          <Toggle on={options.publicColumns} onChange={(publicColumns) => change({ publicColumns })} />
        </Line>
      </AccessOptionsFold>
      <Button type="submit" kind="primary" busy={status.state === 'opening'} disabled={!canOpen}>
        {t('control.cloudTiming.open')}
      </Button>
    </form>
  );
}
