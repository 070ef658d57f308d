// How the open look is looked at: all graphics at once, or page by page, and which part is being styled.
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { SlotPick } from '../../preview/sheet/PartPicker.tsx';
import { sheetOverlays } from '../../preview/sheet/sheetOverlays.ts';
import { place } from '../../state/intent.ts';
import { createStore, type Store } from '../../state/store.ts';

export interface LookView {
  /** "sheet": the look's column beside all graphics; "pages": one large page with its settings. */
  readonly kind: 'sheet' | 'pages';
  /** The overlay that is looked at; null: all of them. */
  readonly page: OverlayKey | null;
}

export const lookView: Store<LookView> = createStore<LookView>({ kind: 'sheet', page: null });

/** The part that was pressed. */
export const pickedPart: Store<SlotPick | null> = createStore<SlotPick | null>(null);

// Who goes elsewhere lets go of the part: its picture goes with the page.
place.subscribe(() => pickedPart.set(null));

/** What the large page draws the overlay in, once it shows something: parts are measured there. */
export const pagePicture: Store<Element | null> = createStore<Element | null>(null);

/** Where the operator was before he looked at all pages. */
let lastPage: OverlayKey | null = null;

export function showLook(view: Partial<LookView>): void {
  const before = lookView.get();
  const next = { ...before, ...view };
  // One page at least is what this view is for.
  if (next.kind === 'pages' && before.kind === 'sheet' && next.page === null) next.page = rememberedPage();
  // Each view draws the overlay anew, and parts are measured where they were pressed.
  if (next.page !== before.page || next.kind !== before.kind) pickedPart.set(null);
  if (next.page) lastPage = next.page;
  lookView.set(next);
}

/** By its key, wherever that comes from; false for what is no page of a look. */
export function openPage(key: string | undefined): boolean {
  const page = sheetOverlays.find((one) => one === key);
  if (page) showLook({ page });
  return page !== undefined;
}

/** The next page, or one before; after the last comes the first. */
export function stepPage(steps: number): OverlayKey | null {
  const { page } = lookView.get();
  const count = sheetOverlays.length;
  const at = page ? sheetOverlays.indexOf(page) : 0;
  const next = sheetOverlays[(((at + steps) % count) + count) % count] ?? null;
  showLook({ page: next });
  return next;
}

/** All pages at once, and back to the one before. */
export function toggleAllPages(): void {
  showLook({ page: lookView.get().page ? null : rememberedPage() });
}

function rememberedPage(): OverlayKey | null {
  return lastPage ?? sheetOverlays[0] ?? null;
}
