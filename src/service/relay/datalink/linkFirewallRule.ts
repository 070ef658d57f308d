// Lets other machines in where Windows keeps them out. The operator answers the system's question.
import { execFile } from 'node:child_process';

export interface FirewallResult {
  ok: boolean;
  added: boolean;
  /** "cancelled" when the operator said no. */
  error?: string;
}

type Run = (program: string, args: readonly string[]) => Promise<{ code: number; stderr: string }>;

const RULE = 'QOR-TV data link';

export async function addLinkFirewallRule(
  programPath: string,
  {
    mayAsk = true,
    platform = process.platform,
    run = runProgram,
  }: { mayAsk?: boolean; platform?: NodeJS.Platform; run?: Run } = {},
): Promise<FirewallResult> {
  if (platform !== 'win32') return { ok: true, added: false };
  const hasRule = async () =>
    (await run('netsh', ['advfirewall', 'firewall', 'show', 'rule', `name=${RULE}`])).code === 0;
  if (await hasRule()) return { ok: true, added: false };
  if (!mayAsk) return { ok: false, added: false, error: 'cancelled' };
  const { code, stderr } = await run('powershell', [
    ...['-NoProfile', '-NonInteractive', '-Command'],
    elevated(programPath),
  ]);
  if (code === 0) {
    return (await hasRule()) ? { ok: true, added: true } : { ok: false, added: false, error: 'cancelled' };
  }
  const isCancelled = /canceled by the user|cancelled/i.test(stderr);
  const error = isCancelled ? 'cancelled' : stderr.trim() || 'firewall rule add failed';
  return { ok: false, added: false, error };
}

/** Windows joins the arguments with blanks, so values with blanks bring their own quotes. */
function elevated(programPath: string): string {
  const rule = [
    ...['advfirewall', 'firewall', 'add', 'rule', `name="${RULE}"`, 'dir=in', 'action=allow'],
    ...[`program="${programPath}"`, 'enable=yes', 'profile=any'],
  ];
  const started = `Start-Process -FilePath 'netsh' -ArgumentList ${quoted(rule.join(' '))}`;
  return `$rule = ${started} -Verb RunAs -WindowStyle Hidden -Wait -PassThru; exit $rule.ExitCode`;
}

/** PowerShell takes five characters for a single quote. */
function quoted(text: string): string {
  return `'${text.replace(/['‘’‚‛]/g, '$&$&')}'`;
}

const runProgram: Run = (program, args) =>
  new Promise((resolve) => {
    execFile(program, args, { windowsHide: true }, (error, _stdout, stderr) => {
      const code = error ? (typeof error.code === 'number' ? error.code : 1) : 0;
      resolve({ code, stderr: stderr || (error && code === 1 ? error.message : '') });
    });
  });
