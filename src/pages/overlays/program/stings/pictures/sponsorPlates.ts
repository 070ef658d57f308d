// The partners of a full-screen sting: in a corner, large below the word, or on a card that stays a little longer.
import type { TakeoverPreset } from '#common/domain/scene/stings/presets.ts';
import { probeSponsorBay } from '../../../../core/logos/sponsorBay.ts';
import { resolveMediaPath } from '../../../../core/server/serverAddress.ts';
import { PARTNER_HOLD_MS } from '../../../../logic/stings/takeoverExtraMs.ts';
import type { TakeoverSponsor } from '../../../../logic/stings/takeoverSponsors.ts';
import type { StingStyleContext } from '../contracts.ts';
import { easeInSharp, easeOutExpo } from './easing.ts';
import { centred, fadeOut, knockedOut, paintBox, paintImage, veil } from './paintKit.ts';

/**
 * The slot names come from the preset type. In the loop below, a slot that is neither skipped,
 * 'plate' nor 'bookend' ends up as a corner card.
 */
export type StingSponsor = TakeoverSponsor<NonNullable<TakeoverPreset['sponsors']>[number]['slot']>;

const EDGE = 92;
const CORNER_STEP = 118;

/** `inlineAllowed`: the style's title shows such a logo beside its word; else it moves to the corner. */
export function paintSponsorPlates(
  context: StingStyleContext,
  sponsors: readonly StingSponsor[],
  inlineAllowed: boolean,
): void {
  const { root, t, dir, eventText, run, tr } = context;
  // Bookend and corner cards share the lower right corner and overlap in time around `coverB`, so
  // with a bookend the corner stack begins above it. Corner cards stand at 92, 210, 328 without
  // one, and at 210, 328 with one.
  let cornerBottom = sponsors.some(({ slot }) => slot === 'bookend') ? 210 : EDGE;
  for (const sponsor of sponsors) {
    if (sponsor.slot === 'inline' && inlineAllowed) continue;
    if (sponsor.slot === 'plate') {
      const layer = paintBox(root, { ...centred, bottom: `${eventText ? 184 : 128}px`, zIndex: '46' });
      const column = paintBox(layer, {
        position: 'relative',
        display: 'inline-flex',
        flexDirection: 'column',
        gap: '16px',
        alignItems: 'center',
        background: veil,
      });
      paintBox(column, {
        position: 'relative',
        width: '420px',
        height: '2px',
        background: 'rgb(255 255 255 / 45%)',
      });
      paintMark(column, sponsor, tr('overlay.takeover.presentedBy'), 150, 760);
      const enter = [
        { opacity: 0, transform: 'translateY(28px) scale(0.96)' },
        { opacity: 1, transform: 'translateY(0) scale(1)' },
      ];
      run(column, enter, t.coverA + 110, 280, easeOutExpo);
      // The layer fades while the column inside it enters. On one and the same element the later
      // stretch would cut the entrance short and jump to full opacity when the cover lasts less
      // than about 450 ms.
      fadeOut(context, layer, Math.max(t.coverA, t.coverB - 60), 160);
      continue;
    }
    const isBookend = sponsor.slot === 'bookend';
    const layer = paintBox(root, {
      right: `${EDGE}px`,
      bottom: `${isBookend ? EDGE : cornerBottom}px`,
      zIndex: '46',
    });
    const card = paintBox(layer, {
      position: 'relative',
      display: 'flex',
      gap: '20px',
      alignItems: 'center',
      padding: '18px 24px',
      background: 'rgb(8 11 16 / 88%)',
      ...(isBookend && { borderLeft: `5px solid ${context.accent}` }),
    });
    // False unless this is a replay; an empty translation also falls through to the usual caption.
    const replayCaption = dir === 'replay' && tr('overlay.takeover.replaysBy');
    const from = (px: number) => [
      { opacity: 0, transform: `translateX(${px}px)` },
      { opacity: 1, transform: 'translateX(0)' },
    ];
    if (isBookend) {
      paintMark(card, sponsor, replayCaption || tr('overlay.takeover.broughtBy'), 52, 300);
      run(card, from(40), t.coverB, 260, easeOutExpo);
      // The card outlives the cover. With `coverB` 1000 and a hold of 2000 it has arrived at 1260,
      // leaves at 3000 and is gone at 3220, which also lengthens the whole timeline. A hold of 0
      // counts; only a missing one takes the default.
      const end = t.coverB + (sponsor.holdMs ?? PARTNER_HOLD_MS);
      run(card, from(24).toReversed(), end, 220, easeInSharp);
    } else {
      cornerBottom += CORNER_STEP;
      paintMark(card, sponsor, replayCaption || tr('overlay.takeover.coverageBy'), 46, 260);
      run(card, from(24), t.coverA, 200, easeOutExpo);
      fadeOut(context, layer, t.coverB, 140);
    }
  }
}

/**
 * The sponsor's own caption goes before the one passed in, even in a replay.
 */
function paintMark(parent: Element, sponsor: StingSponsor, caption: string, height: number, room: number) {
  const words = paintBox(
    parent,
    { position: 'relative', color: '#ffffff', fontSize: '22px', fontWeight: '600', whiteSpace: 'nowrap' },
    sponsor.caption || caption,
  );
  words.style.fontFamily = 'var(--f-say, var(--qor-font))';
  const logo = resolveMediaPath(sponsor.logo);
  // `scale` changes the height alone. At height 46 and scale 2 the logo may be 92px high but still
  // no wider than `room`, and it shrinks inside that box without distortion.
  const image = paintImage(parent, logo, {
    height: `${Math.round(height * sponsor.scale)}px`,
    maxWidth: `${room}px`,
    ...(sponsor.knockout && knockedOut),
  });
  // The knock-out filter works on the whole element, its background included: a light ground would
  // turn as white as the logo and hide it.
  if (sponsor.knockout) return;
  // A dark logo gets the ground on which it can be seen.
  const lighten = (bay: string) => {
    if (bay !== 'light') return;
    Object.assign(image.style, { padding: '10px 16px', background: '#eef2f6' });
  };
  // A known bay is applied at once. Otherwise the ground comes when the probe answers, which may
  // be after the card was painted.
  if (sponsor.bay) lighten(sponsor.bay);
  else void probeSponsorBay(logo).then(lighten);
}
