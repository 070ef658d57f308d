/*
 * Shows a finished report in a dialog and hands it out in three ways: as copied Markdown, as a
 * Markdown file and as a picture. The copy and the file both take `report.markdown`, while the
 * page on screen is laid out from `report.data`. The picture is drawn from that page itself,
 * reached through the `page` ref, so it shows what the reader sees, without the dialog's buttons.
 */
import { type ReactNode, useRef, useState } from 'react';
import { drawPicture } from '../../core/storage/drawPicture.ts';
import { saveFile } from '../../core/storage/saveFile.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { CopyButton } from '../../core/ui/CopyButton.tsx';
import { Dialog } from '../../core/ui/Dialog.tsx';
import { showToast } from '../../core/ui/toasts.ts';
import type { WrittenReport } from './generateRaceReport.ts';
import { ReportPage } from './ReportPage.tsx';

/**
 * The two spellings in which a computed background can say that none is set.
 */
const CLEAR = ['transparent', 'rgba(0, 0, 0, 0)'];

interface Props {
  report: WrittenReport['report'];
  /** Further buttons. */
  tools?: ReactNode;
  onClose: () => void;
}

/** The report to read, to copy and to save. */
export function RaceReportDialog({ report, tools, onClose }: Props) {
  const t = useTranslate();
  const page = useRef<HTMLElement>(null);
  const [isDrawing, setDrawing] = useState(false);
  const savePicture = async () => {
    const element = page.current;
    if (!element) return;
    // Keeps the picture button busy until the drawing has ended, with or without a picture.
    setDrawing(true);
    const { backgroundColor: ground } = getComputedStyle(element);
    // A page without a ground of its own would give a see-through picture. So `rgba(0, 0, 0, 0)`
    // becomes `#0b0b0b`, while `rgb(20, 20, 20)` stays.
    const backgroundColor = CLEAR.includes(ground) ? '#0b0b0b' : ground;
    const picture = await drawPicture(element, { pixelRatio: 2, backgroundColor });
    if (picture) saveFile('race-report.png', picture);
    else showToast({ text: t('control.report.pictureFailed'), isWarning: true });
    setDrawing(false);
  };
  return (
    <Dialog
      wide
      title={t('control.settings.nav.raceReport')}
      onClose={onClose}
      actions={
        <>
          <Button kind="quiet" onClick={onClose}>
            {t('control.report.close')}
          </Button>
          {tools}
          <CopyButton
            text={report.markdown}
            words={[t('control.report.copyRaw'), t('control.report.copied')]}
          />
          <Button
            icon="download"
            onClick={() => saveFile('race-report.md', new Blob([report.markdown], { type: 'text/markdown' }))}
          >
            {t('control.report.saveMarkdown')}
          </Button>
          <Button icon="photo" busy={isDrawing} onClick={() => void savePicture()}>
            {t('control.report.savePicture')}
          </Button>
        </>
      }
    >
      <ReportPage ref={page} report={report.data} />
    </Dialog>
  );
}
