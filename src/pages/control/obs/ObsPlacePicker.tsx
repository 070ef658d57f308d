import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Segments } from '../../core/ui/Segments.tsx';
import type { ObsAddresses } from './useObsAddresses.ts';
import './obsTexts.ts';

/** Whether OBS runs on this machine or on another one, which needs other addresses. */
export function ObsPlacePicker({ place }: Pick<ObsAddresses, 'place'>) {
  const t = useTranslate();
  if (!place) return null;
  return (
    <Segments
      size="s"
      label={t('control.obs.place')}
      value={place.isElsewhere ? 'there' : 'here'}
      choices={[
        { value: 'here', label: t('control.obs.place.here') },
        { value: 'there', label: t('control.obs.place.there') },
      ]}
      onChange={(value) => place.set(value === 'there')}
    />
  );
}
