import { buildPages, buildService } from '../../tools/builds.mjs';

/**
 * Before the first test, whose time it would take: a busy machine builds for a minute. All of a run get the same pages,
 * also while somebody edits them.
 */
export default async function build(): Promise<void> {
  const [pages] = await Promise.all([buildPages(process.execPath), buildService(process.execPath)]);
  process.env.QOR_PAGES_DIR ??= pages;
}
