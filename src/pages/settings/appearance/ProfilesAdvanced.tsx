/*
 * Shows one check in a block that folds open, with a message while the test mode is on. The
 * setting belongs to the parent: a click only calls `onChange`, and the check changes once the
 * parent renders with the new value.
 */
import { useState } from 'react';
import type { ProfilesSettings } from '#common/domain/settings.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { Message } from '../../core/ui/Message.tsx';
import './appearanceTexts.ts';
import './appearance.css';

interface Props {
  settings: Pick<ProfilesSettings, 'offlineTestMode'>;
  /** Whoever shows this block stores it. */
  onChange: (offlineTestMode: boolean) => void;
}

/** Lets the league take the results of a session without other people, as a test. */
export function ProfilesAdvanced({ settings, onChange }: Props) {
  const t = useTranslate();
  const { offlineTestMode } = settings;
  // Decides only how the block starts: open if the test is already on. `useState` ignores this
  // value on later renders, so switching the test does not fold the block.
  const [isOpen, setOpen] = useState(offlineTestMode);
  return (
    <Disclosure title={t('control.settings.profiles.advanced')} open={isOpen} onToggle={setOpen}>
      <Check checked={offlineTestMode} onChange={onChange}>
        {t('control.settings.profiles.offlineTest')}
      </Check>
      <p className="app-note">{t('control.settings.profiles.offlineTest.hint')}</p>
      {offlineTestMode && <Message>{t('control.settings.profiles.offlineTest.on')}</Message>}
    </Disclosure>
  );
}
