import { mkdirSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { runTool, type ToolResult } from './runTool.ts';

interface Project {
  /** The settings that it takes over. */
  readonly settings: string;
  readonly include: readonly string[];
  readonly exclude: readonly string[];
  readonly composite: boolean;
}

const MOST_ELSEWHERE = 20;

/** Checks the types of some folders, and tells what others lack. All it writes goes into `scratch`. */
export async function checkTypes(folders: readonly string[], scratch: string): Promise<ToolResult> {
  const results = await Promise.all(
    projectsOf(folders).map(async (project, index) => {
      const folder = join(scratch, `types${index}`);
      mkdirSync(folder);
      writeFileSync(join(folder, 'tsconfig.json'), JSON.stringify(settingsOf(project, folder)));
      return runTool('tsc', ['-p', folder, '--pretty', 'false']);
    }),
  );
  return judgeTypes(
    results.map((result) => result.output),
    folders,
  );
}

/** The compiler's messages: of the folders whole, of others the first lines. Only the former are failures. */
export function judgeTypes(outputs: readonly string[], folders: readonly string[]): ToolResult {
  // A message goes on in indented lines.
  const messages = new Set(outputs.flatMap((output) => output.split(/\n(?! )/)).filter(Boolean));
  const elsewhere = [...messages].filter(
    (message) => /^\S+\(\d+,\d+\): /.test(message) && !folders.some((folder) => isIn(folder, message)),
  );
  const own = [...messages].filter((message) => !elsewhere.includes(message));
  const named = elsewhere.slice(0, MOST_ELSEWHERE).map((message) => `  ${message.split('\n')[0]}`);
  const left = elsewhere.length - named.length;
  const rest = elsewhere.length > 0 ? ['In other folders:', ...named] : [];
  if (left > 0) rest.push(`  (${left} more)`);
  return { passed: own.length === 0, output: [...own, ...rest].join('\n') };
}

function isIn(folder: string, path: string): boolean {
  return path.startsWith(`${folder}/`) || path.startsWith(`${folder}(`);
}

function projectsOf(folders: readonly string[]): Project[] {
  const tests = ['**/*.test.ts', '**/*.test.tsx'];
  const isChecked = (floor: string) => folders.some((folder) => `${folder}/`.startsWith(`src/${floor}/`));
  // Whoever adds to the first wants to know what the other two lack now.
  const floors = ['common', 'service', 'pages'].filter((floor) => isChecked('common') || isChecked(floor));
  return [
    ...floors.map((floor) => ({
      settings: `src/${floor}/tsconfig.json`,
      // Imports from a floor that isn't listed are errors.
      include: floor === 'common' ? ['src/common'] : [`src/${floor}`, 'src/common'],
      exclude: [...tests, ...(floor === 'common' ? [] : ['src/common/globals.d.ts'])],
      composite: true,
    })),
    {
      settings: 'tests/tsconfig.json',
      include: [
        'src/pages/**/*.d.ts',
        ...folders.flatMap((folder) =>
          (folder.startsWith('src/') ? tests : ['**/*']).map((name) => `${folder}/${name}`),
        ),
      ],
      exclude: [],
      composite: false,
    },
  ];
}

function settingsOf(project: Project, folder: string): object {
  return {
    extends: resolve(project.settings),
    compilerOptions: {
      noEmit: true,
      emitDeclarationOnly: false,
      composite: project.composite,
      incremental: project.composite,
      outDir: resolve(folder, 'out'),
    },
    // A folder stands for its code alone; texts are imported from JSON files.
    include: project.include.flatMap((path) =>
      path.includes('*') ? [resolve(path)] : [resolve(path), resolve(path, '**/*.json')],
    ),
    exclude: [...project.exclude.map((path) => resolve(path)), resolve('src/*/tsconfig.json')],
  };
}
