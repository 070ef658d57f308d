/*
 * Edits the link between a championship and a spreadsheet, and runs the test, sync and push steps
 * against it. Settings go into the championship config through the editor, while the password goes
 * to the bridge under the championship's id and is never put in the config. All steps share one
 * status line and one busy flag through run. The result of the last push arrives separately, over
 * the live championship topic.
 */
import { useEffect, useState } from 'react';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { CopyButton } from '../../core/ui/CopyButton.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { trackUsage } from '../../core/windows/trackUsage.ts';
import type { ChampionshipEditor } from './championshipEditor.ts';
import { withConfig } from './changes.ts';
import { RosterExportCard } from './RosterExportCard.tsx';
import { SheetPushOutcome } from './SheetPushOutcome.tsx';
import { withSeason } from './seasonLink.ts';
import { sheetErrorText } from './sheetErrorText.ts';
import { sheetScript } from './sheetScript.ts';
import './championshipTexts.ts';

interface Props {
  id: string;
  championship: ChampionshipStore;
  editor: ChampionshipEditor;
}

interface SheetLink {
  readonly url: string;
  /** Chooses one championship of a workbook. */
  readonly sheet: string;
  readonly pollSec: number;
  readonly mode: 'read' | 'readwrite';
}

/**
 * Fills in whatever a stored link lacks, both for display and when saving.
 */
const noLink: SheetLink = { url: '', sheet: '', pollSec: 15, mode: 'read' };

/** The league's own spreadsheet: read all the time, and written to when the league wants that. */
export function SheetBlock({ id, championship, editor }: Props) {
  const t = useTranslate();
  const bridge = getBridge();
  const [token, setToken] = useState('');
  const [hasToken, setHasToken] = useState(false);
  const [status, setStatus] = useState<string | null>(null);
  const [busy, setBusy] = useState(false);
  // The topic may be about another championship; its push result is then ignored.
  const lastPush = useTopic('championship', ({ championshipId, sheetSource }) =>
    championshipId === id ? sheetSource?.lastPush : undefined,
  );
  const stored = championship.config.sheet;
  // For display only. Whether a link exists is read from stored, because this merged object is
  // always there.
  const link = { ...noLink, ...(stored as Partial<SheetLink> | undefined) };
  const say = (key: string, vars?: Record<string, string | number>) =>
    setStatus(t(`control.champ.panel.status.${key}`, vars));

  // Asks only whether a password is stored, never for the password itself. The cleanup drops an
  // answer that arrives after the id has changed, which would otherwise describe the previous
  // championship. If the question fails, the flag stays as it was.
  useEffect(() => {
    let isGone = false;
    getBridge()
      .hasChampionshipSheetToken?.(id)
      .then(
        (has) => !isGone && setHasToken(has),
        () => {},
      );
    return () => {
      isGone = true;
    };
  }, [id]);

  // Stores a complete link even when one field changes. With no link yet, a poll time of 30 is
  // saved with an empty address and read mode; the unlink button then appears, while test, sync
  // and push stay disabled for want of an address.
  const patch = (fields: Partial<SheetLink>) =>
    editor.change((now) => withConfig(now, { sheet: { ...noLink, ...now.config.sheet, ...fields } }));
  const fail = (error?: string) => setStatus(`✗ ${sheetErrorText(error, t)}`);

  /** Runs a step with the sheet; `done` hears what it answered. */
  async function run<A extends { ok: boolean; error?: string }>(
    doing: string,
    step: Promise<A> | undefined,
    done: (answer: Extract<A, { ok: true }>) => void,
  ): Promise<boolean> {
    setBusy(true);
    say(doing);
    // A rejected step becomes an ordinary failed answer, and a bridge without the method leaves
    // the answer undefined. Both lead to fail, so run itself doesn't reject for them.
    const answer = await step?.catch((error: unknown) => ({ ok: false as const, error: String(error) }));
    if (answer?.ok) {
      // Reloads first, so that done reports on a championship that already holds what the step
      // changed. A failed reload is ignored because the step itself did succeed.
      await editor.load().catch(() => {});
      done(answer as Extract<A, { ok: true }>);
    } else fail(answer?.error);
    setBusy(false);
    return answer?.ok === true;
  }
  // Used by sync and push but not by test, whose failures only appear in the status line.
  const trackFailure = (ok: boolean) => {
    if (!ok) trackUsage('error_shown', { code: 'sync_failed' });
  };

  // Tries the password as typed in the field, not the stored one, so a new one can be tested
  // before it is saved. A blank sheet name is sent as undefined.
  const test = () =>
    run(
      'testing',
      bridge.testChampionshipSheet?.(link.url.trim(), token.trim(), link.sheet.trim() || undefined),
      ({ name, drivers = 0, rounds = 0 }) =>
        say(name ? 'connectedNamed' : 'connected', { name, drivers, rounds }),
    );
  const sync = () =>
    run('syncing', bridge.syncChampionshipSheet?.(id), ({ changed, drivers = 0, rounds = 0 }) =>
      say(changed ? 'synced' : 'syncedNoChange', { drivers, rounds }),
    ).then(trackFailure);
  const push = () =>
    run('pushing', bridge.pushChampionshipSheetNow?.(id), ({ appended = 0 }) =>
      say('pushed', { n: appended }),
    ).then(trackFailure);
  // Stores a password, or clears it when the text is empty, and tells the caller whether that
  // worked. The typed text is wiped only after success, so a failed save leaves it in the field
  // for another try. A bridge without the method counts as a failure.
  const saveToken = async (text: string) => {
    const isStored = await bridge.setChampionshipSheetToken?.(id, text).then(
      () => true,
      () => false,
    );
    if (!isStored) {
      fail();
      return false;
    }
    setHasToken(text !== '');
    setToken('');
    say(text ? 'tokenSaved' : 'tokenCleared');
    return true;
  };
  // Clears the password only if one is stored and an earlier address really changes. Committing
  // the same address again keeps it, and so does entering the first address, which lets the
  // password be saved before the address.
  const relink = (url: string) => {
    patch({ url });
    // It was given for that sheet: whoever owns the other one may not get it.
    if (hasToken && link.url && link.url !== url) void saveToken('');
  };
  const unlink = async () => {
    // Takes the whole sheet entry out of the config instead of blanking its fields, since the
    // unlink button is shown for as long as an entry exists.
    editor.change((now) => {
      const { sheet: _link, ...config } = now.config;
      return { ...now, config };
    });
    // saveToken has already written its own message by now. Success replaces it with the unlinked
    // text, while after a failure its error stays visible.
    if (await saveToken('')) say('unlinked');
  };

  return (
    <>
      <Line
        size="l"
        label={t('control.champ.panel.sheet.url')}
        hint={t('control.champ.panel.sheet.url.hint')}
      >
        <TextField
          wide
          placeholder="https://…/exec"
          value={link.url}
          onCommit={(url) => relink(url.trim())}
        />
        <CopyButton
          text={sheetScript}
          words={[t('control.champ.panel.sheet.script'), t('control.champ.panel.status.scriptCopied')]}
        />
      </Line>
      <Line
        size="l"
        label={t('control.champ.panel.sheet.prefix')}
        hint={t('control.champ.panel.sheet.prefix.hint')}
      >
        <TextField value={link.sheet} onCommit={(sheet) => patch({ sheet: sheet.trim() })} />
      </Line>
      <Line
        size="l"
        label={t('control.champ.panel.sheet.token')}
        hint={t('control.champ.panel.sheet.token.hint')}
      >
        <TextField
          type="password"
          autoComplete="off"
          placeholder={hasToken ? t('control.champ.panel.sheet.token.stored') : ''}
          value={token}
          onChange={setToken}
        />
        <Button disabled={!token.trim() && !hasToken} onClick={() => void saveToken(token.trim())}>
          {t('control.champ.panel.sheet.token.save')}
        </Button>
      </Line>
      <Line size="l" label={t('control.champ.panel.sheet.poll')}>
        <NumberField value={link.pollSec} min={5} unit="s" onCommit={(pollSec) => patch({ pollSec })} />
      </Line>
      <Line
        size="l"
        label={t('control.champ.panel.sheet.write')}
        hint={t('control.champ.panel.sheet.write.hint')}
      >
        <Toggle
          on={link.mode === 'readwrite'}
          onChange={(on) => patch({ mode: on ? 'readwrite' : 'read' })}
        />
      </Line>
      <div className="chp-bar">
        <Button busy={busy} disabled={!link.url} onClick={test}>
          {t('control.champ.panel.sheet.test')}
        </Button>
        <Button busy={busy} disabled={!link.url} onClick={sync}>
          {t('control.champ.panel.sheet.sync')}
        </Button>
        <Button busy={busy} disabled={!link.url} onClick={push}>
          {t('control.champ.panel.sheet.push')}
        </Button>
        {stored && (
          <Button kind="quiet" onClick={unlink}>
            {t('control.champ.panel.sheet.unlink')}
          </Button>
        )}
      </div>
      {status && (
        <p className="chp-hint" role="status">
          {status}
        </p>
      )}
      <SheetPushOutcome lastPush={lastPush} busy={busy} onPush={push} />
      <RosterExportCard
        championshipId={id}
        isSheetLinked={link.url !== ''}
        link={championship.config.cloudSeason}
        onLink={(next) => editor.change((now) => withSeason(now, next))}
      />
    </>
  );
}
