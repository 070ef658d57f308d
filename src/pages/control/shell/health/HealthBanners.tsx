// What the machine does to the show. Each banner is there only while it has something to say.
import { useState } from 'react';
import { useDataLink } from '../../../core/bridge/useDataLink.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { openControlPage } from '../../../core/windows/controlNavigation.ts';
import { useHealth } from './healthRecord.ts';
import './healthTexts.ts';
import {
  hidePerformanceWarnings,
  usePerformanceWarningPreference,
  usePerformanceWarningsHidden,
} from './performanceWarnings.ts';

/**
 * A blocked key wins over a stalled start: with both flags set the result is 'blocked', so
 * SimKeyWarning shows one banner and never two. The result is a plain string or null, which stays
 * equal from one answer to the next and causes no needless render.
 */
export function useHealthFlags(): 'blocked' | 'stalled' | null {
  return useHealth(({ simKeyBlocked, goLiveStalled }) => {
    if (simKeyBlocked) return 'blocked';
    return goLiveStalled ? 'stalled' : null;
  });
}

/** The simulator doesn't take the system's keys, or didn't go live when told to. */
export function SimKeyWarning() {
  const t = useTranslate();
  const flags = useHealthFlags();
  if (flags === 'blocked') {
    return (
      <Banner lane alert level="warn" className="cp-elevwarn" fact={t('control.simkey.heading')}>
        {t('control.simkey.runAdminPre')} <b>{t('control.simkey.live')}</b>
        {', '}
        <b>{t('control.simkey.hideUi')}</b> {t('control.simkey.and')} <b>{t('control.simkey.adminCmds')}</b>{' '}
        {t('control.simkey.runAdminPost')}
      </Banner>
    );
  }
  if (flags === 'stalled') {
    return (
      <Banner lane alert level="warn" className="cp-elevwarn" fact={t('control.golive.heading')}>
        {t('control.golive.checkPre')} <b>{t('control.golive.numlock')}</b> {t('control.simkey.and')}{' '}
        <b>{t('control.golive.binding')}</b>
        {t('control.golive.checkPost')}
      </Banner>
    );
  }
  return null;
}

/**
 * Null unless the service sent both numbers, field and inWorld; carLimit in the health record sees
 * to that.
 */
export function useMaxCarsLimit() {
  return useHealth(({ maxCarsLimit }) => maxCarsLimit);
}

/** The field has more cars than the simulator draws, and so more than a camera can show. */
export function MaxCarsWarning() {
  const t = useTranslate();
  const limit = useMaxCarsLimit();
  // Tests for the object and not for its numbers: a limit with a zero in it would still bring up
  // the banner.
  if (!limit) return null;
  return (
    <Banner lane alert level="warn" className="cp-elevwarn" fact={t('control.maxcars.heading', { ...limit })}>
      {t('control.maxcars.body')}
    </Banner>
  );
}

/**
 * It has no body, as the fact says it all. Only a literal true from the service brings it up; any
 * other value is read as false.
 */
export function SessionParseWarning() {
  const t = useTranslate();
  const isFailing = useHealth(({ sessionParseFailing }) => sessionParseFailing);
  if (!isFailing) return null;
  return <Banner lane alert level="warn" className="cp-elevwarn" fact={t('control.sessionparse.warning')} />;
}

/**
 * Comes up when the CPU or the GPU is maxed, unless the operator has silenced it in one of two
 * ways. Hiding sets a variable that lives as long as the window's page, while "never show" writes
 * the stored switch and so outlasts it. Both are read through hooks, so a press on either button
 * takes the banner away at once.
 */
export function PerfWarning() {
  const t = useTranslate();
  const { cpu, simCpu, simGpu, cpuMaxed, gpuMaxed } = useHealth(({ perf }) => perf);
  const [isWanted, setWanted] = usePerformanceWarningPreference();
  const isHidden = usePerformanceWarningsHidden();
  const isLinked = useDataLink() !== null;
  // Stands below all the hooks, since React needs the same hooks in the same order at each render.
  if (!isWanted || isHidden || !(cpuMaxed || gpuMaxed)) return null;
  // The CPU goes first when both are maxed. Its percentage is the higher of the two measurements:
  // cpu 71 and simCpu 98 give 98. What was not measured counts as 0, so the text still gets a
  // number.
  const fact = cpuMaxed
    ? t('control.perf.cpuMaxed', { pct: Math.max(cpu ?? 0, simCpu ?? 0) })
    : t('control.perf.gpuMaxed', { pct: simGpu ?? 0 });
  return (
    <Banner
      lane
      alert
      level="warn"
      className="cp-elevwarn"
      fact={fact}
      actions={
        <>
          <Button kind="quiet" size="s" title={t('control.perf.hideTip')} onClick={hidePerformanceWarnings}>
            {t('control.perf.hide')}
          </Button>
          <Button
            kind="quiet"
            size="s"
            title={t('control.perf.neverShowTip')}
            onClick={() => setWanted(false)}
          >
            {t('control.perf.neverShow')}
          </Button>
        </>
      }
    >
      {t(isLinked ? 'control.perf.fix.linked' : 'control.perf.fix')}
    </Banner>
  );
}

/** What the operator does is on air, but would be gone after a restart. */
export function SaveFailureBanner() {
  // Unlike the notices below it has no button to dismiss it: it stays for as long as the health
  // record carries a failure.
  const t = useTranslate();
  const failure = useHealth(({ saveFailure }) => saveFailure);
  if (!failure) return null;
  // The reason is 'full', 'denied' or 'other', as the health record turns any unknown one into
  // 'other'. Each of them needs two texts, one under its own key and one with ".fix" added, so a
  // new reason has to bring both.
  const { reason, folder } = failure;
  return (
    <Banner lane level="hard" className="cp-elevwarn" fact={t(`control.saveFailure.${reason}`)}>
      {t(`control.saveFailure.${reason}.fix`)} <code className="ui-code">{folder}</code>
    </Banner>
  );
}

/** Graphics, tables or pictures that the operator will look for in vain. */
export function DamageNotice() {
  const t = useTranslate();
  const damage = useHealth((health) => health.damage);
  // Held by the component and not tied to one damage: once dismissed, the notice stays away until
  // it is mounted anew, even if the list of parts changes.
  const [isDismissed, setDismissed] = useState(false);
  if (!damage || isDismissed) return null;
  // Never an empty list, since the health record gives null for damage without a known part. Each
  // part needs a text under "control.damage.".
  const parts = damage.parts.map((part) => t(`control.damage.${part}`)).join(', ');
  return (
    <Banner
      lane
      alert
      level="warn"
      className="cp-elevwarn"
      fact={t('control.damage.heading', { parts })}
      actions={
        <Button
          kind="quiet"
          size="s"
          icon="x"
          label={t('control.settingsRecovery.dismiss')}
          onClick={() => setDismissed(true)}
        />
      }
    >
      {t('control.damage.fix')} <code className="ui-code">{damage.folder}</code>
    </Banner>
  );
}

/** The settings file could not be read at the last start. */
export function SettingsRecoveryNotice() {
  // The two file names are independent of each other, and either may be null. With a backup the
  // body names it; without one the body speaks of defaults and a button leads to the reset part of
  // the settings page. The quarantined file, if there is one, is named after that in both cases.
  // With backup null and a quarantined file, the operator thus sees the button, the text on
  // defaults and the name of that file.
  const t = useTranslate();
  const recovery = useHealth(({ settingsRecovery }) => settingsRecovery);
  // As with the damage notice, dismissing lasts while the component is mounted and tells the
  // service nothing.
  const [isDismissed, setDismissed] = useState(false);
  if (!recovery || isDismissed) return null;
  const { backup, quarantined } = recovery;
  return (
    <Banner
      lane
      alert
      level="warn"
      className="cp-elevwarn"
      fact={t('control.settingsRecovery.heading')}
      actions={
        <>
          {!backup && (
            <Button size="s" onClick={() => openControlPage('settings', 'reset')}>
              {t('control.settingsRecovery.restore')}
            </Button>
          )}
          <Button
            kind="quiet"
            size="s"
            icon="x"
            label={t('control.settingsRecovery.dismiss')}
            onClick={() => setDismissed(true)}
          />
        </>
      }
    >
      {backup ? (
        <>
          {t('control.settingsRecovery.backup')} <code className="ui-code">{backup}</code>
        </>
      ) : (
        t('control.settingsRecovery.defaults')
      )}{' '}
      {quarantined && (
        <>
          {t('control.settingsRecovery.body')} <code className="ui-code">{quarantined}</code>
        </>
      )}
    </Banner>
  );
}
