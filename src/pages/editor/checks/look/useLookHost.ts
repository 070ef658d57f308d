import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { createBuilder } from '../../graphic/createBuilder.ts';
import { textRulerOf } from '../../graphic/textRuler.ts';
import { setParts } from '../../look/edits.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { useLinkedGraphics } from '../../preview/sheet/useLinkedGraphics.ts';
import { notify } from '../../state/notice.ts';
import type { FindingPlace } from '../findings.ts';
import { applyPreflightFix } from '../fixes/applyFix.ts';
import type { CheckHost } from '../sheet/checkHost.ts';

/** What the keys of a look's findings do. `onShow` leads there. */
export function useLookHost(onShow: (place: FindingPlace) => void): CheckHost {
  const t = useTranslate();
  const editor = useLookEditor();
  const look = useLook((now) => now);
  const { theme } = useTheme();
  const docs = useLinkedGraphics(look);
  return {
    docs,
    graphicLabel: (scene) => overlayDisplayName(scene, undefined, t) ?? scene,
    onShow: ({ place }) => onShow(place),
    async onFix({ place, partFix, scene, fix, otherFix }, isOther) {
      if (place.kind === 'save') return void (await editor.save());
      if (partFix) {
        const { slot, prop, value } = partFix;
        return editor.edit(setParts(partFix.scene, { [slot]: { [prop]: value } }));
      }
      const doc = Object.entries(docs).find(([key]) => key === scene)?.[1];
      const wanted = isOther ? otherFix : fix;
      if (!doc || !wanted) return;
      // Whoever opens the graphic can take it back there.
      const builder = createBuilder(doc);
      if (!builder.change((now) => applyPreflightFix(now, wanted, textRulerOf(theme)))) return;
      await builder.save();
      notify('control.te.check.mended', { name: doc.name });
    },
  };
}
