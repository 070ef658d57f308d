/** Whether Windows takes the name for a device, whatever its ending: its own programs can't open or delete such a file. */
export function isDeviceName(name: string): boolean {
  return /^(?:con|prn|aux|nul|com\d|lpt\d)(?:\.|$)/i.test(name);
}
