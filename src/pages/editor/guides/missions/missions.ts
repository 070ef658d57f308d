// Small things to make, step by step. Each step is done by doing it in the studio; nobody has to press "Next".
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { isUntitled } from '../../doc/designNames.ts';
import { walkElements } from '../../doc/walk.ts';
import type { DesignTypeId } from '../../state/designTypes.ts';
import type { MissionRun, Scene } from './missionRun.ts';

export interface MissionStep {
  readonly id: string;
  readonly instructionKey: string;
  /** Selectors of what the step points at, the narrowest first. */
  readonly anchors: readonly string[];
  readonly isDone: (now: Scene, run: MissionRun) => boolean;
  /** The whole picture has to be seen for it. */
  readonly isAboutScreen?: true;
  /** Where the studio's panels aren't there. */
  readonly classic?: Pick<MissionStep, 'instructionKey' | 'anchors'>;
}

export interface Mission {
  readonly id: string;
  readonly titleKey: string;
  readonly descKey: string;
  readonly design: DesignTypeId;
  /** Recommended first. */
  readonly startHere?: true;
  readonly steps: readonly MissionStep[];
}

const step = (
  id: string,
  anchors: readonly string[],
  isDone: MissionStep['isDone'],
  words = id,
): MissionStep => ({ id, instructionKey: `control.builder.mission.step.${words}`, anchors, isDone });

const has = (doc: GraphicDoc, isMeant: (element: GraphicElement) => boolean) =>
  walkElements(doc).some(({ element }) => isMeant(element));

/** In the classic frame the settings stand beside the canvas. */
const inClassic = (one: MissionStep): MissionStep => ({
  ...one,
  classic: { instructionKey: `${one.instructionKey}.classic`, anchors: ['.cl-inspector'] },
});

/** Some element that was there when the step began is different now. */
const hasChanged = (
  { before }: MissionRun,
  { draft }: Scene,
  isChanged: (then: GraphicElement, now: GraphicElement) => boolean,
) => {
  const now = new Map(walkElements(draft).map(({ element }) => [element.id, element]));
  return walkElements(before.draft).some(({ element }) => {
    const same = now.get(element.id);
    return same !== undefined && isChanged(element, same);
  });
};

/** A press on something in the panel "Elements", which may have to be opened first. */
const add = (block: string, isAdded: (element: GraphicElement) => boolean) =>
  step(
    'add',
    [`[data-add="${block}"]`, '[data-panel="elements"]'],
    ({ draft }) => has(draft, isAdded),
    `add.${block}`,
  );

const style = inClassic(step('style', ['[data-panel="styles"]:not(.on)'], (_, { isRestyled }) => isRestyled));
const name = step('name', ['.studio-name'], ({ draft }) => !isUntitled(draft));
const publish = step('publish', ['[data-tour="te-golive"]'], ({ isPublished }) => isPublished);
const move: MissionStep = {
  ...step('move', ['.cv-area[aria-pressed="true"]', '.studio-canvas'], (now, run) =>
    hasChanged(run, now, ({ frame: a }, { frame: b }) => a.x !== b.x || a.y !== b.y),
  ),
  isAboutScreen: true,
};
const animate = inClassic(
  step('animate', ['[data-panel="animate"]:not(.on)'], (now, run) =>
    hasChanged(run, now, (a, b) => a.enter !== b.enter),
  ),
);
const moment = step('moment', ['[data-tool="showWhen"]', '.studio-canvas'], ({ draft }) =>
  has(draft, ({ visible }) => visible !== undefined),
);

const mission = (
  id: string,
  design: DesignTypeId,
  steps: readonly MissionStep[],
  more: Pick<Mission, 'startHere'> = {},
): Mission => {
  const key = `control.builder.mission.${id}`;
  return { id, titleKey: `${key}.title`, descKey: `${key}.desc`, design, steps, ...more };
};

const isList = ({ type }: GraphicElement) => type === 'repeater';
const isValue = ({ type }: GraphicElement) => type === 'dataText';
const isPicture = ({ type }: GraphicElement) => type === 'image';

// biome-ignore format: one mission a line
export const missions: readonly Mission[] = [
  mission('leaderboard', 'leaderboard', [add('raceOrder', isList), style, name, publish], { startHere: true }),
  mission('lowerThird', 'lowerThird', [add('positionAndName', isValue), move, animate, publish]),
  mission('popup', 'popup', [add('positionAndName', isValue), moment, name, publish]),
  mission('logo', 'sponsor', [add('leagueLogo', isPicture), move, publish]),
];

export const findMission = (id: string | undefined) => missions.find((one) => one.id === id);
