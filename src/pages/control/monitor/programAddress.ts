export interface ProgramAddressOptions {
  /** As OBS gets it. */
  readonly matchProgram: boolean;
  /** Over other content, without the monitor's ground. */
  readonly overlay: boolean;
  readonly demoData: boolean;
}

/** The program page for the monitor; empty where there is no page to start from. */
export function programAddress(
  { matchProgram, overlay, demoData }: ProgramAddressOptions,
  page: string | undefined = globalThis.location?.href,
): string {
  if (!page) return '';
  const flags = [
    ...(matchProgram ? [] : ['control=1', ...(demoData ? ['placeholder=1'] : [])]),
    ...(overlay ? [] : ['monitor=1']),
  ];
  const query = flags.length > 0 ? `?${flags.join('&')}` : '';
  return new URL(`#/program${query}`, page).href;
}
