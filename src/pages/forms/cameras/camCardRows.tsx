/*
 * Builds the settings rows of the two driver camera cards, with the slot number deciding which
 * card a row reads and writes. A row takes its value from the scene config through
 * `driverCamCardConfig` and hands a change to the setter of the same slot. The rows about whose
 * camera is shown come first, then a note on the cameras, then the rows about the look. The driver
 * picker is a component of its own, since it reads the config and translations through hooks.
 */
import {
  camCardKeys,
  driverCamCard,
  driverCamCard2,
  driverCamCardConfig,
} from '#common/domain/scene/cameras/camCard.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isCamUsable } from '../../core/cameras/crewCams.ts';
import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { DriverSelect } from '../kit/DriverSelect.tsx';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { showWhen } from '../kit/showWhen.ts';
import { onboardOnlyRows } from './onboardOnlyRows.ts';
import './cameraFormTexts.ts';

type Slot = 1 | 2;

/**
 * The name for slot 1 carries no number, so it can't be put together from the slot. `as const`
 * keeps the literal names, which lets the lookup in `setters` be type-checked.
 */
const setterNames = { 1: 'setDriverCamCard', 2: 'setDriverCamCard2' } as const;

function cardOf(slot: Slot) {
  return sectionRows(
    (slot === 1 ? driverCamCard : driverCamCard2).of,
    (config) => driverCamCardConfig(config, slot),
    (part, setters) => setters[setterNames[slot]](part),
  );
}

/** The text that says whose camera the card shows. */
export const camSourceKey = (config: SceneConfig, slot: Slot): string =>
  `control.ovf.dcc.source.${driverCamCardConfig(config, slot).source}`;

/** Whose camera the card shows. */
export function camCardWhoRows(slot: Slot): readonly FormRow[] {
  const card = cardOf(slot);
  // The config is read again on each call, so a note appears or goes as soon as another source is
  // chosen.
  const hasSource = (config: SceneConfig, ...sources: readonly string[]) =>
    sources.includes(driverCamCardConfig(config, slot).source);
  return [
    card.select('source', 'control.ovf.dcc.source', 'control.ovf.dcc.source.'),
    {
      kind: 'note',
      textKey: 'control.ovf.dcc.source.focusNote',
      show: (config) => hasSource(config, 'focus'),
    },
    {
      kind: 'note',
      textKey: 'control.ovf.dcc.source.relativeNote',
      show: (config) => hasSource(config, 'classLeader', 'ahead', 'behind'),
    },
    {
      kind: 'own',
      // `slot` is bound here because the row passes on a component, not an element with props.
      Content: () => <DriverRow slot={slot} />,
      show: (config) => hasSource(config, 'custId'),
    },
  ];
}

/**
 * The aspect words serve as their own labels, so they need no translated texts. Position, number
 * and team depend on the strap and are offered only while it is on.
 */
export function camCardLookRows(slot: Slot): readonly FormRow[] {
  const card = cardOf(slot);
  return [
    card.select('offline', 'control.ovf.dcc.offline', 'control.ovf.dcc.offline.', {
      tipKey: 'control.ovf.dcc.offline.note',
    }),
    ...onboardOnlyRows(camCardKeys[slot]),
    {
      ...card.select('aspect', 'control.ovf.dcc.aspect', ''),
      options: driverCamCard.of.fields.aspect.words.map((value) => ({ value, label: value })),
    },
    card.check('showLiveTag', 'control.ovf.dcc.liveTag'),
    card.check('showStrap', 'control.ovf.dcc.strap'),
    ...showWhen(
      (config) => driverCamCardConfig(config, slot).showStrap,
      [
        card.check('showPosition', 'control.ovf.dcc.position'),
        card.check('showNumber', 'control.ovf.dcc.number'),
        card.check('showTeam', 'control.ovf.dcc.team'),
      ],
    ),
  ];
}

export const camCardRows = (slot: Slot): readonly FormRow[] => [
  ...camCardWhoRows(slot),
  { kind: 'note', textKey: 'control.ovf.dcc.camsWhere' },
  ...camCardLookRows(slot),
];

function DriverRow({ slot }: { slot: Slot }) {
  const t = useTranslate();
  const { config, setters } = useSceneConfig();
  // `custId` is null while no driver is picked. The warning below needs a picked driver without a
  // usable camera, so an empty choice stays quiet.
  const { custId } = driverCamCardConfig(config, slot);
  return (
    <>
      <Line label={t('control.ovf.dcc.driver')}>
        <DriverSelect
          value={custId}
          noneLabel={t('control.ovf.dcc.driverNone')}
          onChange={(next) => setters[setterNames[slot]]({ custId: next })}
        />
      </Line>
      {custId !== null && !isCamUsable(config.driverCams?.[custId]) && (
        <p className="form-note warn">{t('control.ovf.dcc.noCam')}</p>
      )}
    </>
  );
}
