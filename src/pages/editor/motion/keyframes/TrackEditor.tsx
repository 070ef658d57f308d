/*
 * Edits one track: its loop switch, its list of keys with time, value and easing, and the buttons
 * that add and remove keys. Each handler passes the present track through a helper of `tracks.ts`
 * and hands the resulting track to `onChange`, so nothing is stored here. `canRemoveKey` and
 * `canAddKey` also decide which buttons are disabled, by the same rule the helpers apply
 * themselves.
 */
import { keyframeLimits } from '#common/document/format/limits.ts';
import type { KeyframeTrack } from '#common/document/format/motion.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { DurationField } from '../../style/motion/DurationField.tsx';
import { useSeconds } from '../../style/motion/useSeconds.ts';
import { EasingChoice } from './EasingChoice.tsx';
import { KeyValueField } from './KeyValueField.tsx';
import { addKey, canAddKey, canRemoveKey, changeKey, removeKey, setKeyTime, setLoop } from './tracks.ts';

interface Props {
  /**
   * Gets the whole track, also where a helper changed nothing and returned the one it was given.
   */
  track: KeyframeTrack;
  /** `mark`: changes of one field in a row are one step. */
  onChange: (track: KeyframeTrack, mark?: string) => void;
  onRemove: () => void;
}

/** What one property of a layer is at which time. */
export function TrackEditor({ track, onChange, onRemove }: Props) {
  const t = useTranslate();
  // Puts a key's time into the label of its remove button, which tells these buttons apart.
  const seconds = useSeconds(2);
  // Keys have no id, so their index names them, in the list and in the marks: `x 1 time` for a
  // time and `x 1` for a value keep the two fields apart. The first key gets no easing choice, as
  // an easing belongs to the way that leads up to its key. The time field allows the whole range,
  // but `setKeyTime` stops at the neighbours: between keys at 0 and 1000 ms, the middle one gets
  // to 990 at most.
  const { prop, keys, repeat } = track;
  const name = t(`control.studio.animate.kf.prop.${prop}`);
  return (
    <section className="mo-track" aria-label={name}>
      <header>
        <h4>{name}</h4>
        <Check checked={repeat === 'loop'} onChange={(isOn) => onChange(setLoop(track, isOn))}>
          {t('control.studio.animate.kf.loop')}
        </Check>
        <Button
          kind="quiet"
          size="s"
          icon="trash"
          label={t('control.studio.animate.kf.removeAria', { name })}
          onClick={onRemove}
        />
      </header>
      <ol>
        {keys.map(({ t: at, v, ease }, index) => (
          <li key={index}>
            <DurationField
              label={t('control.studio.animate.kf.time')}
              value={at}
              max={keyframeLimits.timeMs}
              onChange={(ms) => onChange(setKeyTime(track, index, ms), `${prop} ${index} time`)}
            >
              <Button
                kind="quiet"
                size="s"
                icon="trash"
                className="mo-end"
                label={t('control.studio.animate.kf.removeKey', { seconds: seconds(at) })}
                disabled={!canRemoveKey(track)}
                onClick={() => onChange(removeKey(track, index))}
              />
            </DurationField>
            <KeyValueField
              prop={prop}
              value={v}
              onChange={(next) => onChange(changeKey(track, index, { v: next }), `${prop} ${index}`)}
            />
            {index > 0 && (
              <EasingChoice
                value={ease}
                usual="linear"
                onChange={(next) => onChange(changeKey(track, index, { ease: next }))}
              />
            )}
          </li>
        ))}
      </ol>
      <Button size="s" icon="plus" disabled={!canAddKey(track)} onClick={() => onChange(addKey(track))}>
        {t('control.studio.animate.kf.addKey')}
      </Button>
      {!canAddKey(track) && (
        <p className="ui-section-hint">{t('control.studio.animate.kf.cap', { max: keyframeLimits.keys })}</p>
      )}
    </section>
  );
}
