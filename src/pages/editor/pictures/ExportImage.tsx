import { useEffect, useEffectEvent } from 'react';
import { useBuilder } from '../graphic/builder.ts';
import { useEarlyPost } from '../preview/race/lastFinish.ts';
import { notify } from '../state/notice.ts';
import './picturesTexts.ts';
import { useImageExport } from './useImageExport.tsx';

/** Saves the open graphic as a picture. While it does, nobody can ask for it once more. */
export function ExportImage({ onClose }: { onClose: () => void }) {
  const builder = useBuilder();
  const { exportImages } = useImageExport();
  const early = useEarlyPost(builder.draft);
  const begin = useEffectEvent(async () => {
    notify('control.studio.export.saving');
    const { exported } = await exportImages([builder.draft]);
    const saved = early ? `control.studio.export.doneEarly.${early}` : 'control.studio.export.done';
    notify(exported > 0 ? saved : 'control.studio.export.failed');
    onClose();
  });
  const leave = useEffectEvent(onClose);
  useEffect(() => {
    void begin();
    // The graphic that is opened next would be saved, too.
    return () => leave();
  }, []);
  return null;
}
