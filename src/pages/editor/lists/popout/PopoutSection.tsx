/*
 * Shows the pop-out settings of the selected list: the column of figures, the card beside a row,
 * and what the list follows from the tower. Column and card share one stored pop-out, so the
 * section first works out whether that pop-out is there for its card alone and, if so, treats the
 * column as absent. Edits to both go through one `set` into the builder. What the canvas previews
 * is kept apart from the document, in the shared `canvasShows` store, which `ShowKey` switches and
 * empties again.
 */
import { useEffect } from 'react';
import { popoutDefaults } from '#common/document/format/defaults.ts';
import { popoutStyles, type RepeaterPopout } from '#common/document/format/elements.ts';
import { popoutLimits } from '#common/document/format/limits.ts';
import { repeaterPopoutKeys } from '#common/domain/columns/surfaces.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { useBuilder } from '../../graphic/builder.ts';
import { canvasShows, showOnCanvas } from '../../graphic/canvasShows.ts';
import { useSelectedElement } from '../../graphic/useSelected.ts';
import { useStore } from '../../state/store.ts';
import { patchList } from '../listEdits.ts';
import { CardSection } from './CardSection.tsx';
import { newPopout, withStat, withStyle, withWidth } from './card.ts';
import { isCardAlone } from './cardEvents.ts';
import '../listTexts.ts';

/**
 * The seconds a hold of its own starts with when the box is ticked. Unticking stores undefined,
 * which also hides the field.
 */
const OWN_HOLD_SEC = 6;

/** A figure that shows beside the rows of the selected list for a while, and what the list takes over from the tower. */
export function PopoutSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const element = useSelectedElement('repeater');
  // Stays below the hooks, which React needs called in the same order on every render, whether or
  // not a list is selected.
  if (!element) return null;
  const { popout, followLeaderboardRows, followLeaderboardClassView } = element;
  // Undefined clears the list's pop-out together with the card in it.
  const set = (next: RepeaterPopout | undefined) => builder.change(patchList({ popout: next }), 'popout');
  const column = isCardAlone(element) ? undefined : popout;
  // A pop-out that exists without a column holds a card, so it is kept and only the `false` that
  // `removeColumn` left is cleared. `newPopout` is for a list that has none.
  const addColumn = () => set(popout ? patched(popout, { followLeaderboard: undefined }) : newPopout);
  // A card that a trigger brings can do without the column, so the pop-out stays and just stops
  // following the tower. A card that comes with the pop-out has nothing left to come with and goes
  // along with it.
  const removeColumn = () =>
    set(popout?.card?.show === 'trigger' ? patched(popout, { followLeaderboard: false }) : undefined);
  // The two follow boxes store true or undefined, never false, and count as ticked only when the
  // value is exactly true.
  return (
    <>
      <PanelSection
        className="li-section"
        title={t('control.builder.popout.head')}
        hint={t('control.builder.popout.note')}
      >
        {column ? (
          <PopoutFields popout={column} set={set} onRemove={removeColumn} />
        ) : (
          <Button size="s" onClick={addColumn}>
            {t('control.builder.popout.add')}
          </Button>
        )}
      </PanelSection>
      <CardSection element={element} hasColumn={column !== undefined} set={set} />
      <PanelSection className="li-section" title={t('control.builder.popout.follows')}>
        <Check
          checked={followLeaderboardRows === true}
          onChange={(isOn) => builder.change(patchList({ followLeaderboardRows: isOn || undefined }))}
        >
          {t('control.builder.popout.followRows')}
        </Check>
        <Check
          checked={followLeaderboardClassView === true}
          onChange={(isOn) => builder.change(patchList({ followLeaderboardClassView: isOn || undefined }))}
        >
          {t('control.builder.popout.followClassView')}
        </Check>
      </PanelSection>
    </>
  );
}

interface Props {
  popout: RepeaterPopout;
  /**
   * Takes no undefined: removal has its own callback, because a card may have to outlive the
   * column.
   */
  set: (popout: RepeaterPopout) => void;
  onRemove: () => void;
}

function PopoutFields({ popout, set, onRemove }: Props) {
  const t = useTranslate();
  // `holdSec` gets no default, unlike side and width, since its absence is what leaves the box for
  // an own hold unticked.
  const { style, stats, side = popoutDefaults.side, width = popoutDefaults.width, holdSec } = popout;
  // Absent means following; only an explicit false turns it off.
  const follows = popout.followLeaderboard !== false;
  // The last ticked figure is disabled, so `stats` can't be emptied here. With `stats` holding one
  // key, that box is locked until a second one is ticked. Side and width are hidden for the `swap`
  // style, but their stored values aren't cleared by that here.
  return (
    <>
      <ShowKey stat={stats[0]} />
      <Line label={t('control.builder.popout.style')} size="s">
        <Select
          value={style}
          options={popoutStyles.map((value) => ({
            value,
            label: t(`control.builder.popout.style.${value}`),
          }))}
          onChange={(next) => set(withStyle(popout, next))}
        />
      </Line>
      {style === 'swap' && <p className="ui-section-hint">{t('control.builder.popout.swapNote')}</p>}
      <fieldset aria-label={t('control.builder.popout.stats')} className="li-stats">
        {repeaterPopoutKeys.map((stat) => (
          <Check
            key={stat}
            checked={stats.includes(stat)}
            disabled={stats.length === 1 && stats.includes(stat)}
            onChange={() => set(withStat(popout, stat, repeaterPopoutKeys))}
          >
            {t(`control.builder.popout.stat.${stat}`)}
          </Check>
        ))}
      </fieldset>
      {style !== 'swap' && (
        <>
          <Line label={t('control.builder.popout.side')} size="s">
            <Select
              value={side}
              options={(['right', 'left'] as const).map((value) => ({
                value,
                label: t(`control.builder.popout.side.${value}`),
              }))}
              onChange={(next) => set(patched(popout, { side: next === 'left' ? next : undefined }))}
            />
          </Line>
          <Line label={t('control.builder.popout.width')} size="s">
            <NumberField
              unit="px"
              value={width}
              min={popoutLimits.width[0]}
              max={popoutLimits.width[1]}
              onCommit={(px) => set(withWidth(popout, px))}
            />
          </Line>
        </>
      )}
      <Check
        checked={holdSec !== undefined}
        onChange={(isOn) => set(patched(popout, { holdSec: isOn ? OWN_HOLD_SEC : undefined }))}
      >
        {t('control.builder.popout.ownHold')}
      </Check>
      {holdSec !== undefined && (
        <Line label={t('control.builder.popout.hold')} size="s">
          <NumberField
            unit="s"
            value={holdSec}
            min={popoutLimits.holdSec[0]}
            max={popoutLimits.holdSec[1]}
            onCommit={(sec) => set(patched(popout, { holdSec: sec }))}
          />
        </Line>
      )}
      <Check
        checked={follows}
        onChange={(isOn) => set(patched(popout, { followLeaderboard: isOn ? undefined : false }))}
      >
        {t('control.builder.popout.follow')}
      </Check>
      {!follows && <p className="ui-section-hint">{t('control.builder.popout.followNote')}</p>}
      <Button size="s" kind="quiet" icon="trash" onClick={onRemove}>
        {t('control.builder.popout.remove')}
      </Button>
    </>
  );
}

/** Nobody can design what shows for six seconds a lap. */
function ShowKey({ stat }: { stat: RepeaterPopout['stats'][number] | undefined }) {
  const t = useTranslate();
  // Read from the store rather than kept locally, so the button also goes off when something else
  // ends the preview.
  const isShown = useStore(canvasShows, ({ popout }) => popout !== null);
  // The empty dependency list makes this cleanup run only when the button goes, for instance when
  // the column is removed. Without it the canvas would go on showing the figure.
  useEffect(() => () => showOnCanvas({ popout: null }), []);
  // While the preview is on, it moves to the new first figure when that changes. The store is read
  // directly, so switching the preview on or off doesn't run this effect; only a change of `stat`
  // does.
  useEffect(() => {
    if (canvasShows.get().popout) showOnCanvas({ popout: stat ?? null });
  }, [stat]);
  // Without a figure there is nothing to show, and a click leaves the preview at null.
  return (
    <Button
      size="s"
      icon="eye"
      on={isShown}
      onClick={() => showOnCanvas({ popout: isShown ? null : (stat ?? null) })}
    >
      {t('control.builder.popout.show')}
    </Button>
  );
}
