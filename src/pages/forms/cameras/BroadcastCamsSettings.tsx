/*
 * Sets the camera link of one driver and previews it. CamLinkRows edits the link and hands back
 * the next one, which is stored under the driver's custId. If the link can be viewed,
 * DriverCamFrame shows it muted and reports its status, which the badge above displays.
 * CamLinkRows is keyed by custId, so text typed for one driver doesn't stay in the fields for the
 * next.
 */
import { useState } from 'react';
import type { CamConnection } from '../../core/cameras/camConnection.ts';
import { camViewLink } from '../../core/cameras/camViewLink.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { trackFeature } from '../../core/windows/trackUsage.ts';
import { DriverCamFrame } from '../../overlays/kit/DriverCamFrame.tsx';
import { CamLinkRows } from './CamLinkRows.tsx';

const PREVIEW_PX = 220;

/** The camera of one driver, with what it shows now. */
export function BroadcastCamsSettings({ custId }: { custId: number }) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const link = useSceneValue((config) => config.driverCams?.[custId]);
  // Held here because the badge stands outside the frame that reports it. Only 'live' gives the
  // badge its ready tone.
  const [status, setStatus] = useState<CamConnection['status']>('idle');
  return (
    <>
      <h3 className="form-head">{t('control.broadcast.cam.head')}</h3>
      <p className="form-note">{t('control.broadcast.cam.hint')}</p>
      <CamLinkRows
        key={custId}
        label={t('control.broadcast.cam.id')}
        link={link}
        onChange={(next) => {
          // Counts a use when a new stream is set. Clearing the link or changing just the
          // parameters of the same stream isn't counted.
          if (next?.streamId && next.streamId !== link?.streamId) trackFeature('driver_cams');
          return setters.setDriverCams({ [custId]: next });
        }}
      />
      {link?.source === 'local' && <p className="form-note">{t('control.broadcast.cam.usb')}</p>}
      {camViewLink(link) && (
        <>
          <div>
            <Badge tone={status === 'live' ? 'ready' : 'plain'}>
              {t(`control.broadcast.cam.status.${status}`)}
            </Badge>
          </div>
          <DriverCamFrame custId={custId} muted widthPx={PREVIEW_PX} onStatus={setStatus} />
        </>
      )}
    </>
  );
}
