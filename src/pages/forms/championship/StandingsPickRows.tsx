// What is picked from the standings that are on air: a class, a driver.
import equal from 'fast-deep-equal';
import type { ChampionshipPayload } from '#common/domain/live/payloads.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import './championshipFormTexts.ts';

/**
 * Without a title fight section in the config the filter reads as "", which means all classes.
 */
export function TitleFightClassRow() {
  const value = useSceneValue((config) => config.yazrekTitleFight?.classFilter ?? '');
  const { setters } = useSceneControls();
  return (
    <ClassRow
      labelKey="control.ovf.yazrek.tf.class"
      value={value}
      onChange={(classFilter) => setters.setYazrekTitleFight({ classFilter })}
    />
  );
}

/**
 * The same class picker as for the title fight, but stored in the season card, so the two graphics
 * can follow different classes.
 */
export function SeasonClassRow() {
  const value = useSceneValue((config) => config.yazrekSeasonCard?.classFilter ?? '');
  const { setters } = useSceneControls();
  return (
    <ClassRow
      labelKey="control.ovf.yazrek.season.championship"
      value={value}
      onChange={(classFilter) => setters.setYazrekSeasonCard({ classFilter })}
    />
  );
}

interface ClassProps {
  labelKey: string;
  /** "" = all classes together. */
  value: string;
  onChange: (name: string) => void;
}

/** Nothing to choose in a championship of one class. */
function ClassRow({ labelKey, value, onChange }: ClassProps) {
  const t = useTranslate();
  // `classesOf` makes a new array on each call, so lists are compared by content to tell whether
  // the classes really changed. Before any standings arrive the list is empty, and the row stays
  // hidden.
  const classes = useTopic('championship', classesOf, equal) ?? [];
  if (classes.length < 2) return null;
  // A stored class that has left the standings is added at the end of the options, so the select
  // can still show it.
  const isGone = value !== '' && !classes.includes(value);
  return (
    <Line label={t(labelKey)} tip={t('control.ovf.yazrek.classNote', { n: classes.length })}>
      <Select
        value={value}
        options={[
          { value: '', label: t('control.ovf.yazrek.overall') },
          ...[...classes, ...(isGone ? [value] : [])].map((name) => ({ value: name, label: name })),
        ]}
        onChange={onChange}
      />
    </Line>
  );
}

/**
 * Drivers without a class yield an empty array, which `flatMap` drops. The set keeps each class
 * once, in the order of its first driver: GT3, GTP, GT3 gives GT3, GTP. Missing standings make an
 * empty list.
 */
function classesOf({ standings }: ChampionshipPayload): readonly string[] {
  return [...new Set(standings?.drivers.flatMap(({ carClass }) => carClass || []))];
}

export function LeftPinRow() {
  return (
    <PinRow side="pinA" labelKey="control.ovf.yazrek.tf.left" autoKey="control.ovf.yazrek.tf.autoLeader" />
  );
}

export function RightPinRow() {
  return (
    <PinRow side="pinB" labelKey="control.ovf.yazrek.tf.right" autoKey="control.ovf.yazrek.tf.autoSecond" />
  );
}

/**
 * `side` is also the name of the config field that the pin is stored in.
 */
interface PinProps {
  side: 'pinA' | 'pinB';
  labelKey: string;
  autoKey: string;
}

/** Who stands on that side. One who has left the standings stays chosen, by his number alone. */
function PinRow({ side, labelKey, autoKey }: PinProps) {
  const t = useTranslate();
  const pin = useSceneValue((config) => config.yazrekTitleFight?.[side] ?? null);
  const { setters } = useSceneControls();
  const drivers = useTopic('championship', driversOf, equal) ?? [];
  // The select works with strings, the config with a number or null. An empty string stands for
  // null, the automatic choice, and a picked id is turned back into a number when it is stored.
  const value = pin === null ? '' : String(pin);
  // The automatic choice is not counted as gone. A pinned driver who is missing also reads as gone
  // until the first standings arrive.
  const isGone = pin !== null && !drivers.some((driver) => driver.value === value);
  return (
    <Line label={t(labelKey)}>
      <Select
        value={value}
        options={[{ value: '', label: t(autoKey) }, ...(isGone ? [{ value, label: value }] : []), ...drivers]}
        onChange={(custId) => setters.setYazrekTitleFight({ [side]: custId === '' ? null : Number(custId) })}
      />
    </Line>
  );
}

/**
 * Entries without a positive id are left out, since a pin is stored by that id. A driver ranked
 * third is labelled `P3` and his name.
 */
function driversOf({ standings }: ChampionshipPayload) {
  return (standings?.drivers ?? [])
    .filter(({ custId }) => custId > 0)
    .map(({ custId, rank, displayName }) => ({ value: String(custId), label: `P${rank} ${displayName}` }));
}
