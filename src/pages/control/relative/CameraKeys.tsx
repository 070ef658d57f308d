import { tvCameraGroup, useCameraGroups } from '../../core/cameras/cameraGroups.ts';
import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { Button } from '../../core/ui/Button.tsx';

interface Props {
  carNumber: string;
  carIdx: number;
  onboardLabel: string;
  tvLabel: string;
  /** Hidden ones show with the pointer. */
  className?: string;
  /** -1 in long lists, where the row itself takes the keys. */
  tabIndex?: number;
}

/** Cuts to the car, from on board or from beside the track; the second only where the simulator has such cameras. */
export function CameraKeys({
  carNumber: n,
  carIdx: ci,
  onboardLabel,
  tvLabel,
  className = 'ui-tools',
  tabIndex,
}: Props) {
  const tvGroup = tvCameraGroup(useCameraGroups());
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keeps the row's own double click from hearing these.
    <span className={className} onDoubleClick={(event) => event.stopPropagation()}>
      <Button
        kind="quiet"
        size="s"
        tabIndex={tabIndex}
        icon="target"
        label={onboardLabel}
        onClick={() => sendDirectorCommand('cam-number', { n, ci })}
      />
      {tvGroup && (
        <Button
          kind="quiet"
          size="s"
          tabIndex={tabIndex}
          icon="device-tv"
          label={tvLabel}
          onClick={() => sendDirectorCommand('cam-number', { n, ci, group: tvGroup.num })}
        />
      )}
    </span>
  );
}
