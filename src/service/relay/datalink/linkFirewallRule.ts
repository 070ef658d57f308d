// Lets other machines in where Windows keeps them out. The operator answers the system's question.
import { execFile } from 'node:child_process';
import { powerShellEnv } from '../../lib/powerShellEnv.ts';

export interface FirewallResult {
  ok: boolean;
  added: boolean;
  /** "cancelled" when the operator said no. */
  error?: string;
}

type Run = (
  program: string,
  args: readonly string[],
) => Promise<{ code: number; stdout: string; stderr: string }>;

const RULE = 'QOR-TV data link';
/** Windows' number for a question that was answered with no. */
const CANCELLED = 1223;

export async function addLinkFirewallRule(
  programPath: string,
  {
    mayAsk = true,
    platform = process.platform,
    run = runProgram,
  }: { mayAsk?: boolean; platform?: NodeJS.Platform; run?: Run } = {},
): Promise<FirewallResult> {
  if (platform !== 'win32') return { ok: true, added: false };
  const show = () => run('netsh', ['advfirewall', 'firewall', 'show', 'rule', `name=${RULE}`, 'verbose']);
  const known = await show();
  if (known.code === 0 && names(known.stdout, programPath)) return { ok: true, added: false };
  if (!mayAsk) return { ok: false, added: false, error: 'cancelled' };
  const { code, stderr } = await run('powershell', [
    ...['-NoProfile', '-NonInteractive', '-Command'],
    elevated(programPath),
  ]);
  if (code === 0) {
    const isThere = (await show()).code === 0;
    return isThere ? { ok: true, added: true } : { ok: false, added: false, error: 'cancelled' };
  }
  const isCancelled = code === CANCELLED || /canceled by the user|cancelled/i.test(stderr);
  const error = isCancelled ? 'cancelled' : stderr.trim() || 'firewall rule add failed';
  return { ok: false, added: false, error };
}

/** A project that was moved or unpacked anew has another program. Other letters than English ones arrive damaged. */
function names(rules: string, programPath: string): boolean {
  const pattern = programPath
    .split(/[^ -~]+/)
    .map(RegExp.escape)
    .join('.+');
  return new RegExp(`\\s${pattern}\\s`, 'i').test(rules);
}

/** Windows joins the arguments with blanks, so values with blanks bring their own quotes. */
function elevated(programPath: string): string {
  const rule = [
    ...['advfirewall', 'firewall', 'add', 'rule', `name="${RULE}"`, 'dir=in', 'action=allow'],
    ...[`program="${programPath}"`, 'enable=yes', 'profile=any'],
  ];
  const started = `Start-Process -FilePath 'netsh' -ArgumentList ${quoted(rule.join(' '))}`;
  // What Windows says of a no, in the language of this machine.
  const refusal = `(New-Object ComponentModel.Win32Exception ${CANCELLED}).Message`;
  const tried = `try { $rule = ${started} -Verb RunAs -WindowStyle Hidden -Wait -PassThru }`;
  const refused = `catch { if ($_.Exception.Message.Contains(${refusal})) { exit ${CANCELLED} }; throw }`;
  return `${tried} ${refused}; exit $rule.ExitCode`;
}

/** PowerShell takes five characters for a single quote. */
function quoted(text: string): string {
  return `'${text.replace(/['‘’‚‛]/g, '$&$&')}'`;
}

const runProgram: Run = (program, args) =>
  new Promise((resolve) => {
    execFile(program, args, { windowsHide: true, env: powerShellEnv() }, (error, stdout, stderr) => {
      const code = error ? (typeof error.code === 'number' ? error.code : 1) : 0;
      resolve({ code, stdout, stderr: stderr || (error && code === 1 ? error.message : '') });
    });
  });
