import { address } from '../address.ts';
import { bool, map, section, text, type ValueOf, whole } from '../section.ts';

const pictures = whole(map(address()));

/** Uploaded pictures instead of plain car numbers, grouped in profiles. */
export const numberArt = section({
  enabled: bool(false),
  activeProfileId: text(80),
  /** Profile id → name. */
  profiles: whole(map(text(80))),
  /** "profile:custId:number" → picture; the number without leading zeros. */
  byEntryKey: pictures,
  /** "profile:number" → picture. */
  byProfileNumber: pictures,
});
export type NumberArt = ValueOf<typeof numberArt>;
