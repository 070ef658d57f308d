/*
 * Edits the corners of the session's track: rows rename, move or delete them, and keys below add
 * one or go back to the defaults. The list isn't kept here; each action builds a new array for
 * `change`, and the rows are drawn from the `corners` handed in. `change(null)` gives up the
 * custom list.
 */
import equal from 'fast-deep-equal';
import type { TrackCorner } from '#common/domain/tracks.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { pluralText } from '../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { inLapOrder, withNewCorner } from './corners.ts';
import { MapLook } from './MapLook.tsx';
import { TrackCornerRow } from './TrackCornerRow.tsx';
import type { TrackCorners } from './useTrackCorners.ts';

interface Props {
  corners: TrackCorners;
  onDone: () => void;
}

/** Names and places of the track's corners, and how this map is drawn. */
export function TrackCornerEditor({ corners: { corners, isCustom, change }, onDone }: Props) {
  const t = useTranslate();
  const language = useLanguage();
  // The selector builds a new object at each run, so it is compared by content; otherwise equal
  // ids and names would look like a change.
  const track = useTopic('session', ({ trackId, trackName }) => ({ trackId, trackName }), equal);
  // Holds before a session is known and for one without a track. The hooks stand above it, as
  // their order must not depend on this return.
  if (!track?.trackId) {
    return (
      <section className="tmc">
        <h3>{t('control.tmc.head')}</h3>
        <p className="ui-soft">{t('control.tmc.noSession')}</p>
      </section>
    );
  }
  // Sorted after each patch, since a new place can change the order: of corners at 0.1, 0.3 and
  // 0.6, the first moved to 0.4 becomes the second. Rows go by index, so an index is good only for
  // the list it was drawn from.
  const edit = (index: number, patch: Partial<TrackCorner>) =>
    change(inLapOrder(corners.map((corner, at) => (at === index ? { ...corner, ...patch } : corner))));
  return (
    <section className="tmc" aria-label={t('control.tmc.head')}>
      <h3>{t('control.tmc.head')}</h3>
      <p className="ui-soft">
        {pluralText(
          language,
          corners.length,
          { one: 'control.tmc.summaryOne', other: 'control.tmc.summaryOther' },
          { track: track.trackName },
        )}
        {isCustom && ` ${t('control.tmc.customSuffix')}`}
      </p>
      <ol>
        {corners.map((corner, index) => (
          <TrackCornerRow
            key={index}
            corner={corner}
            index={index}
            onChange={edit}
            onDelete={(gone) => change(corners.filter((_, at) => at !== gone))}
          />
        ))}
      </ol>
      <div className="tmc-keys">
        <Button icon="plus" onClick={() => change(withNewCorner(corners, t('control.tmc.newCorner')))}>
          {t('control.tmc.addCorner')}
        </Button>
        {isCustom && (
          <ConfirmButton kind="quiet" words={t('control.tmc.resetDefaults')} onConfirm={() => change(null)} />
        )}
      </div>
      <MapLook />
      <div className="tmc-keys">
        <Button onClick={onDone}>{t('control.tmc.done')}</Button>
      </div>
    </section>
  );
}
