import { Icon } from '../../../core/ui/Icon.tsx';

/** Explains to the pointer what stands beside it, as the titles of cards do. */
export function Tip({ text }: { text: string }) {
  return (
    <span className="ctl-card-tip" role="img" aria-label={text} title={text}>
      <Icon name="info-circle" />
    </span>
  );
}
