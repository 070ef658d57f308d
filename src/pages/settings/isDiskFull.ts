/** Errors of the file system begin with their code. */
export function isDiskFull(error: string): boolean {
  return /^(ENOSPC|EDQUOT)\b/.test(error);
}
