/*
 * Lists the stored looks, the built-in themes and the installed bundles, and lets the operator
 * apply, import, export, customise or delete them. What is on air comes from `useTheme`, what is
 * stored from `useStoredThemes`; comparing the two decides which tile is active. Import, deletion
 * and uninstalling go through the service, then the lists are read again. Their result lands in
 * one shared `outcome`, shown above the tiles.
 */
import { useState } from 'react';
import type { StudioAccess } from '#common/domain/bridge/windows.ts';
import { isAsStored } from '#common/domain/themes/isAsStored.ts';
import { findTheme, recommendedTheme } from '#common/domain/themes/lookup.ts';
import { type ThemeId, themeList } from '#common/domain/themes/registry.ts';
import { bridgeNamed } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { LinkRow } from '../../core/ui/LinkRow.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { hasControlPage } from '../../core/windows/controlNavigation.ts';
import { completeTourStep } from '../../core/windows/tourSteps.ts';
import { trackUsage } from '../../core/windows/trackUsage.ts';
import { exportTheme } from './exportTheme.ts';
import { type ImportOutcome, importBundle, importRefusal } from './importBundle.ts';
import { LeagueLogo } from './LeagueLogo.tsx';
import { postToStore, type StoredTheme, useStoredThemes } from './storedThemes.ts';
import { ThemeTile } from './ThemeTile.tsx';
import { customiseTheme } from './themeEditorHandOver.ts';
import './themeTexts.ts';
import './themes.css';

/** The looks that a broadcast can have; a press changes every graphic on air. `recommended` is marked so. */
export function ThemesGallery({ recommended = recommendedTheme }: { recommended?: ThemeId }) {
  const t = useTranslate();
  const { theme, setThemeId, applyCustomTheme } = useTheme();
  // The live theme goes in as well, so the lists are read again when an own look on air changes.
  const { themes, isRead, bundles, reload } = useStoredThemes(theme);
  // Null shows nothing. A good outcome is shown as a status line, a bad one as a message, and a
  // new action replaces the last one.
  const [outcome, setOutcome] = useState<ImportOutcome | null>(null);
  // The look whose deletion waits for an answer in the dialog. Only the look on air is asked about
  // this way; the others have a confirming button in their tile.
  const [doomed, doom] = useState<StoredTheme | null>(null);
  const mayChange = useMayChangeThemes();
  // Undefined when this version doesn't have the theme on air. The tile of the recommended theme
  // then stands in for it and names the missing one.
  const known = findTheme(theme.themeId);
  const baseId = known?.id ?? recommendedTheme;
  // A set-up can bring a look that is stored nowhere else, and another machine can delete the one on air.
  const isStored = !isRead || themes.some(({ theme: { id } }) => id === theme.customThemeId);
  // Null while a stored look is on air, as its own tile is the active one. If `customThemeId` is
  // "cup" and the list that was read has no "cup", the tile of the base is active instead and says
  // that it was changed. Until the first read the look counts as stored, so no built-in tile
  // lights up for a moment.
  const builtInOnAir = theme.customThemeId && isStored ? null : baseId;
  // Customising needs both the right to change themes and a window that can open the editor.
  // Deleting and uninstalling need just the right.
  const canEdit = mayChange && hasControlPage('theme-editor');
  // The same look can have come twice.
  const when = new Intl.DateTimeFormat(useFormatLocale(), { dateStyle: 'medium', timeStyle: 'short' });

  // Called after a theme was applied. Own looks are reported under the fixed word "custom" and not
  // under their id. Applying any theme also completes the tour step.
  const applied = (themeId: string, custom: boolean) => {
    trackUsage('theme_selected', { theme_id: themeId, custom });
    completeTourStep('setup-theme');
  };
  // `importBundle` turns failures into an outcome, so there is nothing to catch here. The old
  // outcome goes first, or it would stand beside an import that is still running. A refused file
  // leaves the lists as they are.
  const take = async (chosen: File) => {
    setOutcome(null);
    const result = await importBundle(chosen, t);
    setOutcome(result);
    if (result.ok) await reload();
  };
  // Shared by deleting a look and uninstalling a bundle. A request that rejects becomes null and
  // reads as "network". A known code is put into words, an unknown one is shown as it came.
  // Success shows no text: the entry is gone from the list.
  const change = async (path: string, body: object) => {
    setOutcome(null);
    const answer = await postToStore(path, body).catch(() => null);
    if (!answer?.ok) {
      const error = typeof answer?.error === 'string' ? answer.error : 'network';
      const reason = importRefusal(error, null, t) ?? error;
      setOutcome({ ok: false, text: `${t('control.themes.notRemoved')} ${reason}` });
    }
    // Also after a refusal, because the lists may be out of date: another machine can have removed
    // the entry already.
    await reload();
  };
  const remove = ({ id }: StoredTheme) => change('/api/editor/theme/delete', { id });
  // A successful export clears the outcome, so an earlier failure doesn't stay on screen.
  const save = async (own: StoredTheme) => {
    setOutcome((await exportTheme(own)) ? null : { ok: false, text: t('control.themes.exportFailed') });
  };

  return (
    <div className="thm">
      <LeagueLogo />
      <div className="thm-bar">
        <p className="set-field-hint">{t('control.themes.intro')}</p>
        <FileButton
          kind="quiet"
          icon="file-import"
          accept=".qorbundle,.json,application/json"
          onPick={([file]) => void take(file)}
        >
          {t('control.themes.import')}
        </FileButton>
      </div>
      {outcome?.ok && (
        <p className="set-note ok" role="status">
          {outcome.text}
        </p>
      )}
      {outcome && !outcome.ok && <Message>{outcome.text}</Message>}
      {themes.length > 0 && (
        <>
          <h2 className="thm-head-line">{t('control.themes.own')}</h2>
          <ul className="ui-tiles">
            {themes.map(({ theme: own, delivered }) => (
              <ThemeTile
                key={`${delivered ? 'delivered' : 'custom'}:${own.id}`}
                name={own.name}
                description={t(delivered ? 'control.themes.deliveredDesc' : 'control.themes.customDesc')}
                themeId={own.base ?? recommendedTheme}
                colours={own.colors}
                isActive={theme.customThemeId === own.id}
                changed={
                  theme.customThemeId === own.id && !isAsStored(own, theme)
                    ? t('control.themes.changedSince')
                    : undefined
                }
                badge={t(delivered ? 'control.themes.badgeDelivered' : 'control.themes.badgeCustom')}
                onApply={() => {
                  // The whole look is handed over and not just its id, since it carries its own
                  // base and colours.
                  applyCustomTheme(own);
                  applied('custom', true);
                }}
                onCustomise={canEdit ? () => void customiseTheme({ kind: 'custom', theme: own }) : undefined}
              >
                {!delivered && canEdit && (
                  <Button
                    kind="quiet"
                    size="s"
                    icon="download"
                    label={`${t('control.themes.export')}: ${own.name}`}
                    onClick={() => void save(own)}
                  />
                )}
                {!delivered &&
                  mayChange &&
                  (theme.customThemeId === own.id ? (
                    <Button
                      kind="warn"
                      size="s"
                      aria-label={t('control.themes.deleteAria', { name: own.name })}
                      onClick={() => doom(own)}
                    >
                      {t('control.themes.delete')}
                    </Button>
                  ) : (
                    <ConfirmButton
                      size="s"
                      aria-label={t('control.themes.deleteAria', { name: own.name })}
                      words={t('control.themes.delete')}
                      sureWords={t('control.themes.deleteSure')}
                      onConfirm={() => void remove(own)}
                    />
                  ))}
              </ThemeTile>
            ))}
          </ul>
          <h2 className="thm-head-line">{t('control.themes.builtIn')}</h2>
        </>
      )}
      <ul className="ui-tiles">
        {themeList.map(({ id, name }) => (
          <ThemeTile
            key={id}
            name={name}
            description={t(`control.themes.about.${id}`)}
            themeId={id}
            isActive={builtInOnAir === id}
            changed={
              builtInOnAir === id && theme.customThemeId ? t('control.themes.changedOnAir') : undefined
            }
            standsInFor={known ? undefined : theme.themeId}
            badge={id === recommended ? t('control.themes.badgeRecommended') : undefined}
            onApply={() => {
              // A built-in theme needs no more than its id. On the active tile this is also the
              // way back from changes made on air.
              setThemeId(id);
              applied(id, false);
            }}
            onCustomise={canEdit ? () => void customiseTheme({ kind: 'builtin', id, name }) : undefined}
          />
        ))}
      </ul>
      {doomed && (
        <ConfirmDialog
          title={t('control.themes.deleteOnAir', {
            name: doomed.name,
            base: findTheme(baseId)?.name ?? baseId,
          })}
          confirmWords={t('control.themes.delete')}
          onConfirm={() => {
            // Checked again on confirming, because another look can have gone on air while the
            // dialog was open; that one must not be replaced. If the doomed look is still live,
            // its base takes over before the deletion is sent.
            if (theme.customThemeId === doomed.id) setThemeId(baseId);
            // Not awaited: the dialog closes at once, and a refusal appears later as the outcome.
            void remove(doomed);
            doom(null);
          }}
          onCancel={() => doom(null)}
        />
      )}
      {bundles.length > 0 && (
        <>
          <h2 className="thm-head-line">{t('control.themes.packs')}</h2>
          {bundles.map(({ bundleId, bundleName, version, importedAt }) => (
            <LinkRow
              key={bundleId}
              icon="package"
              fact={bundleName}
              note={`${version} · ${when.format(new Date(importedAt))}`}
            >
              {mayChange && (
                <ConfirmButton
                  size="s"
                  words={t('control.themes.uninstall')}
                  sureWords={t('control.themes.deleteSure')}
                  onConfirm={() => void change('/api/bundles/uninstall', { bundleId })}
                />
              )}
            </LinkRow>
          ))}
        </>
      )}
    </div>
  );
}

/** The service refuses changes that this answer forbids. */
function useMayChangeThemes(): boolean {
  // Only an explicit false forbids changes. Without a status `access?.canEdit` is undefined and
  // the result is true, so the buttons show while the answer is still awaited.
  const { get, onChanged } = bridgeNamed('qorStudioAccess');
  const [access] = useBridgeStatus<StudioAccess>(get, onChanged);
  return access?.canEdit !== false;
}
