import { useEffect, useEffectEvent } from 'react';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useBuilder } from '../graphic/builder.ts';
import { tellsResult } from '../preview/race/graphicPurpose.ts';
import { isRaceRunning, useLastFinish } from '../preview/race/lastFinish.ts';
import { notify } from '../state/notice.ts';
import './picturesTexts.ts';
import { useImageExport } from './useImageExport.tsx';

/** Saves the open graphic as a picture. While it does, nobody can ask for it once more. */
export function ExportImage({ onClose }: { onClose: () => void }) {
  const builder = useBuilder();
  const { exportImages, stage } = useImageExport();
  const lastFinish = useLastFinish(builder.draft);
  const isRacing = useTopic('session', isRaceRunning) ?? false;
  const isEarly = isRacing && lastFinish === null && tellsResult(builder.draft);
  const begin = useEffectEvent(async () => {
    notify('control.studio.export.saving');
    const { exported } = await exportImages([builder.draft]);
    const saved = isEarly ? 'control.studio.export.doneEarly' : 'control.studio.export.done';
    notify(exported > 0 ? saved : 'control.studio.export.failed');
    onClose();
  });
  useEffect(() => void begin(), []);
  return stage;
}
