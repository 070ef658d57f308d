import { type KeyboardEvent, useState } from 'react';
import { pluralText } from '../../../core/lib/translate.ts';
import { useLanguage, useTranslate } from '../../../core/lib/useTranslate.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { CopyButton } from '../../../core/ui/CopyButton.tsx';
import { Float } from '../../../core/ui/Float.tsx';
import { ObsPlacePicker } from '../../obs/ObsPlacePicker.tsx';
import { useObsAddresses } from '../../obs/useObsAddresses.ts';
import '../shellTexts.ts';

/** Whether OBS shows the graphics, and the address that it needs for that. */
export function ObsPill() {
  const t = useTranslate();
  const language = useLanguage();
  const { addressOf, place } = useObsAddresses();
  const address = addressOf('/program');
  const sources =
    useTopic('session', ({ obsSources }) => obsSources.program + obsSources.overlays.length) ?? 0;
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const close = () => {
    setAnchor(null);
    anchor?.focus();
  };
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== 'Escape') return;
    event.stopPropagation();
    close();
  };
  const count = pluralText(language, sources, {
    one: 'control.top.source.one',
    other: 'control.top.source.other',
  });
  return (
    <>
      <button
        type="button"
        className={`cp-pill ${sources === 0 ? 'warn' : ''}`}
        aria-expanded={anchor !== null}
        title={t('control.top.obsTip')}
        onClick={({ currentTarget }) => setAnchor(anchor ? null : currentTarget)}
      >
        OBS <b>{sources === 0 ? t('control.top.noSource') : count}</b>
      </button>
      {anchor && (
        <Float
          anchor={anchor}
          placement="bottom-end"
          onClose={() => setAnchor(null)}
          className="cp-obs"
          onKeyDown={onKeyDown}
        >
          <b>{t('control.top.obsHead')}</b>
          <p>{t('control.top.obsBody')}</p>
          <ObsPlacePicker place={place} />
          <code className="ui-code">{address}</code>
          <CopyButton text={address} autoFocus />
        </Float>
      )}
    </>
  );
}
