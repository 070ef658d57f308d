// Which figure of a car a text tells: by its column or label where it has one, else by where it stands.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { ShownFact } from './shownFacts.ts';

type Language = SceneConfig['language'];

export type Figure =
  | 'place'
  | 'classPlace'
  | 'shownPlace'
  /** Beside a gap in a list of all classes. */
  | 'listedPlace'
  | 'startPlace'
  | 'gained'
  | 'gap'
  | 'interval'
  /** Gap or interval. */
  | 'apart'
  | 'last'
  | 'best'
  | 'average'
  /** What a lap lacks to the best one. */
  | 'toBest'
  /** One of those three. */
  | 'lapTime'
  | 'lap'
  | 'laps'
  | 'stops'
  | 'lapsSincePit'
  | 'tyre'
  | 'incidents'
  | 'rating'
  | 'sector1'
  | 'sector2'
  | 'sector3'
  | 'name'
  | 'team'
  | 'class'
  | 'points'
  | 'rank'
  | 'toCut';

/** Words over or beside a figure, in English capitals or not. */
const labels: Readonly<Record<string, Figure | undefined>> = {
  ...{
    last: 'last',
    'last lap': 'last',
    best: 'best',
    'best lap': 'best',
    avg: 'average',
    average: 'average',
  },
  ...{ stops: 'stops', 'pit stops': 'stops', laps: 'laps', incidents: 'incidents', inc: 'incidents' },
  ...{
    overall: 'place',
    position: 'shownPlace',
    'in class': 'classPlace',
    pos: 'shownPlace',
    place: 'shownPlace',
  },
  ...{ start: 'startPlace', started: 'startPlace', grid: 'startPlace', irating: 'rating' },
  ...{ gap: 'gap', 'gap to the leader': 'gap', 'to leader': 'gap' },
  ...{ int: 'interval', interval: 'interval', 'interval in class': 'interval', ahead: 'interval' },
  ...{ '+/−': 'gained', 'cls pos': 'classPlace' },
};

/** Columns of the live timing that have another name than the figure. */
const columns: Readonly<Record<string, Figure | undefined>> = {
  ...{
    pos: 'place',
    clpos: 'classPlace',
    driver: 'name',
    laps: 'lap',
    int: 'interval',
    pit: 'stops',
    gap: 'gap',
  },
  ...{
    sincePit: 'lapsSincePit',
    inc: 'incidents',
    s1: 'sector1',
    s2: 'sector2',
    s3: 'sector3',
    ir: 'rating',
  },
  ...{ best: 'best', last: 'last', team: 'team', class: 'class', tyre: 'tyre', startPos: 'startPlace' },
  gained: 'gained',
};

const slots: Readonly<Record<string, Figure | undefined>> = {
  ...{ position: 'shownPlace', slotPosition: 'shownPlace', gap: 'gap', slotGap: 'gap', interval: 'interval' },
  ...{ driverName: 'name', slotName: 'name', teamName: 'team', slotTeam: 'team' },
  ...{ className: 'class', classChip: 'class', movement: 'gained', tyre: 'tyre' },
};

/** They show the classes together, and so count places in the whole field. */
const wholeField = /^(relative|sector-info|telemetry|corner-bug|results|commentator|spotlight)$/;
/** So do these in races; outside them each class has its pole there. */
const listsOfAll = /^(horizontal-leaderboard|ticker)$/;

function placeIn(overlay: string): Figure {
  if (listsOfAll.test(overlay)) return 'listedPlace';
  return wholeField.test(overlay) ? 'place' : 'shownPlace';
}

/** `language`: that of the labels. */
export function figureReader(language: Language): (fact: ShownFact) => Figure | undefined {
  const englishOf = labelsFrom(language);
  return ({ overlay, slot, label, text }) => {
    if (overlay === 'own graphic') return slot as Figure;
    if (overlay === 'live timing') return columns[slot];
    if (slot === 'statLabel') return undefined;
    // Its times and places are those of the stop.
    if (overlay === 'pit-popup' && slot !== 'driverName') return undefined;
    const word = (label ?? '').toLowerCase().replace(/[:·]/g, '').trim();
    const told = labels[englishOf.get(word) ?? word];
    if (/^(championship|norvane-championship|yazrek)/.test(overlay)) return championshipFigure(overlay, slot);
    if (overlay === 'grid') return slot === 'position' ? 'startPlace' : undefined;
    // Also the place in the championship.
    if (overlay === 'ones-to-watch' && told === 'shownPlace') return undefined;
    if ((told === 'last' || told === 'best' || told === 'average') && /^[+-]/.test(text)) return 'toBest';
    if (told) return told === 'shownPlace' ? placeIn(overlay) : told;
    const figure = slots[slot] ?? (/cam-pos|battle-place/.test(slot) ? 'shownPlace' : bareFigure(text));
    // Its one column tells what the operator has chosen.
    if (overlay === 'horizontal-leaderboard' && slot === 'gap')
      return text.startsWith('+') ? 'apart' : bareFigure(text);
    if (figure === 'shownPlace') {
      // The class stands beside it.
      if (overlay === 'podium' || overlay.startsWith('battle')) return 'classPlace';
      // Its own ranking.
      if (overlay === 'ones-to-watch') return undefined;
      return placeIn(overlay);
    }
    // To the followed car, and between two lap times.
    if (figure === 'gap' && /^(relative|sector-info|battle|battle-card|grid)$/.test(overlay))
      return undefined;
    // What the operator has chosen for it.
    if (overlay === 'ticker' && text.startsWith('+')) return 'apart';
    // Some towers have one column for both.
    if (figure === 'gap' && overlay === 'leaderboard' && text.startsWith('+')) return 'apart';
    // In the pits a clock runs there.
    if ((figure === 'gap' || figure === 'interval') && !text.startsWith('+')) return undefined;
    return figure;
  };
}

/** By how it is written, where no word says what it is. */
function bareFigure(text: string): Figure | undefined {
  if (/^(\d+:)?\d\d\.\d+$/.test(text)) return 'lapTime';
  if (/^[▲▼]\d+$/.test(text)) return 'gained';
  if (/^L\d+$/.test(text)) return 'lapsSincePit';
  return /^P\d+$/.test(text) ? 'shownPlace' : undefined;
}

function championshipFigure(overlay: string, slot: string): Figure | undefined {
  if (overlay.startsWith('yazrek')) return undefined;
  if (slot === 'position') return 'rank';
  if (slot === 'points') return overlay === 'championship-hero' ? undefined : 'points';
  return slot === 'toCut' ? 'toCut' : undefined;
}

/** What each label is called in English. */
function labelsFrom(language: Language): ReadonlyMap<string, string> {
  if (language === 'en') return new Map();
  const folder = join(import.meta.dirname, '..', '..', 'src', 'pages');
  const read = (file: string): Record<string, string> => JSON.parse(readFileSync(file, 'utf8'));
  return new Map(
    readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter((file) => file.endsWith('texts.en.json'))
      .flatMap((file) => {
        const path = join(folder, file);
        const own = read(path.replace('.en.json', `.${language}.json`));
        return Object.entries(read(path)).flatMap(([key, text]): [string, string][] => {
          const english = text.toLowerCase();
          return labels[english] && own[key] ? [[own[key].toLowerCase(), english]] : [];
        });
      }),
  );
}
