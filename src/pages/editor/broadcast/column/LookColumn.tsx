/*
 * Lays out the column for the open look: its name, the set-up, tabs with tools, and warnings. The
 * tools table drives both the tabs and the panel below them, and the chosen key is the only state
 * kept here. The panels take no props and get what they need by themselves, while name, drops and
 * warnings are read from the look editor with useLook.
 */
import '../broadcastTexts.ts';
import './column.css';
import { useId, useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import type { IconName } from '../../../core/ui/icons.ts';
import { Message } from '../../../core/ui/Message.tsx';
import { Tabs, tabPanel } from '../../../core/ui/Tabs.tsx';
import { BrandFields } from '../../brand/BrandFields.tsx';
import { ColourPresets } from '../../brand/ColourPresets.tsx';
import { FontFields } from '../../brand/FontFields.tsx';
import { LookColours } from '../../brand/LookColours.tsx';
import { TeamTableGroup } from '../../brand/teams/TeamTableGroup.tsx';
import { useLook } from '../../look/lookEditor.ts';
import { saveDropsSummary } from '../../look/saveDrops.ts';
import { validateTheme } from '../../look/validateTheme.ts';
import { LookSetup } from './LookSetup.tsx';
import { SceneList } from './SceneList.tsx';

/**
 * The order is that of the tabs, and each key also ends the key of its label, so a new tool needs
 * a text "control.te.rail." plus its key. The satisfies clause checks icons and panels but keeps
 * the literal keys, from which Tool is made. StylePanel can stand here before its code because
 * function declarations are hoisted.
 */
const tools = {
  style: { icon: 'palette', Panel: StylePanel },
  brand: { icon: 'award', Panel: BrandFields },
  teams: { icon: 'users', Panel: TeamTableGroup },
  scenes: { icon: 'stack-2', Panel: SceneList },
} as const satisfies Record<string, { icon: IconName; Panel: () => React.ReactNode }>;
type Tool = keyof typeof tools;

/** What all graphics of the look share, beside their pictures. */
export function LookColumn({ above }: { above?: React.ReactNode }) {
  const t = useTranslate();
  const id = useId();
  const [tool, setTool] = useState<Tool>('style');
  const name = useLook((look) => look.name);
  // Comes from the state around the look, the second argument, and not from the look itself.
  const drops = useLook((_, state) => state.drops);
  // The capital letter makes JSX treat it as a component. Only the chosen panel is mounted, so
  // local state of the others is gone after a change of tab.
  const { Panel } = tools[tool];
  return (
    <section className="lk-col" aria-label={t('control.te.rail.editing')} data-region data-tour="te-rail">
      {above && <div className="lk-panel lk-above">{above}</div>}
      <div className="lk-what">
        <span>{t('control.te.rail.editing')}</span>
        <b className="ui-cut">{name}</b>
        {drops && <Message>{saveDropsSummary(drops, t)}</Message>}
      </div>
      <div className="lk-scroll">
        <LookSetup />
        <Tabs
          id={id}
          className="lk-tabs"
          label={t('control.te.rail.tools')}
          value={tool}
          tabs={(Object.keys(tools) as Tool[]).map((value) => ({
            value,
            label: t(`control.te.rail.${value}`),
            icon: tools[value].icon,
          }))}
          onChange={setTool}
        />
        <div className="lk-panel" {...tabPanel(id)}>
          <Panel />
        </div>
        <Warnings />
      </div>
    </section>
  );
}

/** What viewers could hardly read. */
function Warnings() {
  const t = useTranslate();
  const { warnings } = useLook((look) => validateTheme(look, []));
  return warnings.map(({ key, vars }) => (
    <p key={key} className="lk-warning">
      <Icon name="alert-triangle" size={14} />
      {t(key, vars)}
    </p>
  ));
}

/**
 * Puts three groups under one tab, as a tool has exactly one panel.
 */
function StylePanel() {
  return (
    <>
      <ColourPresets />
      <LookColours />
      <FontFields />
    </>
  );
}
