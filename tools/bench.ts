// `npm run bench [-- NAME]`: runs the measurements in "bench/", each in a process of its own.
import { spawnSync } from 'node:child_process';
import { globSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';

/** What each file in "bench/" exports. `run` prints its figures as ratios, which hold on any machine. */
interface Bench {
  readonly name: string;
  run(): Promise<void>;
}

const folder = join(import.meta.dirname, 'bench');
const [wanted = ''] = process.argv.slice(2);
if (wanted.endsWith('.ts')) {
  const bench: Bench = await import(pathToFileURL(join(folder, wanted)).href);
  console.log(`\n${bench.name}`);
  await bench.run();
} else {
  const files = globSync('*.ts', { cwd: folder }).filter((file) => file.includes(wanted));
  const failed = files.filter(
    (file) => spawnSync(process.execPath, [import.meta.filename, file], { stdio: 'inherit' }).status !== 0,
  );
  if (failed.length > 0) console.error(`\nFailed: ${failed.join(', ')}`);
  process.exitCode = failed.length > 0 ? 1 : 0;
}
