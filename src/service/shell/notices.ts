// The licences of what the application is built on, gathered from the packages that are installed on this machine.
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { writeFileAtomic } from '../lib/writeFileAtomic.ts';

const LICENCE_FILE = /^(?:licen[cs]e|copying|notice|third-?party)/i;
/** Tells the terms where a package has no file for them. */
const README_FILE = /^readme/i;

interface InstalledPackage {
  version: string;
  license?: string;
  dev?: boolean;
  devOptional?: boolean;
}

/** Answers the file. */
export async function writeNotices(root: string, file: string): Promise<string> {
  await writeFileAtomic(file, await collectNotices(root));
  return file;
}

/** Markdown, one heading for all packages that share a text. `root` is the folder with "node_modules". */
export async function collectNotices(root: string): Promise<string> {
  const installed = await readFile(join(root, 'node_modules', '.package-lock.json'), 'utf8');
  const { packages } = JSON.parse(installed) as { packages: Record<string, InstalledPackage> };
  const used = Object.entries(packages).filter(([, { dev, devOptional }]) => !dev && !devOptional);
  const namesByText = new Map<string, string[]>();
  for (const [path, { version, license }] of used) {
    const name = path.slice(path.lastIndexOf('node_modules/') + 'node_modules/'.length);
    const text = (await readLicence(join(root, path))) || `Licence: ${license ?? 'unknown'}`;
    namesByText.set(text, [...(namesByText.get(text) ?? []), `${name} ${version}`]);
  }
  const sections = Array.from(namesByText, ([text, names]) => `## ${names.join(', ')}\n\n${text}\n`);
  return ['# Third-party notices\n', ...sections].join('\n');
}

async function readLicence(folder: string): Promise<string> {
  const files = await readdir(folder);
  const licences = files.filter((name) => LICENCE_FILE.test(name)).sort();
  const chosen = licences.length > 0 ? licences : files.filter((name) => README_FILE.test(name));
  const texts = await Promise.all(chosen.map((name) => readFile(join(folder, name), 'utf8')));
  return texts.map((text) => text.trim()).join('\n\n');
}
