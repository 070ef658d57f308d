import { deployment } from '#common/domain/deployment.ts';

/** The room's link with the invitation, and the name under which the guest comes in. */
export function buildInviteLink(viewerLink: string | undefined, token: string, label: string): string {
  const [address, fragment = ''] = (viewerLink || deployment.timingPageUrl).split('#');
  const name = label.trim();
  const parts = [fragment, `invite=${encodeURIComponent(token)}`, name && `name=${encodeURIComponent(name)}`];
  return `${address}#${parts.filter(Boolean).join('&')}`;
}

/** With a number behind it when somebody has that name already. */
export function uniqueLabel(label: string, existing: readonly string[]): string {
  const plain = (text: string) => text.trim().toLowerCase();
  const taken = new Set(existing.map(plain));
  const wanted = label.trim();
  let name = wanted;
  for (let count = 2; taken.has(plain(name)); count += 1) name = `${wanted} ${count}`;
  return name;
}
