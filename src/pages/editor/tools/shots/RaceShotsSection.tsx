/*
 * Lists the captured pictures of the race and turns a chosen one into a picture of the graphic.
 * The shots and the state of grabbing come from useRaceShots; pressing add hands the data, the
 * size and a name to useAddPicture. A failure is announced as an alert and brings a button to try
 * again, while the shots already there stay listed.
 */
import { useState } from 'react';
import { formatClock } from '../../../core/texts/locale.ts';
import { formatAgo } from '../../../core/texts/units.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { useRaceShots } from '../../media/library/useRaceShots.ts';
import { useAddPicture } from '../../media/useAddPicture.ts';
import '../toolTexts.ts';
import '../tools.css';

/** Pictures of the race, to be part of a graphic. */
export function RaceShotsSection() {
  const t = useTranslate();
  const locale = useFormatLocale();
  // Read once when the section mounts, so that the ages don't shift with each render.
  const [now] = useState(Date.now);
  const addPicture = useAddPicture();
  const { shots, failed, statusKey, retry, grab } = useRaceShots();
  return (
    <PanelSection title={t('control.studio.shots.sectionTitle')} hint={t('control.studio.shots.sectionHint')}>
      <Button size="s" icon="plus" onClick={grab}>
        {t('control.studio.shots.grabNow')}
      </Button>
      {statusKey && (
        <p className="tl-text" role={failed ? 'alert' : 'status'}>
          {t(statusKey)}
        </p>
      )}
      {failed && (
        <Button size="s" onClick={retry}>
          {t('control.studio.shots.retry')}
        </Button>
      )}
      <ul className="tl-shots">
        {shots.map(({ id, dataUrl, takenAt }) => {
          // An empty age falls back to the words for "just now", so the label and the button's
          // name are never blank.
          const name = formatAgo(locale, takenAt, now) || t('control.studio.ago.justNow');
          return (
            <li key={id}>
              <img src={dataUrl} alt="" draggable={false} />
              <div>
                <span>{name}</span>
                <Button
                  kind="quiet"
                  size="s"
                  aria-label={t('control.studio.shots.addNamed', { name })}
                  onClick={({ currentTarget }) => {
                    // The size is read from the image already drawn in the same list item, which
                    // saves decoding it again. Both are 0 if there is no image or it hasn't loaded
                    // yet.
                    const { naturalWidth: width = 0, naturalHeight: height = 0 } =
                      currentTarget.closest('li')?.querySelector('img') ?? {};
                    // Its age would be wrong in a minute.
                    const time = formatClock(locale, new Date(takenAt));
                    addPicture({ dataUrl, width, height, name: t('control.studio.shots.name', { time }) });
                  }}
                >
                  {t('control.studio.shots.add')}
                </Button>
              </div>
            </li>
          );
        })}
      </ul>
      <p className="tl-text">{t('control.studio.shots.privacy')}</p>
    </PanelSection>
  );
}
