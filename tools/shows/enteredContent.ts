// What some graphics have nothing to tell without: a league's calendar, its commentators, the radio.
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { type Lot, picker } from './lot.ts';

const crew = [
  {
    role: 'Commentary',
    name: 'Katharina Hohenstein-Westermann',
    handle: 'katha_hw',
    id: 'katha',
    cam: { streamId: 'mock' },
  },
  { role: 'Expert analyst', name: 'Jo Ng', handle: '', id: 'jo', cam: { streamId: 'away' } },
  { role: '', name: 'Bartholomew Montgomery', handle: 'bm', id: 'bm', cam: { streamId: 'mock' } },
];
/**
 * Taken in turn: a season of nine rounds has the first four twice.
 */
const tracks = [
  'Spa',
  'Grand Prix of the Northern Highlands',
  'Le Mans',
  'Autodromo Internazionale Enzo e Dino Ferrari',
  '',
];
const seasons = [5, 9, 16];
const calendars = ['14 Mar', '14/03/2027', 'Sunday 14 March'];

/** On top of the settings that the show has drawn. */
export function enteredContent(settings: ScenePatch, lot: Lot): ScenePatch {
  const pick = picker(lot);
  const [count, date] = [pick(seasons), pick(calendars)];
  // The first half counts as raced, rounded up: of 5 rounds 3 are completed, of 9 five, of 16
  // eight. So the calendar has both past and coming rounds.
  const rounds = Array.from({ length: count }, (_, index) => ({
    ...{ round: index + 1, date, name: tracks[index % tracks.length] },
    completed: index < count / 2,
  }));
  // Each spread keeps what the show has drawn for that graphic and replaces only what it needs to
  // appear; the camera rules are set without regard to earlier ones. The crew has one to three
  // members, never none.
  return {
    popups: { ...settings.popups, radio: true },
    broadcastTeam: { ...settings.broadcastTeam, members: crew.slice(0, 1 + Math.floor(lot() * crew.length)) },
    leagueSchedule: { ...settings.leagueSchedule, rounds },
    draftPacks: { ...settings.draftPacks, showOnAllTracks: true },
    showcaller: { ...settings.showcaller, enabled: true },
    // Nobody cuts to another camera.
    cameraRules: { 'hot-lap-cards': { mode: 'off', match: [] } },
  };
}
