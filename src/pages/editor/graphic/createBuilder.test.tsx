/*
 * Drives real builders against a service that answers only when a test says so. The stubbed fetch
 * puts its requests into `open`, and a test takes them out with `answer` or by hand, so it decides
 * what is typed before a reply arrives. Messages on a BroadcastChannel play the part of another
 * window. The lists of designs, the conflicts, localStorage and the builders that are open outlive
 * a test, which is why each test opens its graphic under an id of its own.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { RehearsalContext } from '../../core/ui/rehearsal.ts';
import { Slider } from '../../core/ui/Slider.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { noteRevision } from '../api/revisions.ts';
import { activeElement, patchElements } from '../doc/elements.ts';
import { newElement } from '../doc/newElement.ts';
import { addElements } from '../doc/place/addElements.ts';
import { notice } from '../state/notice.ts';
import { askBeforeLeaving, type LeaveWords } from '../state/openWork.ts';
import type { BuilderController } from './builder.ts';
import { bringBack, conflicts, keepMineAsCopy, leaveInTrash } from './conflicts.ts';
import { createBuilder } from './createBuilder.ts';
import {
  deleteDesign,
  designs,
  reloadDesigns,
  renameGraphic,
  restoreDeleted,
  saveDesigns,
} from './designs.ts';

interface Asked {
  readonly path: string;
  readonly words: string;
  /** The version on which it is based. */
  readonly base: string | null;
  /**
   * Resolves the promise that fetch has returned. Until somebody calls it, the code under test
   * keeps waiting.
   */
  readonly answer: (body: object) => void;
}
/** What the service was asked and hasn't answered yet. */
let open: Asked[] = [];
/**
 * Never set back between tests, so that two replies with a default stamp never carry the same one.
 */
let saved = 0;

// Requests that an earlier test has left unanswered are dropped here. Otherwise they would count
// in the next test, where `answer` expects exactly one.
beforeEach(() => {
  open = [];
  vi.stubGlobal('fetch', (address: string, { body }: RequestInit = {}) => {
    // What stands between "api/editor" and the question mark: ".../api/editor/overlay?id=a" gives
    // "/overlay".
    const [, path = ''] = /api\/editor([^?]*)/.exec(address) ?? [];
    // Only a text of letters, digits and underscores is found, so the tests compare single words
    // such as ONE. A request without a body gives an empty string.
    const words = /"text":"(\w*)"/.exec(String(body))?.[1] ?? '';
    return new Promise((resolve) => {
      const base = new URL(address, location.href).searchParams.get('base');
      open.push({ path, words, base, answer: (reply) => resolve(Response.json(reply)) });
    });
  });
});

/**
 * Waits for exactly one open request, takes it out and replies to it. Two at once make it fail,
 * which is how the tests notice saves that overlap. It returns path and words with a space between
 * them, so a request without words reads "/overlay " with the space at its end. The default reply
 * is built anew at each call and counts `saved` up.
 */
async function answer(reply: object = { ok: true, updatedAt: `2026-01-01T00:00:${++saved}` }) {
  await vi.waitFor(() => expect(open).toHaveLength(1));
  const [{ path = '', words = '', answer: give = () => {} } = {}] = open.splice(0, 1);
  give(reply);
  return `${path} ${words}`;
}

/**
 * The fixed id lets `openGraphic` select this element and `words` find it again in whichever draft
 * it is given.
 */
const text = { ...newElement('text'), id: 'words', text: 'START' } as const;
/**
 * Asked twice for the same id it hands out the same builder, as long as that one hasn't been
 * forgotten or deleted. The text is selected because `patchElements` works on the selection.
 */
function openGraphic(id: string): BuilderController {
  const doc = { id, slug: id, name: id, box: { w: 800, h: 200 }, elements: [text] } as GraphicDoc;
  const builder = createBuilder(doc);
  builder.select(['words']);
  return builder;
}
/**
 * Passes the same mark each time, as typing into one field does. What has to be a step of its own
 * must therefore be cut off by something else, such as a publish.
 */
const type = (builder: BuilderController, words: string) =>
  builder.change(patchElements({ text: words }), 'text');
/**
 * Undefined when the element is gone. Reflect reads the text without first narrowing the type of
 * the element.
 */
const words = ({ draft }: BuilderController) =>
  Reflect.get(activeElement(draft, { ids: ['words'] }) ?? {}, 'text');

// Only the timeouts are faked. After the refusal nobody calls save again, so the request that is
// open once five seconds have been wound forward comes from a timer.
test('what the disk refuses is saved by itself a little later', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const builder = openGraphic('held');
  type(builder, 'ONE');
  const done = builder.save();
  await vi.waitFor(() => expect(open).toHaveLength(1));
  open.splice(0, 1)[0]?.answer({ ok: false, error: 'write_failed' });
  await done;
  expect(builder.get().saving).toMatchObject({ kind: 'error' });
  await vi.advanceTimersByTimeAsync(5000);
  expect(open).toHaveLength(1);
  open.splice(0, 1)[0]?.answer({ ok: true, updatedAt: '2026-01-02' });
  await vi.waitFor(() => expect(builder.get().saving).toMatchObject({ kind: 'saved' }));
  vi.useRealTimers();
});

// TWO is saved while ONE is still unanswered. Since `answer` accepts only one open request, the
// second may not go out before the first has its reply. The save at the end finds nothing changed
// and sends nothing.
test('saves go one after another, and the last one has the last word', async () => {
  const builder = openGraphic('typed');
  type(builder, 'ONE');
  const done = builder.save();
  await vi.waitFor(() => expect(open).toHaveLength(1));
  type(builder, 'TWO');
  const later = builder.save();
  expect([await answer(), await answer()]).toEqual(['/overlay ONE', '/overlay TWO']);
  expect([await done, await later]).toEqual([{ ok: true }, { ok: true }]);
  expect(builder.get().saving.kind).toBe('saved');
  await builder.save();
  expect(open).toEqual([]);
});

// The states are START, AIR and DRAFT. Publishing ends the step of AIR, so the first undo leads
// from DRAFT to AIR and only the second to START. Without that end, DRAFT would share the mark of
// AIR. The save of DRAFT isn't asked for here: it follows from the change by itself.
test('viewers get what was there at the press, and no undo takes it from the draft', async () => {
  const builder = openGraphic('published');
  type(builder, 'AIR');
  const done = builder.publish();
  type(builder, 'DRAFT');
  expect(await answer()).toBe('/overlay/publish AIR');
  await done;
  expect(builder.get().saving.kind).toBe('unsaved');
  expect(await answer()).toBe('/overlay DRAFT');
  builder.undo();
  expect(words(builder)).toBe('AIR');
  builder.undo();
  expect(words(builder)).toBe('START');
  // The undone text is a change again, and its save gets its reply here.
  await answer();
});

// The reply carries an error and a stamp at once. The error reaches whoever has published, and yet
// the graphic stands in the list of what is published, with that stamp.
test('what the disk refuses is published all the same', async () => {
  const done = openGraphic('unsaved').publish();
  await answer({ ok: false, error: 'write_failed', updatedAt: '2026-01-02' });
  expect(await done).toMatchObject({ error: 'write_failed' });
  expect(designs.get().published.at(-1)).toMatchObject({ id: 'unsaved', updatedAt: '2026-01-02' });
});

// Once the service has answered with a conflict, publishing returns the same error without a
// request. The conflict stays in the store after this test, so later ones look for their own
// graphic in it instead of comparing the whole list.
test('after another window has saved, nothing is sent until somebody decides', async () => {
  const builder = openGraphic('refused');
  type(builder, 'MINE');
  const done = builder.save();
  await answer({ ok: false, error: 'revision_conflict' });
  expect(await done).toMatchObject({ error: 'revision_conflict' });
  type(builder, 'STILL MINE');
  expect(await builder.publish()).toMatchObject({ error: 'revision_conflict' });
  expect(open).toEqual([]);
  expect(conflicts.get().map(({ draft }) => draft.id)).toEqual(['refused']);
  // Words that can't be sent are kept in this browser, under a key that has the id of the graphic
  // in it.
  expect(Object.keys(localStorage).some((key) => key.includes('.refused.'))).toBe(true);
});

test('a window in which nothing was done goes on with what another one has stored', async () => {
  const builder = openGraphic('shared');
  // A channel doesn't hear its own messages, but others of the same name in the same page do. So
  // this second one can speak for another window.
  const other = new BroadcastChannel('qor.studio.saved');
  onTestFinished(() => other.close());
  // Reads the draft when it is called, so the reply differs from what is open only in the text and
  // the stamp.
  const stored = (words: string) => ({
    ok: true,
    overlay: {
      ...builder.draft,
      elements: [{ ...text, text: words }],
      updatedAt: `2027-01-01T00:00:${++saved}`,
    },
  });
  const tell = (isPublished: boolean) => other.postMessage({ id: 'shared', isPublished });
  const now = performance.now();
  // The clock stands at 0 and then at 5000 ms after the start. START becomes THEIR and then
  // THEIRS, but the second followed version takes the place of the first, so a single step is left
  // and one undo leads back to START.
  for (const [at, theirs] of ['THEIR', 'THEIRS'].entries()) {
    vi.spyOn(performance, 'now').mockReturnValue(now + 5000 * at);
    tell(false);
    expect(await answer(stored(theirs))).toBe('/overlay ');
    await vi.waitFor(() => expect(words(builder)).toBe(theirs));
  }
  vi.mocked(performance.now).mockRestore();
  expect(builder.get().saving.kind).toBe('saved');
  expect(builder.get().history.past, 'one undo leads back').toHaveLength(1);

  tell(true);
  await vi.waitFor(() => expect(open).toHaveLength(2));
  const { overlay } = stored('ON AIR');
  // Drafts and published graphics are asked for together, and both get the same list.
  for (const { answer: give } of open.splice(0)) give({ ok: true, overlays: [overlay] });
  await vi.waitFor(() => expect(words(builder)).toBe('ON AIR'));
  expect(designs.get().published, 'nothing is left to be published').toEqual([overlay]);

  tell(false);
  // The request for the other version must be on its way before MINE is typed. Its reply, LATER,
  // then comes too late and is dropped, and the next request is the save of MINE.
  await vi.waitFor(() => expect(open).toHaveLength(1));
  type(builder, 'MINE');
  await answer(stored('LATER'));
  expect(await answer()).toBe('/overlay MINE');
  expect(words(builder)).toBe('MINE');
});

test('a graphic that another window has moved to the trash sends nothing until it is back, with all that was done', async () => {
  const builder = openGraphic('binned');
  const other = new BroadcastChannel('qor.studio.saved');
  onTestFinished(() => other.close());
  // Empty lists, as the service would give them once the graphic is in the trash.
  const answerLists = async () => {
    await vi.waitFor(() => expect(open).toHaveLength(2));
    for (const { answer: give } of open.splice(0)) give({ ok: true, overlays: [] });
  };
  other.postMessage({ id: 'binned', isPublished: false, isTrashed: true });
  await answerLists();
  const graphic = conflicts.get().find(({ draft }) => draft.id === 'binned');
  expect(graphic?.isTrashed()).toBe(true);
  // Nothing was changed, so there is nothing to lose and saving succeeds without a request. After
  // MINE is typed the same call fails with in_trash, still without one.
  expect(await builder.save(), 'who has changed nothing may leave').toEqual({ ok: true });
  askBeforeLeaving({} as LeaveWords);
  dispatchEvent(new Event('pagehide'));
  expect(Object.keys(localStorage).join(), 'nothing to recover').not.toContain('.binned.');
  type(builder, 'MINE');
  expect(await builder.save()).toEqual({ ok: false, error: 'in_trash' });
  expect(open).toEqual([]);

  // Not awaited yet, because it can't end before its requests are answered. They come in this
  // order: the restore, the two lists, and then the save with which `resume` sends MINE.
  const back = graphic && bringBack(graphic);
  expect(await answer()).toBe('/trash/restore ');
  await answerLists();
  expect(await answer()).toBe('/overlay MINE');
  expect(await back).toEqual({ ok: true });
  expect(conflicts.get()).not.toContain(graphic);
});

/** Both lists are asked for at once. */
async function answerLists(overlays: readonly GraphicDoc[]) {
  // Waiting for both keeps a reply from going to the first while the second is still to come.
  await vi.waitFor(() => expect(open).toHaveLength(2));
  for (const { answer: give } of open.splice(0)) give({ ok: true, overlays });
}

test('a graphic that is restored on the page of the trash is saved again in this window, too', async () => {
  const builder = openGraphic('again');
  const other = new BroadcastChannel('qor.studio.saved');
  onTestFinished(() => other.close());
  other.postMessage({ id: 'again', isPublished: false, isTrashed: true });
  await answerLists([]);
  expect(builder.get().saving).toMatchObject({ error: 'in_trash' });
  const restored = restoreDeleted('graphic', 'again');
  await answer();
  await restored;
  // Awaited here it would never end, since its two requests get their replies only from the next
  // line.
  void reloadDesigns();
  await answerLists([builder.draft]);
  await vi.waitFor(() => expect(builder.get().saving.kind).toBe('saved'));
  // No save is called: that MORE is sent at all shows that the builder saves by itself again.
  type(builder, 'MORE');
  expect(await answer()).toBe('/overlay MORE');
});

test('a graphic that another window takes back from the trash stands in the lists again here', async () => {
  const builder = openGraphic('takenBack');
  const other = new BroadcastChannel('qor.studio.saved');
  onTestFinished(() => other.close());
  other.postMessage({ id: 'takenBack', isPublished: false, isTrashed: true });
  await answerLists([]);
  // The empty list has to arrive first. Otherwise the later check couldn't tell a graphic that has
  // come back from one that never left.
  await vi.waitFor(() => expect(designs.get()).toMatchObject({ ready: true, drafts: [] }));
  other.postMessage({ id: 'takenBack', isPublished: false });
  await answerLists([builder.draft]);
  await vi.waitFor(() => expect(designs.get().drafts).toEqual([builder.draft]));
  expect(builder.get().saving.kind).toBe('saved');
});

test('a graphic that was left in the trash is one like any other once it is restored', async () => {
  const builder = openGraphic('leftThere');
  // The base that a save would carry if nothing cleared or replaced it.
  noteRevision('leftThere', 'OLD');
  const other = new BroadcastChannel('qor.studio.saved');
  onTestFinished(() => other.close());
  type(builder, 'TYPED');
  other.postMessage({ id: 'leftThere', isPublished: false, isTrashed: true });
  await vi.waitFor(() => expect(open).toHaveLength(2));
  for (const { answer: give } of open.splice(0)) give({ ok: true, overlays: [] });
  const copies = () => Object.keys(localStorage).filter((key) => key.includes('.leftThere.'));
  expect(copies(), 'a crash loses nothing').toHaveLength(1);
  const graphic = conflicts.get().find(({ draft }) => draft.id === 'leftThere');
  // Forgets the builder and drops the recovery copy, so TYPED is given up on purpose and the next
  // opening starts with a new builder.
  if (graphic) await leaveInTrash(graphic);
  expect(copies()).toEqual([]);

  // The rename stores the graphic again and is answered with NEW. The save after it must go out
  // with that base and not with OLD from before the trash.
  const renamed = renameGraphic(builder.draft, 'Back');
  await answer({ ok: true, updatedAt: 'NEW' });
  await renamed;
  const again = openGraphic('leftThere');
  type(again, 'MORE');
  void again.save();
  await vi.waitFor(() => expect(open).toMatchObject([{ words: 'MORE', base: 'NEW' }]));
  await answer();
});

test('who types while his graphic is stored from elsewhere keeps his words, and the older base', async () => {
  const builder = openGraphic('meanwhile');
  noteRevision('meanwhile', 'OLD');
  const { draft } = builder;
  // Functions, so that each request starts only in its own round and `answer` finds it alone.
  const changes = {
    ONE: () => saveDesigns([{ ...draft, name: 'Theirs' }]),
    TWO: () => renameGraphic(draft, 'Theirs'),
  };
  for (const [mine, change] of Object.entries(changes)) {
    const done = change();
    type(builder, mine);
    await answer({ ok: true, updatedAt: 'NEW', revisions: { meanwhile: 'NEW' } });
    await done;
    expect(words(builder)).toBe(mine);
    const saving = builder.save();
    // The draft has never seen what was stored as NEW. Sent with OLD, it lets the service notice
    // that; sent with NEW, it would write over the other change unseen.
    await vi.waitFor(() => expect(open).toMatchObject([{ words: mine, base: 'OLD' }]));
    // Sets the stored stamp back to OLD, so that the second round starts like the first.
    await answer({ ok: true, updatedAt: 'OLD' });
    await saving;
  }
});

test('who keeps his version as a copy twice has two names', async () => {
  const builder = openGraphic('twice');
  const { draft, save } = builder;
  // Stands in for an open graphic. Nothing is really forgotten, so the same draft can be kept as a
  // copy a second time.
  const graphic = { draft, take() {}, save, isTrashed: () => false, resume: save, forget: async () => {} };
  for (const name of ['Mine (copy)', 'Mine (copy) 2']) {
    const kept = keepMineAsCopy(graphic, 'Mine (copy)');
    await answer();
    expect(await kept).toMatchObject({ ok: true });
    expect(designs.get().drafts.map((doc) => doc.name)).toContain(name);
  }
});

test('a change that the service would refuse is none, and says why', () => {
  const builder = openGraphic('spoilt');
  const before = builder.draft;
  // A box without width and height is refused before it gets into the history: the call returns
  // false, the draft is as before and a notice gives the reason.
  expect(builder.change((doc) => ({ ...doc, box: { w: 0, h: 0 } }))).toBe(false);
  expect([builder.draft, notice.get()?.key]).toEqual([before, expect.stringMatching(/^control\.builder\./)]);
});

// GONE was never saved when the graphic is deleted. The old builder must not send it afterwards,
// or the graphic would be stored again, and opening the id once more gives a new builder without
// the old undo.
test('who comes back finds his undo, but for a deleted graphic, of which nothing is stored again', async () => {
  const builder = openGraphic('left');
  type(builder, 'GONE');
  expect(openGraphic('left')).toBe(builder);
  const deleted = deleteDesign('left');
  expect(await answer({ ok: true })).toBe('/overlay/delete ');
  await deleted;
  expect(await builder.save()).toEqual({ ok: true });
  expect(open).toEqual([]);
  expect(openGraphic('left')).not.toBe(builder);
});

test('a slow drag of a slider shows at once, and is one change', async () => {
  const builder = openGraphic('dragged');
  const setSize = (px: number) => builder.change(patchElements({ text: `SIZE${px}` }), 'size');
  const { host } = show(
    <RehearsalContext value={builder.rehearse}>
      <Slider label="Size" value={0} min={0} max={9} onChange={setSize} />
    </RehearsalContext>,
  );
  const knob = host.querySelector('input') as HTMLInputElement;
  // React watches the value that is set on the element itself and ignores an input event when it
  // sees no difference. The setter of the prototype goes past that, so the event counts as a real
  // one.
  const setValue = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set;
  for (const place of ['3', '7']) {
    setValue?.call(knob, place);
    knob.dispatchEvent(new Event('input', { bubbles: true }));
    expect(builder.get().tried?.elements[0]).toMatchObject({ text: `SIZE${place}` });
    expect(words(builder)).toBe('START');
  }
  // Letting go makes the change. The two places before it were only tried, so the history has one
  // step, with SIZE7.
  knob.dispatchEvent(new Event('change', { bubbles: true }));
  expect([words(builder), builder.get().history.past.length]).toEqual(['SIZE7', 1]);
});

test('what a switch would change shows under the pointer, and is made only by a press', async () => {
  const builder = openGraphic('tried');
  const { host } = show(
    <RehearsalContext value={builder.rehearse}>
      <Toggle tries label="Loud" on={false} onChange={() => type(builder, 'LOUD')} />
    </RehearsalContext>,
  );
  const key = host.querySelector('button') as HTMLElement;
  const tried = () => builder.get().tried?.elements[0];
  await userEvent.hover(key);
  await vi.waitFor(() => expect(tried()).toMatchObject({ text: 'LOUD' }));
  // While the pointer rests there, neither the draft nor the history has anything of it.
  expect([words(builder), builder.get().history.past]).toEqual(['START', []]);
  await userEvent.unhover(key);
  await vi.waitFor(() => expect(tried()).toBeUndefined());
  await userEvent.click(key);
  expect([words(builder), builder.get().history.past.length]).toEqual(['LOUD', 1]);
});

test('what a press would add shows faintly where it would lie, though the graphic would have to grow for it', () => {
  const builder = openGraphic('small');
  builder.change((doc) => ({ ...doc, box: { w: 300, h: 100 }, anchor: { x: 800, y: 900 } }));
  const { draft } = builder;
  const frame = { x: 0, y: 0, w: 600, h: 200 };
  const card = { id: 'new', type: 'panel', frame } as const;
  const add = () => builder.change(addElements([card], { at: { x: 300, y: -200 } }));
  builder.rehearse(add);
  const { tried, history } = builder.get();
  expect([history.now, tried?.box, tried?.anchor]).toEqual([draft, draft.box, draft.anchor]);
  // The middle of the card is put at 300, -200. With a size of 600 by 200 its corner is at 300 -
  // 300 = 0 and -200 - 100 = -300, outside the box, which stays as it is while this is only tried.
  expect(tried?.elements).toEqual([
    ...draft.elements,
    { ...card, id: expect.anything(), frame: { ...frame, y: -300 }, style: { opacity: 0.6 } },
  ]);
  // Done for real, the frame has the tried place plus the anchor: 0 + 800 = 800 and -300 + 900 =
  // 600.
  add();
  expect(builder.draft.elements[1]).toMatchObject({ frame: { ...frame, x: 800, y: 600 } });
});
