/**
 * The variables for a Windows PowerShell. In a terminal of the newer PowerShell it would find that one's modules, can't
 * load them, and knows no command.
 */
export function powerShellEnv(): NodeJS.ProcessEnv {
  return { ...process.env, PSModulePath: undefined };
}
