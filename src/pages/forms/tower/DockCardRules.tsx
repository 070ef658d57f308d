/*
 * Shows a foldable form for each card that is both placed in the dock and drawn, with its present
 * rule summed up in the title. The rows inside work on a complete rule: the stored one is put
 * through normaliseCardAuto before it is shown or written. Writers read the store again at the
 * moment of the change, so rows that were built earlier don't bring back old values.
 */
import { useMemo, useState } from 'react';
import { type DockKind, normaliseCardAuto } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import { dock } from '#common/domain/scene/ovalPylon/dock.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSceneStore } from '../../core/scene/sceneStore.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { FormRows } from '../kit/FormRows.tsx';
import type { FormRow, OverlayFormProps } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { cardAutoRows, towerCardAutoSummary } from '../raceCards/cardAutoRows.ts';
import { dockKinds } from './dockKinds.ts';
import './towerFormTexts.ts';

/** When each card of the dock comes up by itself. */
export function DockCardRules({ overlayKey }: OverlayFormProps) {
  const items = useSceneValue((config) => config.ovalPylon.dock.items);
  // Filtering dockKinds and not items gives the cards the order of dockKinds, whatever order they
  // have in the dock.
  const shown = dockKinds.filter((kind) => items.includes(kind));
  return shown.map((kind) => <CardRule key={kind} kind={kind} overlayKey={overlayKey} />);
}

function CardRule({ kind, overlayKey }: OverlayFormProps & { kind: DockKind }) {
  const t = useTranslate();
  const [isOpen, setOpen] = useState(false);
  const store = useSceneStore();
  const stored = useSceneValue((config) => config.ovalPylon.dock.cards[kind]);
  // The rows depend on the kind alone; they get the config through store.read, so a changed
  // setting is no reason to build them again.
  const rows = useMemo(() => dockCardRows(kind, () => store.read()), [kind, store]);
  const summary = towerCardAutoSummary(t, normaliseCardAuto(kind, stored));
  return (
    <Disclosure title={`${t(`control.pylonDock.kind.${kind}`)}: ${summary}`} open={isOpen} onToggle={setOpen}>
      <FormRows overlayKey={overlayKey} rows={rows} />
    </Disclosure>
  );
}

/**
 * Belongs to the dock as a whole and not to a card's rule, so it is built once and writes to the
 * dock directly.
 */
const telemetryShape = sectionRows(
  dock,
  (config) => config.ovalPylon.dock,
  (part, { setOvalPylon }) => setOvalPylon({ dock: part }),
).select('telemetryLayout', 'control.pylonDock.telemetryLayout', 'control.pylonDock.telemetryLayout.');

/** A card that nobody has given a rule has the usual one. */
export function dockCardRows(kind: DockKind, read: () => SceneConfig): readonly FormRow[] {
  const ruleOf = (config: SceneConfig) => normaliseCardAuto(kind, config.ovalPylon.dock.cards[kind]);
  const rows = cardAutoRows(kind, {
    read,
    ruleOf,
    // Writes the whole rule with the change on top. The first change to a card without a stored
    // rule therefore also stores the usual values of its other fields.
    write: (part, { setOvalPylon }) =>
      setOvalPylon({ dock: { cards: { [kind]: { ...ruleOf(read()), ...part } } } }),
  });
  return [
    ...rows,
    {
      kind: 'stepper',
      labelKey: 'control.pylonDock.cardHold',
      // A card without a time of its own shows that of the dock. A time of 0 is one of its own and
      // stays 0.
      get: (config) => ruleOf(config).holdSec ?? config.ovalPylon.dock.holdSec,
      set: (holdSec, { setOvalPylon }) =>
        setOvalPylon({ dock: { cards: { [kind]: { ...ruleOf(read()), holdSec } } } }),
      min: 0,
      max: 120,
      unit: 's',
    },
    ...(kind === 'telemetry' ? [telemetryShape] : []),
  ];
}
