/*
 * Lists the groups of cars that fight each other, each as a block with one row per car. The panel
 * gathers standings, session, flag and the closeness setting, has the groups found while fighting
 * is allowed, and hands each group on with the full list of cars. `Battle` then works out how
 * strongly the block is coloured and how each gap is marked. The rows send camera commands
 * themselves; nothing is reported back to the panel.
 */
import { type CSSProperties, useMemo } from 'react';
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { clamp } from '#common/lib/clamp.ts';
import { type BattleGroup, findBattleGroups, mayFight } from '#common/race/battles.ts';
import { classOrders } from '#common/race/carTables.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Empty } from '../../core/ui/Empty.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { PersonName } from '../../core/ui/PersonName.tsx';
import { CameraKeys } from '../relative/CameraKeys.tsx';
import { useRecentIncidents } from '../standings/useRecentIncidents.ts';
import './eventTexts.ts';
import './events.css';

/**
 * A constant, so that the memo below isn't run again at each render while there are no standings.
 */
const noCars: readonly never[] = [];

/** Who fights whom, the fight furthest ahead first; each car is a press away from the picture. */
export function BattlesPanel() {
  const t = useTranslate();
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  const kind = useTopic('session', ({ sessionKind }) => sessionKind) ?? 'unknown';
  const flag = useTopic('liveData', (live) => live.flag) ?? 'none';
  // False until the session is known. It depends on the flag too, so the list can empty in the
  // middle of a race.
  const isRacing = useTopic('session', (session) => mayFight(session, flag)) ?? false;
  const closenessSec = useSceneValue((config) => config.battles.closenessSec);
  // When no one may fight the search is skipped, and the panel shows the same empty state as for a
  // field that is spread out.
  const battles = useMemo(
    () => (isRacing ? findBattleGroups(cars, closenessSec, kind) : []),
    [cars, closenessSec, kind, isRacing],
  );
  const incidents = useRecentIncidents(cars);
  return (
    <Panel id="battles">
      {battles.length === 0 ? (
        <Empty icon="swords" fact={t('control.battles.empty.title')}>
          {t('control.battles.empty.sub', { gap: closenessSec })}
        </Empty>
      ) : (
        battles.map((battle) => (
          <Battle
            key={battle.cars[0]?.car.carIdx}
            battle={battle}
            cars={cars}
            closenessSec={closenessSec}
            incidents={incidents}
          />
        ))
      )}
    </Panel>
  );
}

interface BattleProps {
  battle: BattleGroup;
  /**
   * The whole field, not just the cars of this fight: the size of the class is read from it.
   */
  cars: readonly StandingsCar[];
  /**
   * The longest gap in seconds that counts as a fight; the rows grade their own gaps by thirds of
   * it.
   */
  closenessSec: number;
  /** Cars that have just had one. */
  incidents: ReadonlySet<number>;
}

function Battle({ battle, cars, closenessSec, incidents }: BattleProps) {
  const t = useTranslate();
  // Stands above the early return, as hooks must run in the same order at each render.
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx);
  const lead = battle.cars[0]?.car;
  // A group without cars draws nothing; below this line there is a lead.
  if (!lead) return null;
  const place = placeOf(lead);
  // The class place of the last car in the class's order serves as the size of the class. Where
  // the class isn't found the lead's own place stands in, which makes it the last one unless it is
  // first.
  const size = classOrders(cars).get(lead.classId)?.at(-1)?.classPosition ?? place;
  // The share runs from 0.05 for the last of a class to 0.55 for its lead. Fifth of 21 gives an
  // emphasis of 1 - 4 / 20 = 0.8 and so 0.05 + 0.4 = 0.45. An empty class colour also falls back
  // to the default, hence `||`.
  const style = {
    '--btl-colour': battle.classColor || 'var(--ui-key)',
    '--btl-share': 0.05 + 0.5 * emphasis(place, size),
  } as CSSProperties;
  return (
    <section className="btl" style={style} aria-label={`P${place} ${battle.className}`}>
      {battle.cars.map(({ car, gapAhead }) => {
        const { carIdx, carNumber: n, driverName: driver, carFlag } = car;
        // Compared as objects: both come from the same list, so only the first row is the lead.
        const isLead = car === lead;
        // The smallest gap of the whole group, not this car's own; only the lead's title tells it.
        const gap = battle.minGap.toFixed(1);
        return (
          // biome-ignore lint/a11y/noStaticElementInteractions: its keys do the same for the keyboard.
          <div
            key={carIdx}
            className={`btl-row ${carIdx === focusedIdx ? 'air' : ''}`}
            title={
              isLead
                ? t('control.battles.row.leadTitle', { pos: place, gap, n, driver })
                : t('control.battles.row.cutTitle', { n, driver })
            }
            onDoubleClick={() => sendDirectorCommand('cam-number', { n, ci: carIdx, group: 0 })}
          >
            <span>{isLead ? `P${place}` : placeOf(car)}</span>
            <b>
              <i className="ui-hash">#</i>
              {n}
            </b>
            <span
              className={`btl-name ui-cut ${incidents.has(carIdx) || carFlag !== 'none' ? 'incident' : ''}`}
            >
              <PersonName name={driver} />
            </span>
            <CameraKeys
              carNumber={n}
              carIdx={carIdx}
              onboardLabel={t('control.battles.cam.onboard', { n })}
              tvLabel={t('control.battles.cam.tv', { n })}
            />
            {isLead ? (
              <span className="btl-class">{battle.className}</span>
            ) : (
              <span className={`btl-gap ${closeness(gapAhead, closenessSec)}`}>
                {gapAhead === null ? t('control.battles.row.lead') : `+${gapAhead.toFixed(1)}`}
              </span>
            )}
          </div>
        );
      })}
    </section>
  );
}

function placeOf({ classPosition, position }: StandingsCar): number {
  // Fights are told by the place in the class; the overall place stands in while the class has
  // none to give.
  return isPlaced(classPosition) ? classPosition : position;
}

/** 1 for the lead of the class, 0 for its last place. */
export function emphasis(place: number, classSize: number): number {
  // A class of one would divide by zero and counts as led. The clamp catches a place beyond the
  // size, possible where an overall place stands in: 12 of 10 would give about -0.22 and becomes
  // 0.
  return classSize > 1 ? clamp(1 - (place - 1) / (classSize - 1), 0, 1) : 1;
}

/**
 * With a closeness of 1.5 s, gaps up to 0.5 s are 'close', up to 1.0 s 'near', and longer ones get
 * no class.
 */
function closeness(gapSec: number | null, closenessSec: number): string {
  // No gap ahead was given, so there is nothing to grade.
  if (gapSec === null) return '';
  return gapSec <= closenessSec / 3 ? 'close' : gapSec <= (closenessSec * 2) / 3 ? 'near' : '';
}
