/*
 * Shows the settings of a list of records or of the championship, depending on the type of its
 * source. The components store nothing themselves: each edit builds a complete new source and
 * hands it to `onList`, and the new `list` comes back through the props. Settings that equal a
 * default are mostly left out of the source, so a missing field and its default mean the same
 * here. The known classes, the championship standings and the class names in them come from
 * outside the list and may be missing.
 */
import type { ChampionshipListSource, ItemListSource, ListSource } from '#common/domain/data/listSource.ts';
import { isChampionshipList, isItemList } from '#common/domain/data/lists.ts';
import type { CarSelector } from '#common/domain/data/selectors.ts';
import { patched } from '#common/lib/patched.ts';
import { championshipOrderCustIds } from '#common/race/dataPoints/championshipValues.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { CarSubjectSelect } from '../values/CarSubjectSelect.tsx';
import { ClassPicker } from '../values/ClassPicker.tsx';
import { useKnownClasses } from '../values/knownClasses.ts';
import { useLiveSnapshot } from '../values/liveSnapshot.ts';
import './listTexts.ts';

interface Props<L = ListSource> {
  list: L;
  onList: (list: ListSource) => void;
}

/** What can be said about a list of records or of the championship; nothing for others. */
export function RecordListFields({ list, onList }: Props) {
  // The championship is tested first, because it has its own fields and the cast below is meant
  // for the record lists alone.
  if (isChampionshipList(list)) return <ChampionshipFields list={list} onList={onList} />;
  return isItemList(list) ? <ItemListFields list={list as ItemListSource} onList={onList} /> : null;
}

function ItemListFields({ list, onList }: Props<ItemListSource>) {
  const t = useTranslate();
  const set = (change: object) => onList(patched(list, change));
  // An unticked box writes undefined, not false, so a flag is either true or not set. `name` is
  // both the field in the source and the end of its label key.
  const flag = (name: string, isOn: boolean | undefined) => (
    <Check checked={isOn === true} onChange={(next) => set({ [name]: next || undefined })}>
      {t(`control.builder.rowList.${name}`)}
    </Check>
  );
  // False for sources without a `car`, which React renders as nothing. A selector of type 'row' is
  // ignored, and the list then keeps the car it had.
  const whose = 'car' in list && (
    <CarSubjectSelect value={list.car} onChange={(car: CarSelector) => car.type !== 'row' && set({ car })} />
  );
  // Types without a case have nothing to set and render nothing.
  switch (list.type) {
    case 'carLaps':
      return (
        <>
          {whose}
          {flag('newestFirst', list.newestFirst)}
        </>
      );
    case 'carStints':
      return (
        <>
          {whose}
          {flag('includeCurrent', list.includeCurrent)}
        </>
      );
    case 'teamDrivers':
    case 'recentForm':
      return whose;
    case 'schedule':
      return flag('onlyUpcoming', list.onlyUpcoming);
    case 'sessionResults':
      return <SessionFields list={list} onList={onList} />;
    case 'stageResults':
      return <StageField list={list} onList={onList} />;
    default:
      return null;
  }
}

const sessions = ['previous', 'qualify', 'practice', 'race'] as const;

function SessionFields({ list, onList }: Props<Extract<ItemListSource, { type: 'sessionResults' }>>) {
  const t = useTranslate();
  const { classes } = useKnownClasses();
  // A session that isn't a string has no option of its own, so the select shows 'previous' for it;
  // the stored value stays until another is chosen. An undefined `classId` stands for no limit to
  // one class. Ticking the box takes the first known class, or 0 if none is known, and since 0
  // counts as set, the tests compare with undefined. Ids from the picker are rounded and kept from
  // going below 0: 3.6 becomes 4, and -2 becomes 0.
  const { session, classId } = list;
  return (
    <>
      <Line label={t('control.builder.rowList.session')} size="s">
        <Select
          value={typeof session === 'string' ? session : 'previous'}
          options={sessions.map((value) => ({ value, label: t(`control.builder.rowList.session.${value}`) }))}
          onChange={(next) => onList({ ...list, session: next })}
        />
      </Line>
      <Check
        checked={classId !== undefined}
        onChange={(isOn) => onList(patched(list, { classId: isOn ? (classes[0]?.classId ?? 0) : undefined }))}
      >
        {t('control.builder.rowList.oneClass')}
      </Check>
      {classId !== undefined && (
        <ClassPicker
          value={classId}
          onChange={(id) => onList({ ...list, classId: Math.max(0, Math.round(id)) })}
        />
      )}
    </>
  );
}

/** Races have up to so many stages. */
const STAGES = [1, 2, 3, 4];

function StageField({ list, onList }: Props<Extract<ItemListSource, { type: 'stageResults' }>>) {
  const t = useTranslate();
  const { stage } = list;
  // A stored stage outside the usual ones is added, so the select can still show it: stage 6 gives
  // 1, 2, 3, 4, 6, while 'latest' or 3 leaves the four as they are.
  const numbers = stage === 'latest' || STAGES.includes(stage) ? STAGES : [...STAGES, stage];
  // The select works with strings, so stages are turned into text for it and back with `Number`,
  // except 'latest', which is stored as it is.
  return (
    <Line label={t('control.builder.rowList.stage')} size="s">
      <Select
        value={String(stage)}
        options={[
          { value: 'latest', label: t('control.builder.rowList.stage.latest') },
          ...numbers.map((n) => ({ value: String(n), label: t('control.builder.rowList.stage.n', { n }) })),
        ]}
        onChange={(next) => onList({ type: 'stageResults', stage: next === 'latest' ? next : Number(next) })}
      />
    </Line>
  );
}

const orders = ['confirmed', 'projected'] as const;
const MAX_RANK = 999;

function ChampionshipFields({ list, onList }: Props<ChampionshipListSource>) {
  const t = useTranslate();
  const { championship } = useLiveSnapshot(['championship']);
  const { order = 'confirmed', carClass = '', fromRank = 1 } = list;
  // Without a championship or standings this is empty, and the class select then appears only if
  // the list already has a class stored.
  const drivers = championship?.standings?.drivers ?? [];
  // The stored class joins those of the drivers, so it stays selectable even when no driver has
  // it. With drivers in 'A', 'A' and no class, and 'B' stored, the result is 'A', 'B': the set
  // drops the repeat and the filter the empty name.
  const classes = [...new Set([...drivers.map((driver) => driver.carClass ?? ''), carClass])].filter(Boolean);
  /** What says nothing new isn't stored. */
  const set = (change: Partial<ChampionshipListSource>) => {
    // The source is built anew from the merged values, field by field. Going back to 'confirmed',
    // all classes and rank 1 leaves just the type. A new field of this source has to be added here
    // as well, or the next edit would drop it.
    const next = { ...list, ...change };
    onList({
      type: 'championshipStandings',
      ...(next.order === 'projected' && { order: next.order }),
      ...(next.carClass && { carClass: next.carClass }),
      ...((next.fromRank ?? 1) > 1 && { fromRank: next.fromRank }),
    } as ChampionshipListSource);
  };
  // The empty value stands for all classes, and `set` leaves it out of the source.
  return (
    <>
      <Line label={t('control.builder.rowList.order')} size="s">
        <Select
          value={order}
          options={orders.map((value) => ({ value, label: t(`control.builder.rowList.order.${value}`) }))}
          onChange={(next) => set({ order: next })}
        />
      </Line>
      {classes.length > 0 && (
        <Line label={t('control.builder.rowList.class')} size="s">
          <Select
            value={carClass}
            options={[
              { value: '', label: t('control.builder.rowList.allClasses') },
              ...classes.map((name) => ({ value: name, label: name })),
            ]}
            onChange={(name) => set({ carClass: name })}
          />
        </Line>
      )}
      <Line label={t('control.builder.rowList.fromRank')} size="s">
        <NumberField value={fromRank} min={1} max={MAX_RANK} onCommit={(rank) => set({ fromRank: rank })} />
      </Line>
      <UnscoredNote order={order} />
    </>
  );
}

const championshipPage = 'league-championship';

/** An empty table on the canvas has its reason elsewhere. */
function UnscoredNote({ order }: { order: (typeof orders)[number] }) {
  const t = useTranslate();
  const { championship } = useLiveSnapshot(['championship'], { isPlain: true });
  // The test is made for the chosen order, so switching between confirmed and projected can show
  // or hide the note. As soon as one driver is ranked in that order, nothing is rendered.
  if (championshipOrderCustIds(championship?.standings, { order }).length > 0) return null;
  // The button depends on the settings page being available; without it, the hint stands alone.
  return (
    <>
      <p className="ui-section-hint">{t('control.builder.rowList.champUnscored')}</p>
      {hasControlPage('settings', championshipPage) && (
        <Button size="s" onClick={() => openControlPage('settings', championshipPage)}>
          {t('control.builder.rowList.champOpen')}
        </Button>
      )}
    </>
  );
}
