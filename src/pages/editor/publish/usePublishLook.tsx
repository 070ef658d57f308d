// What the publish menu shows for the open look, wherever looks are edited.
import { useEffect, useRef, useState } from 'react';
import { isAnyOverlayOn } from '#common/domain/scene/features.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import type { IconName } from '../../core/ui/icons.ts';
import { exportTheme } from '../../settings/themes/exportTheme.ts';
import { editorApi } from '../api/editorApi.ts';
import type { FindingPlace } from '../checks/findings.ts';
import { lookReport } from '../checks/look/lookReport.ts';
import { useLookChecks } from '../checks/look/useLookChecks.ts';
import { reloadDesigns } from '../graphic/designs.ts';
import { type PublishFailure, useLook, useLookEditor } from '../look/lookEditor.ts';
import { lookFault, lookFaultKey } from '../look/lookFault.ts';
import { type LookPublished, publishLook } from '../look/publishLook.ts';
import { type PublishTarget, useLeagueSetup, usePublishTarget } from '../look/publishTarget.ts';
import { validateTheme } from '../look/validateTheme.ts';
import type { CustomTheme } from '../state/look.ts';
import { type Notice, notify } from '../state/notice.ts';
import { useStore } from '../state/store.ts';
import { offeredDialogs, windowDialog } from '../state/windowDialog.ts';
import { countChanges } from './ChangeList.tsx';
import { LookExtra } from './look/LookExtra.tsx';
import { openLookCheck } from './look/openLookCheck.ts';
import type { PublishModel, PublishTile } from './model.ts';
import { useLookChanges } from './useLookChanges.ts';
import './publishTexts.ts';

/**
 * `onShow` leads to what a finding is about. `reasonOf`: the key of a text for a code of the service. `onDone` says that
 * it went well, in place of the line of notices.
 */
export function usePublishLook(
  reasonOf: (code: string) => string,
  onShow?: (place: FindingPlace) => void,
  onDone?: (text: string) => void,
): PublishModel {
  const t = useTranslate();
  const editor = useLookEditor();
  const look = useLook((now) => now);
  const target = usePublishTarget();
  const setup = useLeagueSetup(target);
  const changes = useLookChanges();
  // Graphics that failed in the last publishing. They go back into useLookChecks and so into the
  // report, until the next publishing replaces them, with an empty list if none failed.
  const [failures, setFailures] = useState<readonly PublishFailure[]>([]);
  const [isConfirmed, confirm] = useState(false);
  const report = useLookChecks(failures);
  // The key of the checks stands elsewhere.
  useEffect(() => lookReport.set(report), [report]);
  // What is wrong with the look itself stands among the blockers.
  const findings = (report?.findings ?? []).filter(({ check }) => check !== 'theme');
  const { tiles, status } = useTiles(look);
  // Only the wording depends on this, before and after publishing; it holds nothing back.
  const isShown = useSceneValue((config) => isAnyOverlayOn(config) && !config.overlaysHidden);

  // Without a target this one text is the whole list, and since the list isn't empty, onPublish
  // stays shut.
  const blockers = target
    ? lookBlockers({ look, target, isSetupRead: setup !== null, t })
    : [t('control.leagues.publish.reading')];
  const isForLeague = target?.kind === 'league';
  // A blocking finding holds the look whatever is confirmed, a disclosable one only until then:
  // with a single disclosable finding this is true at first and false after the confirmation.
  const isHeld = findings.some(
    ({ severity }) => severity === 'blocking' || (severity === 'disclosable' && !isConfirmed),
  );
  return {
    onCheck: () => void openLookCheck(),
    subject: 'look',
    changes,
    isFirst: false,
    blockers,
    isHeld,
    isBusy: false,
    tiles,
    status,
    isOnAir: !isForLeague && changes.length > 0,
    ...(!isShown && { airText: t('control.publish.air.lookLater') }),
    ...(isForLeague && { summary: leagueSummary(target.entry.league.name, countChanges(changes), t) }),
    // A confirmation counts for one opening of the menu, as both opening and closing take it back.
    onOpenChange(isOpen) {
      confirm(false);
      // What it lists is what would go out, also of another window.
      if (isOpen) void Promise.all([reloadDesigns(), editor.reloadLists()]);
    },
    async onPublish() {
      if (!target || blockers.length > 0) return;
      const published = await publishLook(editor, target, setup);
      // Set before the outcome is told, so the checks learn of failed graphics whichever message
      // wins below.
      setFailures(published.graphics);
      const { name } = editor.draft;
      const { key, vars } = outcomeOf(published, { target, isShown, name }, (code) => t(reasonOf(code)));
      // All three parts have to be without error. If the look went out but one graphic failed, the
      // message goes to notify even when onDone is given.
      const isDone =
        published.error === null && published.setupError === null && published.graphics.length === 0;
      if (isDone && onDone) onDone(t(key, vars));
      else notify(key, vars);
    },
    extra: (close) =>
      target && (
        <LookExtra {...{ target, findings, isConfirmed, onShow }} onConfirm={confirm} onClose={close} />
      ),
  };
}

const themeIds: readonly string[] = themeList.map(({ id }) => id);

interface Blocked {
  readonly look: CustomTheme;
  readonly target: PublishTarget;
  /**
   * Matters for a league only; other targets are not held up by a setup that hasn't been read.
   */
  readonly isSetupRead: boolean;
  readonly t: Translate;
}

/**
 * An empty result means that nothing here stands in the way. The target must be known by now, so
 * the caller deals with a missing one itself.
 */
function lookBlockers({ look, target, isSetupRead, t }: Blocked): readonly string[] {
  const fault = lookFault(look);
  const { errors } = validateTheme(look, themeIds);
  const blockers = errors.map(({ key, vars }) => t(key, vars));
  // The fault is told only if validation found nothing: two errors and a fault give two lines, no
  // errors and a fault give one.
  if (fault !== null && blockers.length === 0) blockers.push(t(lookFaultKey(fault), { fault }));
  // This has to follow the fault, which is added only to an empty list; pushed earlier, the line
  // about loading would hide it.
  if (target.kind === 'league' && !isSetupRead) {
    blockers.push(t('control.leagues.publish.loading', { name: target.entry.league.name }));
  }
  return blockers;
}

function leagueSummary(name: string, count: number, t: Translate): string {
  // The key follows the count: 0 gives subNone, 1 gives subOne, 7 gives subMany.
  const text = count === 0 ? 'subNone' : count === 1 ? 'subOne' : 'subMany';
  return t(`control.leagues.publish.${text}`, { name, count });
}

/** What has become of it, in one line. */
function outcomeOf(
  { error, graphics, setupError }: LookPublished,
  { target, isShown, name }: { target: PublishTarget; isShown: boolean; name: string },
  reasonOf: (code: string) => string,
): Notice {
  // Each kind but 'air' has an entry with a league, so this test is wider than the next one, which
  // asks for 'league' itself.
  const league = target.kind === 'air' ? '' : target.entry.league.name;
  const isForLeague = target.kind === 'league';
  // The order decides which message wins when several parts failed: first the look, then the
  // league's setup, then single graphics.
  if (error !== null) {
    return isForLeague
      ? { key: 'control.leagues.publish.failed', vars: { name: league, reason: reasonOf(error) } }
      : { key: 'control.publish.look.failed', vars: { name, reason: reasonOf(error) } };
  }
  if (setupError !== null) return { key: 'control.leagues.publish.profileFailed', vars: { name: league } };
  const [first] = graphics;
  if (first) {
    // All failed graphics are named, but the reason is that of the first: if A and B failed, the
    // line reads "A, B" with A's reason.
    const names = graphics.map(({ docName }) => docName).join(', ');
    return { key: 'control.publish.look.linkFailed', vars: { names, reason: reasonOf(first.error) } };
  }
  return isForLeague
    ? { key: 'control.leagues.publish.done', vars: { name: league } }
    : { key: `control.publish.look.${isShown ? 'done' : 'doneLater'}`, vars: { name } };
}

/** What else can be done with it. One thing at a time. */
function useTiles(look: CustomTheme): Pick<PublishModel, 'tiles' | 'status'> {
  const t = useTranslate();
  const editor = useLookEditor();
  // The tile for sharing is there only while this dialog is offered. It just opens the dialog, so
  // it doesn't go through run.
  const canShare = useStore(offeredDialogs, (kinds) => kinds.includes('shareLook'));
  // A ref changes at once, while state would show the old value until the next render and let a
  // quick second click through. Saving as a template and exporting share it, so one also shuts out
  // the other.
  const isRunning = useRef(false);
  const [said, setSaid] = useState<{ look: CustomTheme; text: string } | null>(null);
  const run = (action: () => Promise<string>) => async () => {
    if (isRunning.current) return;
    isRunning.current = true;
    // The flag is released even if the action rejects; otherwise neither action could start again.
    const text = await action().finally(() => {
      isRunning.current = false;
    });
    // The text is kept with the draft as it stands after the action. It shows only while the
    // rendered look is that same object, so it disappears once another draft takes its place.
    setSaid({ look: editor.draft, text });
  };
  const tile = (id: string, icon: IconName, hint: string, onSelect: () => void): PublishTile => ({
    id,
    icon,
    onSelect,
    label: t(`control.publish.look.tile.${id}`),
    title: t(`control.publish.look.tile.${hint}`),
  });
  const keep = run(async () => {
    const saved = await editor.saveNewest();
    // A failed save is passed on as the result, so the theme isn't sent after it and one look at
    // ok covers both steps.
    const kept = saved.ok ? await editorApi.saveTheme(editor.draft) : saved;
    // Nobody waits for the lists, and they are reloaded after a failure, too.
    void editor.reloadLists();
    return t(`control.publish.status.${kept.ok ? 'templateLook' : 'templateLookFailed'}`);
  });
  const exportLook = run(async () => {
    const saved = await editor.saveNewest();
    // After a failed save the export isn't tried, and both failures give the same text.
    const isDone = saved.ok && (await exportTheme(editor.draft));
    return t(`control.publish.status.${isDone ? 'export' : 'exportLookFailed'}`);
  });
  return {
    // It speaks of the look as it was then.
    ...(said?.look === look && { status: said.text }),
    tiles: [
      tile('template', 'template', 'templateHint', () => void keep()),
      tile('export', 'file-export', 'exportHint', () => void exportLook()),
      ...(canShare
        ? [
            {
              ...tile('community', 'users', 'communityHint', () =>
                windowDialog.set({ kind: 'shareLook', look: editor.draft }),
              ),
              leads: true,
            },
          ]
        : []),
    ],
  };
}
