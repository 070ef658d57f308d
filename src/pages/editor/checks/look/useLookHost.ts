import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { createBuilder } from '../../graphic/createBuilder.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { useLinkedGraphics } from '../../preview/sheet/useLinkedGraphics.ts';
import { notify } from '../../state/notice.ts';
import type { FindingPlace } from '../findings.ts';
import type { CheckHost } from '../sheet/checkHost.ts';

/** What the keys of a look's findings do. `onShow` leads there. */
export function useLookHost(onShow: (place: FindingPlace) => void): CheckHost {
  const t = useTranslate();
  const editor = useLookEditor();
  const look = useLook((now) => now);
  const docs = useLinkedGraphics(look);
  return {
    docs,
    graphicLabel: (overlayKey) => overlayDisplayName(overlayKey, undefined, t) ?? overlayKey,
    onShow: ({ place }) => onShow(place),
    async onFix({ place, lookMend, overlayKey }, mend) {
      if (place.kind === 'save') return void (await editor.save());
      if (lookMend) return editor.edit(lookMend.apply);
      const doc = Object.entries(docs).find(([key]) => key === overlayKey)?.[1];
      if (!doc || !mend) return;
      // Whoever opens the graphic can take it back there.
      const builder = createBuilder(doc);
      const isMended = builder.change(mend.apply);
      // The last press may have done it, without being able to save it.
      if (!isMended && builder.get().saving.kind !== 'error') return;
      const { ok } = await builder.save();
      notify(ok ? 'control.te.check.mended' : 'control.te.check.notSaved', { name: doc.name });
    },
  };
}
