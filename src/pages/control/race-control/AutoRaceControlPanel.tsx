/*
 * Builds the panel for automatic race control from the scene's settings and the live action log.
 * The bar on top arms it and sets how freely it acts, the log shows what it wants to do and has
 * done, and the blocks below edit the configuration and the operator's rules. Each part reads its
 * own slice of the scene, and the bar and the rules write back through setAutoRaceControl. The new
 * values then come down again from the scene, so the parts need no common React state.
 */
import { useState } from 'react';
import { type AutoRaceControlRule, ruleAction } from '#common/domain/scene/autoRaceControl.ts';
import { read } from '#common/domain/scene/section.ts';
import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { LogList } from '../../core/ui/LogRow.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { SceneRows } from '../../forms/kit/SceneRows.tsx';
import { useSimulatorGap } from '../director/useSimulatorGap.ts';
import { ActionRow } from './ActionRow.tsx';
import { ArmKey } from './ArmKey.tsx';
import { AutoRaceControlRuleEditor, ruleTriggerDefaults } from './AutoRaceControlRuleEditor.tsx';
import { type AutoRaceControlLogEntry, useActionLog } from './actionLog.ts';
import { type ConfigBlockDef, configBlocks } from './configRows.ts';
import { configSummary } from './configSummary.ts';
import './raceControlTexts.ts';
import './raceControl.css';

const MAX_DELAY_SEC = 120;

/** Race control that acts by itself: how far it may go, what it does, and by which rules. */
export function AutoRaceControlPanel() {
  // The last two blocks are picked by position so that the rules can stand before them. Whoever
  // reorders configBlocks or adds to its end also changes which blocks come after the rules.
  const [restart, messages] = configBlocks.slice(-2);
  const gap = useSimulatorGap('orders');
  return (
    <Panel id="auto-race-control" className="arc" head={<Bar />}>
      {gap && <Banner level="warn" fact={gap} />}
      <Log />
      {configBlocks.slice(0, -2).map((block) => (
        <ConfigBlock key={block.id} block={block} />
      ))}
      <Rules />
      {restart && <ConfigBlock block={restart} />}
      {messages && <ConfigBlock block={messages} />}
    </Panel>
  );
}

function Bar() {
  const t = useTranslate();
  const { setAutoRaceControl } = useSceneControls().setters;
  const { mode, actionDelaySec, confirmEachFire } = useSceneValue((config) => config.autoRaceControl);
  // The delay and the confirm switch matter only in auto mode, so suggest mode disables both.
  // Confirming each action disables the delay as well, since the operator then sets the moment.
  // The stored values stay and are back when the mode changes.
  const isAuto = mode === 'auto';
  return (
    <div className="ui-bar arc-bar">
      <ArmKey />
      <Segments
        size="s"
        label={t('control.arc.mode')}
        value={mode}
        choices={[
          { value: 'suggest', label: t('control.arc.mode.suggest') },
          { value: 'auto', label: t('control.arc.mode.auto') },
        ]}
        onChange={(next) => setAutoRaceControl({ mode: next })}
      />
      <span className="ui-grow" />
      <span title={t('control.arc.delay')} className="arc-delay">
        <NumberField
          plain
          size="s"
          label={t('control.arc.delay')}
          value={actionDelaySec}
          min={0}
          max={MAX_DELAY_SEC}
          unit="s"
          disabled={!isAuto || confirmEachFire}
          onCommit={(next) => setAutoRaceControl({ actionDelaySec: next })}
        />
      </span>
      <Check
        checked={confirmEachFire}
        disabled={!isAuto}
        onChange={(next) => setAutoRaceControl({ confirmEachFire: next })}
      >
        {t('control.arc.confirmEach')}
      </Check>
    </div>
  );
}

/**
 * Decides which rows go to the top of the log and are marked urgent. A suggested entry is not
 * among them and keeps its place in the lower group.
 */
const waits = ({ status }: AutoRaceControlLogEntry) => status === 'armed' || status === 'pending';

function Log() {
  const t = useTranslate();
  const log = useActionLog();
  // Without data from the desk or the session the ordinary case is assumed: this desk acts, and it
  // is a race. Otherwise the empty log would give a wrong reason while the page is still loading.
  const isRuled = useTopic('desk', ({ acts }) => acts) ?? true;
  const link = useDataLink();
  const isRace = useTopic('session', ({ sessionKind }) => sessionKind === 'race') ?? true;
  const isArmed = useSceneValue(({ autoRaceControl }) => autoRaceControl.armed && autoRaceControl.enabled);
  if (log.length === 0) {
    // The empty log tells why nothing comes, and the reasons have an order. Not being armed comes
    // first, then a desk that doesn't act, with or without a data link, and only then a session
    // that is no race.
    const elsewhere = link ? 'linked' : 'closed';
    const armed = !isRuled ? elsewhere : isRace ? 'armed' : 'noRace';
    const values = { sender: link?.senderName ?? '' };
    return <p className="arc-empty">{t(`control.arc.empty.${isArmed ? armed : 'off'}`, values)}</p>;
  }
  // What waits stands above what is over.
  const rows = [...log.filter(waits), ...log.filter((entry) => !waits(entry))];
  return (
    <div className="arc-log">
      <LogList label={t('control.arc.log')} rows={rows} keyOf={({ key }) => key} isUrgent={waits}>
        {(entry) => <ActionRow key={entry.key} entry={entry} />}
      </LogList>
    </div>
  );
}

/**
 * A group without a heading takes the block's id as its key, so a block has room for one such
 * group; a second would get the same key.
 */
function ConfigBlock({ block: { id, groups } }: { block: ConfigBlockDef }) {
  const t = useTranslate();
  const config = useSceneValue(({ autoRaceControl }) => autoRaceControl.config);
  return (
    <PanelBlock id={`arc.${id}`} title={t(`control.arc.block.${id}`)} summary={configSummary(id, config, t)}>
      {groups.map(({ headKey, rows }) => (
        <div key={headKey ?? id}>
          {headKey && <h4 className="ui-caption">{t(headKey)}</h4>}
          <SceneRows rows={rows} />
        </div>
      ))}
    </PanelBlock>
  );
}

function Rules() {
  const t = useTranslate();
  const { setAutoRaceControl } = useSceneControls().setters;
  const rules = useSceneValue(({ autoRaceControl }) => autoRaceControl.config.rules);
  const usualDelaySec = useSceneValue(({ autoRaceControl }) => autoRaceControl.actionDelaySec);
  // Each change hands over the complete list of rules, also when only one property of one rule is
  // new. The copy turns the readonly list into an array of its own.
  const set = (next: readonly AutoRaceControlRule[]) => setAutoRaceControl({ config: { rules: [...next] } });
  const count = rules.filter(({ enabled }) => enabled).length;
  // Index of the rule just made, so that its editor starts open; null when none is new.
  const [added, setAdded] = useState<number | null>(null);
  /** Rules have no names of their own: those behind a removed one must not stand open in its place. */
  const [removals, setRemovals] = useState(0);
  const add = () => {
    // Taken before the list grows: with 4 rules there, the new one gets index 4.
    setAdded(rules.length);
    // The new rule starts switched off, so it can't act while the operator is still filling it in.
    set([
      ...rules,
      {
        name: '',
        enabled: false,
        scope: {},
        guardFinalLaps: 0,
        oncePerCar: true,
        trigger: ruleTriggerDefaults('carTotalInc'),
        action: read(ruleAction, { type: 'driveThrough' }),
      },
    ]);
  };
  return (
    <PanelBlock
      id="arc.rules"
      title={t('control.arc.block.rules')}
      summary={t('control.arc.sum.rules', { n: count })}
      className="arc-rules"
    >
      <ul>
        {rules.map((rule, index) => (
          <AutoRaceControlRuleEditor
            key={`${removals} ${index}`}
            rule={rule}
            usualDelaySec={usualDelaySec}
            isNew={index === added}
            onChange={(changes) => set(rules.with(index, { ...rule, ...changes }))}
            onRemove={() => {
              // The three steps belong together. The rule goes, no index counts as new any more,
              // and the raised counter gives each remaining row another key, so all editors mount
              // afresh and closed. If the added index stayed, the rule that now has it would open
              // by itself.
              set(rules.toSpliced(index, 1));
              setAdded(null);
              setRemovals(removals + 1);
            }}
          />
        ))}
      </ul>
      <div>
        <Button size="s" icon="plus" onClick={add}>
          {t('control.arc.rules.add')}
        </Button>
      </div>
    </PanelBlock>
  );
}
