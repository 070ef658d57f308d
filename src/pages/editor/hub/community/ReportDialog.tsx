/*
 * Collects a reason and optional details about a package and sends them to the community as a
 * report. The dialog goes from open to busy to sent; a refusal takes it back to open with the
 * reason and details kept and the fault shown. Once sent, a plain confirmation replaces the form.
 */
import { useState } from 'react';
import { communityCategories, communityLimits } from '#common/domain/community.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextArea } from '../../../core/ui/TextArea.tsx';
import { askCommunity, communityFault } from './askCommunity.ts';

/**
 * `name` serves the title only; the report itself identifies the package by `packageId`.
 */
interface Props {
  packageId: string;
  name: string;
  onClose: () => void;
}

export function ReportDialog({ packageId, name, onClose }: Props) {
  const t = useTranslate();
  // The first reason is chosen beforehand, so a report cannot go out without one. The type is
  // widened to string because the select hands back plain strings.
  const [reason, setReason] = useState<string>(communityCategories.reportReasons[0]);
  const [details, setDetails] = useState('');
  // A single value instead of two flags, so the dialog cannot be busy and sent at once.
  const [state, setState] = useState<'open' | 'busy' | 'sent'>('open');
  const [code, setCode] = useState<string | null>(null);
  const isBusy = state === 'busy';
  // Used by the cancel key and by the dialog's own closing; both do nothing while the report is
  // under way, so its outcome is still seen.
  const close = () => {
    if (!isBusy) onClose();
  };
  const send = async () => {
    setState('busy');
    // Clears the fault of an earlier try, so that an old message does not stand beside the new
    // attempt.
    setCode(null);
    const answer = await askCommunity('communityReport', { packageId, reason, details });
    // Success and failure part here: 'sent' switches to the confirmation, 'open' frees the keys
    // for another try.
    setState(answer.ok ? 'sent' : 'open');
    if (!answer.ok) setCode(answer.code);
  };
  const title = t('control.studio.community.report.title', { name });
  // Nothing is running any more at this point, so `onClose` is used directly without the busy
  // check.
  if (state === 'sent') {
    return (
      <Dialog
        title={title}
        onClose={onClose}
        actions={
          <Button kind="primary" onClick={onClose}>
            {t('control.studio.community.close')}
          </Button>
        }
      >
        <p role="status">{t('control.studio.community.report.sent')}</p>
      </Dialog>
    );
  }
  return (
    <Dialog
      wide
      title={title}
      onClose={close}
      actions={
        <>
          <Button kind="quiet" disabled={isBusy} onClick={close}>
            {t('control.studio.community.cancel')}
          </Button>
          <Button kind="primary" busy={isBusy} onClick={() => void send()}>
            {t(`control.studio.community.${isBusy ? 'working' : 'report.send'}`)}
          </Button>
        </>
      }
    >
      <div className="cm-form">
        <p>{t('control.studio.community.report.hint')}</p>
        <Line label={t('control.studio.community.report.reason')}>
          <Select
            value={reason}
            options={communityCategories.reportReasons.map((value) => ({
              value: value as string,
              label: t(`control.studio.community.reason.${value}`),
            }))}
            onChange={setReason}
          />
        </Line>
        <Line label={t('control.studio.community.report.details')}>
          <TextArea value={details} maxLength={communityLimits.reportDetails} onChange={setDetails} />
        </Line>
        {code !== null && <Message>{communityFault(t, code)}</Message>}
      </div>
    </Dialog>
  );
}
