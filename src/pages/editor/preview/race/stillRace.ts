// The race for pictures that stand still: always the same one, in which every graphic has something to tell.
import { use, useMemo } from 'react';
import { customFieldRefs } from '#common/document/data/customFieldRefs.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { demoShowcaller, demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { sampleFill } from '../../../overlays/custom/engine/samples/sampleFill.ts';
import { useCustomData } from '../../data/customData.ts';
import type { Race } from './field.ts';
import { type GraphicPurpose, graphicPurpose, tellsStandings } from './graphicPurpose.ts';
import { useLastFinish, withFinish } from './lastFinish.ts';
import { raceForOverlay } from './overlayMoments.ts';
import { withOwnFlag } from './ownFlag.ts';
import { raceForPurpose } from './purposeRace.ts';
import { namesIn, withSampleTables } from './sampleTables.ts';

/** In the moment for which the graphic is made; `template`: the one that it comes from. */
export function useStillRace(graphic: GraphicDoc, template = graphic.id): Race {
  const finish = useLastFinish(graphic);
  const race = useInLook(
    (base) => withOwnFlag(racesOf(withFinish(base, finish))(graphicPurpose(template, graphic)), graphic),
    [graphic, template, finish],
  );
  return useOwnTables(useOwnStandings(race, graphic), graphic);
}

/** Posts tell of the league: its own championship, once that has standings. */
function useOwnStandings(race: Race, graphic: GraphicDoc): Race {
  const isWanted = use(LiveDataOverrideContext) === null && tellsStandings(graphic);
  const championship = useTopic('championship', (payload) => payload, undefined, isWanted);
  return useMemo(
    () => (isWanted && championship?.standings?.drivers.length ? { ...race, championship } : race),
    [race, isWanted, championship],
  );
}

const readsTables = oncePer((graphic: GraphicDoc) => customFieldRefs(graphic).length > 0);

/** A graphic that shows the operator's own tables has them in the invented race, too. */
function useOwnTables(race: Race, graphic: GraphicDoc): Race {
  const isWanted = use(LiveDataOverrideContext) === null && readsTables(graphic);
  const { tables, revision } = useCustomData(({ working, stored }) => ({
    tables: isWanted ? working : null,
    revision: isWanted ? (stored?.revision ?? 0) : 0,
  }));
  const championship = useTopic('championship', (payload) => payload, undefined, isWanted);
  const leagueHistory = useTopic('leagueHistory', (payload) => payload, undefined, isWanted);
  return useMemo(() => {
    if (!tables) return race;
    const names = namesIn({ ...(championship && { championship }), ...(leagueHistory && { leagueHistory }) });
    return withSampleTables(race, { tables, revision, isMadeUp: true, previewAs: null, names }).race;
  }, [race, tables, revision, championship, leagueHistory]);
}

/** In the moment for which the built-in overlay waits. */
export function useStillRaceOf(key: OverlayKey): Race {
  return useInLook((race) => raceForOverlay(race, key), [key]);
}

function useInLook(atMoment: (race: Race) => Race, of: readonly unknown[]): Race {
  const around = use(LiveDataOverrideContext);
  const look = useShownLook();
  return useMemo(() => {
    const race = atMoment(around ?? inventedRace());
    return around ? race : withLook(race, look);
  }, [around, look, ...of]);
}

type Look = Pick<SessionPayload, 'theme' | 'sceneConfig'>;

/** The operator's look and choices: overlays read them from the race that they show. */
export function useShownLook(): Look {
  const theme = useTopic('session', (session) => session.theme);
  const sceneConfig = useTopic('session', (session) => session.sceneConfig);
  return useMemo(
    () => ({ ...(theme && { theme }), ...(sceneConfig && { sceneConfig }) }),
    [theme, sceneConfig],
  );
}

/** They hold for an invented race, too. */
export const withLook = (race: Race, look: Look): Race =>
  race.session ? { ...race, session: { ...race.session, ...look } } : race;

let race: Race | undefined;

/** The same for everybody who asks. */
export function inventedRace(): Race {
  race ??= sampleFill({ ...demoTopicPayload, showcaller: demoShowcaller });
  return race;
}

/** A hundred pictures share the few races that there are. */
const racesOf = oncePer((base: Race) => {
  const known = new Map<GraphicPurpose | null, Race>();
  return (purpose: GraphicPurpose | null) => {
    const made = known.get(purpose) ?? raceForPurpose(base, purpose);
    known.set(purpose, made);
    return made;
  };
});
