import type { SubmissionMeta } from '#common/domain/bridge/community.ts';
import { packTheme } from '../../../settings/themes/exportTheme.ts';
import { openLook } from '../../look/openLook.ts';
import type { CustomTheme } from '../../state/look.ts';
import { saveOpenWork } from '../../state/openWork.ts';
import { askCommunity } from './askCommunity.ts';

type Shared =
  | { readonly ok: true; readonly version: number }
  /** `detail`: why it couldn't be packed. */
  | { readonly ok: false; readonly code: string; readonly detail?: string };

/** Packs the look as it is now, with the graphics that it owns, and hands it in. */
export async function submitShare(look: CustomTheme, meta: SubmissionMeta): Promise<Shared> {
  const notPacked = (detail: string) => ({ ok: false, code: 'EXPORT_FAILED', detail }) as const;
  // Its graphics may be open, too.
  if (!(await saveOpenWork())) return notPacked('unsaved');
  // It may have been changed elsewhere since somebody began to describe it here.
  const saved = await openLook().saveNewest();
  if (!saved.ok) return notPacked(saved.error);
  const packed = await packTheme(look);
  return packed.ok ? askCommunity('communitySubmit', meta, packed.bundle) : notPacked(packed.error);
}
