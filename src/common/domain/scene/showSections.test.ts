/*
 * Feeds raw patches through mergeSceneConfig, starting from the default scene, and compares what
 * is stored with what each rule expects. Patches are applied from left to right, so a case with
 * several of them shows what a later patch keeps, replaces or removes. Other cases hand a merged
 * config, or plain settings, to helpers that decide which takeover can fire, how long a media
 * sequence runs, and which card parts and season stats are on. The cases build on the default
 * config and on one sample design, and pass nothing on to each other.
 */
import { describe, expect, it } from 'vitest';
import { sequenceDurationMs } from './media/duration.ts';
import { mediaItem } from './media/item.ts';
import { mergeSceneConfig } from './mergeSceneConfig.ts';
import { norvaneCardPartOn } from './norvane/cardPartOn.ts';
import { norvaneCardParts, setSceneToggles } from './norvane/cards.ts';
import {
  canFireTakeover,
  stateFollowPreset,
  takeoverFireTarget,
  takeoverRotation,
  unattendedTakeover,
} from './partners/boardTakeover.ts';
import { defaultSceneConfig } from './sceneConfig.ts';
import { read } from './section.ts';
import { yazrekStatOn } from './yazrek/seasonCard.ts';

/**
 * Each result is the base of the next patch, and without patches the default config itself comes
 * back. `reduce` also passes the index and the whole array, so a third parameter added to
 * mergeSceneConfig would receive the index here.
 */
const merged = (...patches: unknown[]) => patches.reduce(mergeSceneConfig, defaultSceneConfig);

/**
 * The cover ends at 5000 ms but the design lasts only 1000, so it is stored with an end of 1000.
 * It stays because 200 is still before 1000; the variant that starts at 1000 has no covered time
 * left and is dropped.
 */
const design = { id: 'd', durationMs: 1000, coverStartMs: 200, coverEndMs: 5000 };

describe('choices of the running show', () => {
  // Each row gives its patches in order, then a dotted path into the merged config and the value
  // expected there. Numbers out of range move to the nearest limit: an advert window with x 1900
  // and w 10 is widened to 64 and pulled back to x 1856, since 1856 + 64 = 1920. Entries that lack
  // something required are left out, while their valid neighbours stay.
  it.each([
    {
      rule: 'a camera needs a stream or a USB camera',
      patches: [
        {
          driverCams: {
            1: { streamId: 'abc' },
            2: { streamId: 'abc' },
            3: { streamId: 'a b' },
            x: { streamId: 'abc' },
          },
        },
        { driverCams: { 2: { streamId: '', source: 'local', local: { deviceId: 'usb', label: 'Cam' } } } },
        { driverCams: { 1: {} } },
      ],
      gives: [
        'driverCams',
        { 2: { streamId: '', source: 'local', local: { deviceId: 'usb', label: 'Cam' } } },
      ],
    },
    {
      rule: 'a repeated crew id is taken from the later member, who stays',
      patches: [
        {
          broadcastTeam: {
            members: [
              { id: 'a', name: 'Ann', handle: ' @@ann ' },
              { id: 'a', name: 'Ben' },
            ],
          },
        },
      ],
      gives: [
        'broadcastTeam.members',
        [
          { id: 'a', role: '', name: 'Ann', handle: 'ann' },
          { role: '', name: 'Ben' },
        ],
      ],
    },
    {
      rule: 'a driver without facts goes',
      patches: [
        {
          spotlightFields: {
            5: [
              { label: 'Home', value: ' Oslo ' },
              { label: 'Pet', value: ' ' },
            ],
            6: [{ value: '' }],
          },
        },
      ],
      gives: ['spotlightFields', { 5: [{ label: 'Home', value: 'Oslo' }] }],
    },
    {
      rule: 'an empty list of ticker columns means the usual ones',
      patches: [{ ticker: { columns: ['best'] } }, { ticker: { columns: [] } }],
      gives: ['ticker.columns', ['num', 'name', 'gap', 'last']],
    },
    {
      rule: 'the sides of a championship bubble merge',
      patches: [
        { championshipOverlay: { bubble: { groupHeaders: { in: 'IN' } } } },
        { championshipOverlay: { bubble: { groupHeaders: { out: 'OUT' } } } },
      ],
      gives: ['championshipOverlay.bubble.groupHeaders', { in: 'IN', bubble: '', out: 'OUT' }],
    },
    {
      rule: 'an optional card is filled once it is set',
      patches: [{ yazrekMovers: { rows: 9 } }],
      gives: ['yazrekMovers.rows', 5],
    },
    {
      rule: 'a partner stores only what differs from the usual',
      patches: [
        {
          partners: [
            {
              id: 'p',
              name: 'Acme',
              logo: 'data:,',
              scale: 1,
              bay: 'auto',
              colors: { text: 'red' },
              caption: ' ',
            },
            { name: 'no id' },
          ],
        },
      ],
      gives: ['partners', [{ id: 'p', name: 'Acme', logo: 'data:,', knockout: true }]],
    },
    {
      rule: 'no sponsor is not the same as no choice',
      patches: [
        {
          driverSponsors: {
            byChampionship: { c: { default: [], drivers: { 7: null, 8: ['p', 'p'] } }, ' ': {} },
            event: { sessionKey: ' ' },
          },
        },
      ],
      gives: [
        'driverSponsors',
        {
          ...defaultSceneConfig.driverSponsors,
          byChampionship: { c: { default: [], drivers: { 8: ['p'] } } },
        },
      ],
    },
    {
      rule: 'the sting band merges field by field',
      patches: [
        { stings: { band: { logo: 'qor', moments: { green: { label: 'GO', holdMs: 900 } } } } },
        { stings: { band: { moments: { green: { holdMs: 99 }, live: { color: 'red' } } } } },
      ],
      gives: ['stings.band', { logo: 'qor', moments: { green: { label: 'GO', holdMs: 800 } } }],
    },
    {
      rule: 'a sting design must cover the picture within its length',
      patches: [
        {
          stings: {
            designs: [design, design, { ...design, id: 'never', coverStartMs: 1000 }, { id: 'no times' }],
          },
        },
      ],
      gives: ['stings.designs', [{ ...design, coverEndMs: 1000 }]],
    },
    {
      rule: 'the rewind of a replay sting leaves it armed',
      patches: [{ media: { replaySting: { armed: true } } }, { media: { replaySting: { rewindSec: 99 } } }],
      gives: ['media.replaySting', { armed: true, stingId: null, rewindSec: 30, leadMs: 400 }],
    },
    {
      rule: 'the windows of an advert lie inside the picture',
      patches: [
        {
          media: {
            items: [
              { id: 'i', windows: [{ x: 1900, y: -5, w: 10, h: 5000, source: 'driverCam', crewId: 'a' }] },
            ],
          },
        },
      ],
      gives: [
        'media.items.0.windows',
        [{ x: 1856, y: 0, w: 64, h: 1080, source: 'driverCam', custId: null, crewId: 'a' }],
      ],
    },
    {
      rule: 'a camera situation is replaced alone and whole, weights one by one',
      patches: [
        {
          autoDirector: {
            cameraPrefs: { situations: { pit: { type: 'close', dwellSec: 9 } } },
            config: { weights: { pit: 3 } },
          },
        },
        {
          autoDirector: {
            cameraPrefs: { situations: { pit: { type: 'nose' } } },
            config: { weights: { battle: 2 } },
          },
        },
      ],
      gives: [
        'autoDirector',
        expect.objectContaining({
          cameraPrefs: {
            enabled: false,
            situations: {
              ...defaultSceneConfig.autoDirector.cameraPrefs.situations,
              pit: { type: 'nose', enabled: true },
            },
          },
          config: {
            ...defaultSceneConfig.autoDirector.config,
            weights: { ...defaultSceneConfig.autoDirector.config.weights, pit: 3, battle: 2 },
          },
        }),
      ],
    },
    {
      rule: 'a rule of race control needs a known trigger and action',
      patches: [
        {
          autoRaceControl: {
            config: {
              rules: [
                {
                  name: 'Clean',
                  trigger: { type: 'cleanDriving' },
                  action: { type: 'incDrop', points: 0, sec: 4 },
                  scope: { classes: [] },
                },
                { trigger: { type: 'x' }, action: { type: 'eol' } },
              ],
            },
          },
        },
      ],
      gives: [
        'autoRaceControl.config.rules',
        [
          {
            name: 'Clean',
            enabled: true,
            trigger: { type: 'cleanDriving', laps: 10 },
            action: { type: 'incDrop', points: 1 },
            scope: {},
            guardFinalLaps: 0,
            oncePerCar: false,
          },
        ],
      ],
    },
    {
      rule: 'a sequence shows or hides an overlay, not both',
      patches: [
        { sequences: [{ id: 's', shows: ['ticker'], hides: ['ticker', 'status'], moves: [{ x: 1 }] }] },
      ],
      gives: [
        'sequences',
        [{ id: 's', name: '', shows: ['ticker'], hides: ['status'], moves: [], hideOthers: false }],
      ],
    },
    {
      rule: 'only some events take a number, within their own range',
      patches: [
        {
          triggers: [
            { event: 'lapsToGo', value: 900 },
            { event: 'green', value: 3 },
            { event: 'lapsToGo', value: 0 },
            { event: 'x' },
          ],
        },
      ],
      gives: [
        'triggers',
        [{ event: 'lapsToGo', value: 200 }, { event: 'green' }, { event: 'lapsToGo' }].map((one) => ({
          ...one,
          sequenceId: '',
          enabled: true,
        })),
      ],
    },
    {
      rule: 'live fields of a graphic change one by one, and an emptied graphic goes',
      patches: [
        {
          customGraphicLive: {
            a: {
              fields: { title: 'Hi' },
              follow: { mode: 'rotation', carNumbers: ['7', '7', '8'], index: 9 },
            },
            b: { showWhen: { mode: 'always' } },
          },
        },
        { customGraphicLive: { a: { fields: {} }, b: { showWhen: null } } },
      ],
      gives: ['customGraphicLive', { a: { follow: { mode: 'rotation', carNumbers: ['7', '8'], index: 1 } } }],
    },
    {
      rule: 'a fuel sheet keeps its stops in order, one a lap, also those that do not apply now',
      patches: [
        {
          norvanePitStrategy: {
            laps: 30,
            tankL: 60.04,
            startFuelL: 99,
            burnMinL: 3,
            burnMaxL: 2.5,
            fuelSaveBurnL: 0,
            show: 4,
            strategies: [
              {
                name: 'Two stops',
                colour: 'red',
                stops: [{ lap: 40, litres: 5 }, { lap: 9, sec: 3 }, { lap: 9, sec: 8 }, { lap: 12 }],
              },
            ],
          },
        },
      ],
      gives: [
        'norvanePitStrategy',
        {
          title: '',
          laps: 30,
          tankL: 60,
          tankNote: '',
          startFuelL: 99,
          burnMinL: 3,
          burnMaxL: 2.5,
          pitDeltaMinSec: 0,
          pitDeltaMaxSec: 0,
          insight: '',
          show: 'auto',
          strategies: [
            {
              name: 'Two stops',
              colour: '#e2332f',
              stops: [
                { lap: 9, litres: 0, sec: 3 },
                { lap: 40, litres: 5, sec: 0 },
              ],
            },
          ],
        },
      ],
    },
    {
      rule: 'history cards take the nearest allowed figure, or the usual one',
      patches: [
        {
          norvaneHistory: {
            championship: { holdSec: 300, rows: 7 },
            career: { seasons: { seasonId: 's1' } },
          },
        },
      ],
      gives: [
        'norvaneHistory',
        expect.objectContaining({
          championship: { rows: 10, gapTo: 'leader', autoAtFlag: false, holdSec: 120, layout: 'standard' },
          career: expect.objectContaining({ seasons: { seasonId: 's1' }, dwellSec: 10 }),
        }),
      ],
    },
  ])('$rule', ({ patches, gives: [path, value] }) => {
    // Follows the path one key at a time; the "0" in `media.items.0.windows` works because an
    // array also takes its index as a string. A missing step halfway throws, while a missing last
    // step gives undefined and fails in the comparison.
    const actual = (path as string)
      .split('.')
      .reduce((part: unknown, key) => (part as Record<string, unknown>)[key], merged(...patches));
    // `toEqual` treats a key holding undefined like an absent one, so the second crew member,
    // whose repeated id is taken away, passes in either form. It also accepts the
    // `expect.objectContaining` values of some rows, which check just the named fields.
    expect(actual).toEqual(value);
  });

  it('removes optional choices with null', () => {
    const patch = {
      yazrekMovers: {},
      norvaneSeries: { name: 'CUP' },
      driverCamCard: {},
      stings: { band: { logo: 'none' }, designs: [design] },
    };
    // Null works at two depths: three cards go as whole top-level keys, while `band` and `designs`
    // go from within `stings`, whose other fields aren't mentioned and must survive.
    const gone = merged(patch, {
      yazrekMovers: null,
      norvaneSeries: null,
      driverCamCard: null,
      stings: { band: null, designs: null },
    });
    // Comparing with the whole default scene means that removal must leave no trace: an empty
    // `designs` list in place of an absent one would fail.
    expect(gone).toEqual(defaultSceneConfig);
  });

  it('forgets board takeovers that are gone, and still has one to fire', () => {
    // A bare preset has no sponsor, label or video. takeoverRotation still counts it; leaving out
    // presets that show nothing is the work of unattendedTakeover, tested further down.
    const preset = (id: string) => ({ id, name: id });
    const full = merged({
      boardTakeover: {
        presets: [preset('a'), preset('b')],
        rotation: ['b', 'a', 'b'],
        fireTarget: 'b',
        presetId: 'a',
        stateSponsors: { green: { on: true, presetId: 'b' }, white: { on: false, presetId: 'a' } },
        previewFire: { kind: 'preset', presetId: 'b', nonce: 1 },
      },
    }).boardTakeover;
    // The repeated "b" counts once, at its first place, and the order of the rotation wins over
    // the order of the presets.
    expect(takeoverRotation(full).map((one) => one.id)).toEqual(['b', 'a']);
    // `fireTarget` is "b" and `presetId` is "a": the explicit target goes first.
    expect(takeoverFireTarget(full)?.id).toBe('b');
    // The white flag names an existing preset but is switched off, so it gives null just as a flag
    // without a choice would.
    expect([stateFollowPreset(full, 'green'), stateFollowPreset(full, 'white')]).toEqual(['b', null]);

    // The cleaned board is merged once more, then a patch replaces the list of presets. Preset "b"
    // is gone after it, although the rotation in the same patch still names it.
    const left = merged(
      { boardTakeover: full },
      { boardTakeover: { presets: [preset('a')], rotation: ['b'] } },
    ).boardTakeover;
    // The second patch mentions neither `fireTarget` nor `previewFire`. Both are cleared because
    // they pointed to "b", so references are checked against the new presets and not just against
    // the patch.
    expect(left).toMatchObject({ rotation: [], fireTarget: null, previewFire: null });
    // An empty rotation doesn't mean that nothing rotates: the remaining preset steps in.
    expect(takeoverRotation(left).map((one) => one.id)).toEqual(['a']);
    expect(takeoverFireTarget(left)?.id).toBe('a');
    // The green flag followed "b". It falls silent and doesn't move on to "a", unlike the fire
    // target above.
    expect(stateFollowPreset(left, 'green')).toBeNull();
  });

  // Each row has a name, the fields laid over preset "a", and whether that preset can then fire.
  // In the last row the video is still there, but it counts only under the style "video".
  it.each([
    ['nobody', {}, false],
    ['a partner who is gone', { sponsors: [{ partnerId: 'gone', slot: 'plate' }] }, false],
    ['a partner by name', { sponsors: [{ partnerId: 'acme', slot: 'plate' }] }, true],
    ['words of its own', { label: 'Round 3' }, true],
    ['a video', { style: 'video', video: { url: 'https://x.test/a.webm', durationMs: 5000 } }, true],
    ['the video of its former style', { style: 'panel', video: { url: '/a.webm', durationMs: 5000 } }, false],
  ])('plays a takeover that shows something, by key, timer or moment: %s', (_, shown, can) => {
    // Preset "b" has a label of its own and can therefore be shown in each case, which proves that
    // "a" is judged by itself.
    const presets = [
      { id: 'a', name: 'a', ...shown },
      { id: 'b', name: 'b', label: 'b' },
    ];
    const partners = [{ id: 'acme', name: 'Acme' }];
    const stateSponsors = { green: { on: true, presetId: 'a' } };
    // No fire target is chosen, so "a" is up first. canFireTakeover must be false when "a" shows
    // nothing, even though "b" could be shown.
    const config = merged({ boardTakeover: { presets, rotation: ['a', 'b'], stateSponsors }, partners });
    // This takes the whole config and not just the board, because a sponsor counts only if its
    // partner exists in `partners`. The result fits the same helpers as an ordinary board.
    const alone = unattendedTakeover(config);
    expect(canFireTakeover(config)).toBe(can);
    expect(takeoverRotation(alone).map(({ id }) => id)).toEqual(can ? ['a', 'b'] : ['b']);
    // The moment keeps to its own preset: when "a" drops out, green gives null and doesn't borrow
    // "b".
    expect(stateFollowPreset(alone, 'green')).toBe(can ? 'a' : null);
  });

  it('takes only web and local addresses for a takeover video', () => {
    const urls = [
      'https://x.test/a.webm',
      '/assets/bumper/a.webm',
      'javascript:alert(1)',
      'file:///etc/passwd',
    ];
    // The ids come from the index, so the four presets stay distinct and in the order of `urls`.
    const presets = urls.map((url, index) => ({
      id: `${index}`,
      style: 'video',
      video: { url, durationMs: 9e9, holdAtMs: 9e9 },
    }));
    const videos = merged({ boardTakeover: { presets } }).boardTakeover.presets.map((preset) => preset.video);
    // A refused address is stored as an empty string and its preset stays in the list; otherwise
    // the results would no longer line up with `urls`.
    expect(videos.map((video) => video?.url)).toEqual([urls[0], urls[1], '', '']);
    // Both times were 9,000,000,000 ms and end at the limit of 30,000.
    expect(videos[0]).toMatchObject({ durationMs: 30_000, holdAtMs: 30_000 });
  });

  // Lengths add up: "held" and "video" give 3000 + 2500 = 5500. One video of unknown length makes
  // the whole sum null, while the id "gone", which matches no item, doesn't. A looping item alone
  // has no end, but beside "held" its hold counts: 3000 + 3000 = 6000.
  it.each([
    { ids: ['card'], ms: null },
    { ids: ['card', 'image', 'gone'], ms: 8000 },
    { ids: ['held', 'video'], ms: 5500 },
    { ids: ['video', 'endless'], ms: null },
    { ids: ['loop'], ms: null },
    { ids: ['loop', 'held'], ms: 6000 },
  ])('knows how long $ids run: $ms', ({ ids, ms }) => {
    // Two items name no kind and no duration, yet the picture has a length and "endless" has none,
    // so the ending of the address matters, in capitals too.
    const items = [
      { id: 'card', kind: 'card' },
      { id: 'image', mediaUrl: '/a.PNG' },
      { id: 'held', kind: 'card', holdMs: 3000 },
      { id: 'video', mediaUrl: '/a.webm', durationMs: 2500 },
      { id: 'endless', mediaUrl: '/b.webm' },
      { id: 'loop', mediaUrl: '/c.webm', holdMs: 3000, loop: true },
    ].map((item) => read(mediaItem, item));
    expect(sequenceDurationMs(ids, items)).toBe(ms);
  });

  it('switches single parts of a card', () => {
    // The list names the tower parts that are to be on. "gap" therefore leaves the off list, tower
    // parts not named join it, and the entry of the battle card is left alone.
    const cards = setSceneToggles({ off: ['battle.title', 'tower.gap'] }, 'tower', ['gap', 'lap']);
    expect([norvaneCardPartOn(cards, 'tower', 'gap'), norvaneCardPartOn(cards, 'tower', 'pit')]).toEqual([
      true,
      false,
    ]);
    expect(norvaneCardPartOn(cards, 'battle', 'title')).toBe(false);
    // Only parts that are off are stored, so switching on all tower parts leaves no tower entry
    // behind.
    expect(setSceneToggles(cards, 'tower', norvaneCardParts.tower)).toEqual({ off: ['battle.title'] });
    // The merge must accept the names that setSceneToggles writes, or a switched-off part would
    // come back on.
    expect(merged({ norvaneCards: cards }).norvaneCards).toEqual(cards);
  });

  it('asks the older switch for the average finish only', () => {
    expect(yazrekStatOn('averageFinish', { showAverageFinish: false })).toBe(false);
    // An entry in `statsShown` wins over the older switch, which decides only where there is no
    // such entry.
    expect(
      yazrekStatOn('averageFinish', { showAverageFinish: false, statsShown: { averageFinish: true } }),
    ).toBe(true);
    // Other stats ignore the older switch and are on unless told otherwise.
    expect(yazrekStatOn('wins', { showAverageFinish: false })).toBe(true);
  });
});
