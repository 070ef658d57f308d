/*
 * Reads a league's workbook from an address and reports which championships came out of it. The
 * button passes address and password to the bridge, then lets the parent take in the result, and
 * at last writes a status line. It also offers the script to copy and two workbooks to download.
 * The status line and the busy flag cover the whole run, the parent's callback included.
 */
import { useState } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { CopyButton } from '../../core/ui/CopyButton.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { sheetErrorText } from './sheetErrorText.ts';
import { sheetScript } from './sheetScript.ts';
import exampleWorkbook from './workbooks/QOR-Championship-Example.xlsx?url';
import emptyWorkbook from './workbooks/QOR-Championship-Template.xlsx?url';
import './championshipTexts.ts';

/** Takes all championships of a league's workbook at once. */
export function WorkbookImport({ onImported }: { onImported: () => Promise<void> }) {
  const t = useTranslate();
  // The address goes into kept state, the password into plain component state, so the password is
  // gone once the component unmounts.
  const [address, setAddress] = useKeptState('championship.workbook', '');
  const [password, setPassword] = useState('');
  const [status, setStatus] = useState<string | null>(null);
  const [busy, setBusy] = useState(false);
  const take = async () => {
    // An address of nothing but spaces ends here, before the busy flag or the status changes.
    const url = address.trim();
    if (!url) return;
    setBusy(true);
    setStatus(t('control.champ.panel.status.readingWorkbook'));
    // If the bridge lacks this method, the whole chain gives undefined and the error branch below
    // runs without an error text. A rejected call is turned into the same shape as a refusal, so
    // both are told in the status line.
    const answer = await getBridge()
      .importChampionshipWorkbook?.(url, password.trim())
      .catch((error: unknown) => ({ ok: false as const, error: String(error) }));
    if (answer?.ok) {
      // The parent is awaited first, so the status says done after its callback has finished.
      await onImported();
      // Either count may be missing: 2 created and no count of updates give n = 2. An empty list
      // of championships shows a dash for the names.
      const { created = 0, updated = 0, championships } = answer;
      const items = championships.map((one) => t('control.champ.panel.status.importItem', { ...one }));
      const names = items.join(', ') || '—';
      setStatus(t('control.champ.panel.status.importDone', { n: created + updated, names }));
    } else setStatus(`✗ ${sheetErrorText(answer?.error, t)}`);
    setBusy(false);
  };
  return (
    <>
      <div className="chp-bar">
        <TextField
          wide
          className="chp-grow"
          label={t('control.champ.panel.workbook.url')}
          placeholder="https://…/exec"
          value={address}
          onChange={setAddress}
        />
        <TextField
          type="password"
          autoComplete="off"
          label={t('control.champ.panel.sheet.token')}
          placeholder={t('control.champ.panel.sheet.token')}
          value={password}
          onChange={setPassword}
        />
        <Button busy={busy} onClick={take}>
          {t('control.champ.panel.workbook.take')}
        </Button>
        <CopyButton
          text={sheetScript}
          words={[t('control.champ.panel.sheet.script'), t('control.champ.panel.status.importScriptCopied')]}
        />
      </div>
      <div className="chp-bar">
        <a className="ui-btn quiet" href={emptyWorkbook} download="QOR-Championship-Template.xlsx">
          {t('control.champ.panel.workbook.template')}
        </a>
        <a className="ui-btn quiet" href={exampleWorkbook} download="QOR-Championship-Example.xlsx">
          {t('control.champ.panel.workbook.example')}
        </a>
      </div>
      {status && (
        <p className="chp-hint" role="status">
          {status}
        </p>
      )}
    </>
  );
}
