// An archive for whoever helps the operator: what the system is, what it does and what it has logged, without secrets.
import { readdir, readFile, stat } from 'node:fs/promises';
import os from 'node:os';
import { join } from 'node:path';
import type { Settings } from '#common/domain/settings.ts';
import { writeFileAtomic } from '../lib/writeFileAtomic.ts';
import { type ZipEntry, zip } from './zip.ts';

/** By entry name. Text stands as it is, all else as JSON; null when there is nothing to tell. */
export type DiagnosticSources = Readonly<Record<string, () => unknown>>;

/** The first of the folders that exists and can be written to gets the archive. */
export async function saveDiagnostics(options: {
  sources: DiagnosticSources;
  logFolder: string;
  folders: readonly string[];
  now: Date;
}): Promise<{ saved: string } | { error: string }> {
  const { sources, logFolder, folders, now } = options;
  const archive = await zip(await collect(sources, logFolder), now);
  let error = '';
  for (const folder of folders) {
    const path = join(folder, `qor-tv-diag-${stamp(now)}.zip`);
    try {
      await stat(folder);
      await writeFileAtomic(path, archive);
      return { saved: path };
    } catch (failure) {
      error = (failure as Error).message;
    }
  }
  return { error };
}

/** One failing source never stops the rest. */
async function collect(sources: DiagnosticSources, logFolder: string): Promise<ZipEntry[]> {
  const entries: ZipEntry[] = [];
  const errors: string[] = [];
  async function add(name: string, read: () => unknown) {
    try {
      const content = await read();
      if (content == null) return;
      const isRaw = typeof content === 'string' || content instanceof Uint8Array;
      entries.push({ name, data: isRaw ? content : JSON.stringify(content, null, 2) });
    } catch (error) {
      errors.push(`${name}: ${error}`);
    }
  }
  for (const [name, read] of Object.entries(sources)) await add(name, read);
  const logs = await readdir(logFolder).catch(() => []);
  for (const name of logs) await add(`logs/${name}`, () => readFile(join(logFolder, name)));
  if (errors.length > 0) entries.push({ name: 'errors.txt', data: errors.join('\n') });
  return entries;
}

/** The machine, and how this run was started. */
export function describeSystem(): object {
  const [cpu] = os.cpus();
  return {
    node: process.version,
    platform: `${process.platform} ${os.release()} ${process.arch}`,
    cpu: { model: cpu?.model, cores: os.availableParallelism() },
    memoryMb: toMb({ total: os.totalmem(), free: os.freemem(), ...process.memoryUsage() }),
    uptimeSec: Math.round(process.uptime()),
    variables: Object.keys(process.env).filter((name) => name.startsWith('QOR_')),
  };
}

/** The settings without what opens a door or names a person. */
export function publicSettings(settings: Settings): object {
  const {
    championshipSheetTokens: _sheets,
    defaultSheetToken: _sheet,
    lanAccessKey: _key,
    backend: _backend,
    simulatorLinks: _links,
    ...others
  } = settings;
  const { receiver } = settings.dataLink;
  const text = JSON.stringify(
    { ...others, dataLink: { receiver: receiver && { ...receiver, code: '***' } } },
    (name, value) => {
      // Whoever has the name of a stream sees the person before its camera.
      if ((name === 'streamId' || name === 'params') && value) return '***';
      return name === 'roster' ? undefined : value;
    },
  );
  return JSON.parse(text.replace(/[^\s"@]+@[^\s"@]+\.[^\s"@]+/g, '***'));
}

function toMb(bytes: Readonly<Record<string, number>>): Record<string, number> {
  return Object.fromEntries(
    Object.entries(bytes).map(([name, value]) => [name, Math.round(value / 2 ** 20)]),
  );
}

/** "20260314-090507", local time. */
function stamp(date: Date): string {
  const two = (value: number) => String(value).padStart(2, '0');
  const day = `${date.getFullYear()}${two(date.getMonth() + 1)}${two(date.getDate())}`;
  return `${day}-${two(date.getHours())}${two(date.getMinutes())}${two(date.getSeconds())}`;
}
