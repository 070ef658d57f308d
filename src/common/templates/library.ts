// All templates, in the order of the gallery. Only for whoever offers them, and only loaded then: it is large.
import { podiumCards } from './boards/podiumCard.ts';
import { resultsBoards } from './boards/results.ts';
import { streamCards } from './boards/streamCards.ts';
import { streamScreens } from './boards/streamScreens.ts';
import { broadcastRaceState } from './broadcast/raceState.ts';
import { broadcastSmall } from './broadcast/smallGraphics.ts';
import { broadcastTiming } from './broadcast/timingBoards.ts';
import { broadcastPopups } from './broadcast/timingPopups.ts';
import { broadcastCeremony } from './broadcastBoards/gridPodium.ts';
import { broadcastResults } from './broadcastBoards/results.ts';
import { championshipBoards } from './championship/standings.ts';
import { classicCards } from './house/classicCards.ts';
import { classicLook } from './house/classicLook.ts';
import { kelpLook } from './kelp/drivingFactors.ts';
import { template } from './kit/template.ts';
import { drovanLook } from './leagueLooks/drovan.ts';
import { plovLook } from './leagueLooks/plov.ts';
import { plovCards } from './leagueLooks/plovCards.ts';
import { rastilLook } from './leagueLooks/rastil.ts';
import { tamsarLook } from './leagueLooks/tamsar.ts';
import { tamsarBoards } from './leagueLooks/tamsarBoards.ts';
import { ceremonyMoments } from './moments/gridPodium.ts';
import { stings } from './moments/stings.ts';
import { winnerMoments } from './moments/winners.ts';
import { auroraEditorialPacks } from './packs/auroraEditorial.ts';
import { midnightPulsePacks } from './packs/midnightPulse.ts';
import { driverPopups } from './popups/driversPenalties.ts';
import { racePopups } from './popups/race.ts';
import { sessionStrips } from './popups/session.ts';
import { weatherCards } from './popups/weather.ts';
import { socialFormats } from './social/formatCards.ts';
import { socialRaceDay } from './social/raceDay.ts';
import { socialResults } from './social/resultCards.ts';
import { driverStraps } from './starter/driverStraps.ts';
import { openWheelPack } from './starter/openWheel.ts';
import { starterPopups } from './starter/popups.ts';
import { nameStraps } from './starter/straps.ts';
import { starterStrips } from './starter/strips.ts';
import { editorialTowers } from './towers/editorial.ts';
import { qualifyingTowers } from './towers/qualifying.ts';
import { runningOrderTowers } from './towers/runningOrder.ts';
import { strategyTowers } from './towers/strategy.ts';
import { styledTowers } from './towers/styled.ts';
import { tickers } from './towers/ticker.ts';
import type { LibraryTemplate } from './types.ts';

/**
 * The one template written here and not in a list of its own. It goes through the same tests as
 * the others, so a document without elements has to stay valid, and it has no controls, which
 * readers of doc.controls must allow for. Name and description stand in the order English, German,
 * Spanish, Brazilian Portuguese; swapping two of them breaks no type, it just shows the wrong
 * language. None of them may be blank, which library.test.ts checks.
 */
const blank = template('blank', {
  name: ['Blank', 'Leer', 'En blanco', 'Em branco'],
  about: [
    'Start with an empty picture',
    'Mit einem leeren Bild beginnen',
    'Empezar con una imagen vacía',
    'Começar com uma imagem vazia',
  ],
  category: 'basic',
  purpose: 'events',
  elements: [],
});

/**
 * Flat: each list is spread in place, so the gallery follows the order of these lines and, within
 * a line, the order of that list. Moving a line moves its whole group. Ids must be unique over all
 * lists together, not just within one, and library.test.ts fails on a second use. A new list needs
 * its import and a line here; the tests then cover it with no change of their own. The array is
 * new, but the templates in it are the very objects of their lists, so changing one here would
 * change it there too.
 */
export const templateRecords: readonly LibraryTemplate[] = [
  blank,
  ...classicLook,
  ...tamsarLook,
  ...plovLook,
  ...starterStrips,
  ...starterPopups,
  ...openWheelPack,
  ...nameStraps,
  ...runningOrderTowers,
  ...racePopups,
  ...weatherCards,
  ...sessionStrips,
  ...streamScreens,
  ...podiumCards,
  ...resultsBoards,
  ...driverStraps,
  ...driverPopups,
  ...editorialTowers,
  ...streamCards,
  ...winnerMoments,
  ...ceremonyMoments,
  ...styledTowers,
  ...tickers,
  ...strategyTowers,
  ...qualifyingTowers,
  ...classicCards,
  ...tamsarBoards,
  ...plovCards,
  ...rastilLook,
  ...drovanLook,
  ...broadcastTiming,
  ...broadcastPopups,
  ...broadcastSmall,
  ...broadcastRaceState,
  ...broadcastCeremony,
  ...broadcastResults,
  ...auroraEditorialPacks,
  ...midnightPulsePacks,
  ...kelpLook,
  ...championshipBoards,
  ...socialResults,
  ...socialFormats,
  ...stings,
  ...socialRaceDay,
];
