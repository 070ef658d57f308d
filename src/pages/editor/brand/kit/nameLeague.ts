import { themeList } from '#common/domain/themes/registry.ts';
import { patched } from '#common/lib/patched.ts';
import { type LookEdit, setBrand } from '../../look/edits.ts';

/** A look that nobody has named, or that is called like its league, takes the league's name. */
export const nameLeague =
  (leagueName: string): LookEdit =>
  (look) => {
    const stem = look.name.replace(/ \d{1,3}$/, '');
    const follows = stem === look.brand?.leagueName || themeList.some(({ name }) => name === stem);
    const named = setBrand({ leagueName: leagueName || undefined })(look);
    return follows && leagueName ? patched(named, { name: leagueName }) : named;
  };
