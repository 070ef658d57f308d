import { type ReactNode, useRef } from 'react';
import type { TemplatePack, TemplatePurpose } from '#common/templates/types.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Chip } from '../../core/ui/Chip.tsx';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { type GalleryResult, packKey, purposeKey, purposes } from './browse.ts';

/** One purpose, or one pack: never both. */
export interface GalleryChoice {
  readonly purpose: TemplatePurpose | 'all';
  readonly pack: TemplatePack | null;
}

interface Props {
  result: GalleryResult;
  onChoose: (choice: GalleryChoice) => void;
}

/** Which templates are shown, each choice with how many it has. */
export function GalleryFilters({ result: { counts, packs, purpose, pack }, onChoose }: Props) {
  const t = useTranslate();
  return (
    <>
      {counts.size > 2 && (
        <Chips label={t('control.builder.gallery.purpose')}>
          {(['all', ...purposes] as const)
            .filter((one) => one === 'all' || counts.has(one))
            .map((one) => (
              <PressedCount
                key={one}
                name={t(purposeKey(one))}
                count={counts.get(one) ?? 0}
                on={pack === null && purpose === one}
                onPress={() => onChoose({ purpose: one, pack: null })}
              />
            ))}
        </Chips>
      )}
      {packs.size > 0 && (
        <Chips label={t('control.builder.gallery.packs')} isNamed>
          {[...packs].map(([one, count]) => (
            <PressedCount
              key={one}
              name={t(packKey(one))}
              count={count}
              on={pack === one}
              onPress={() => onChoose({ purpose: 'all', pack: pack === one ? null : one })}
            />
          ))}
        </Chips>
      )}
    </>
  );
}

function Chips({
  label,
  isNamed = false,
  children,
}: {
  label: string;
  isNamed?: boolean;
  children: ReactNode;
}) {
  const group = useRef<HTMLDivElement>(null);
  const keys = useArrowKeys(group);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out in a line.
    <div ref={group} role="group" aria-label={label} className="tp-chips" {...keys}>
      {isNamed && <span aria-hidden="true">{label}</span>}
      {children}
    </div>
  );
}

function PressedCount(props: { name: string; count: number; on: boolean; onPress: () => void }) {
  return (
    <Chip on={props.on} onPress={props.onPress}>
      {props.name} <span className="tp-number">{props.count}</span>
    </Chip>
  );
}
