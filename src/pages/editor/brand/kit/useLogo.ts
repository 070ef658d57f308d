import { useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useFileReading } from '../../../core/ui/useFileReading.ts';
import { leagueLogoSize } from '../../../forms/kit/leagueLogoSize.ts';
import { setBrand } from '../../look/edits.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { checkLogo, type LogoCheck, type LogoSlot } from './checkLogo.ts';

/** One of the look's logos, and how a file becomes it. A file that can't be taken leaves the old one. */
export function useLogo(slot: LogoSlot, size: Parameters<typeof checkLogo>[1] = leagueLogoSize) {
  const t = useTranslate();
  const editor = useLookEditor();
  const logo = useLook((look) => look.brand?.[slot]);
  const lookId = useLook((look) => look.id);
  const { isReading, read, stop } = useFileReading(`${lookId} ${slot}`);
  const [checked, setChecked] = useState<LogoCheck | null>(null);
  const forgetFile = () => {
    stop();
    setChecked(null);
  };
  return {
    logo,
    isReading,
    problem: checked?.ok === false ? checked.problem : null,
    notice: checked?.ok ? checked.notice : null,
    async take(file: File) {
      setChecked(null);
      const answer = await read(checkLogo(file, size, () => editor.draft, slot, t));
      // Another look may have been opened in the meantime.
      if (editor.draft.id !== lookId) return;
      setChecked(answer);
      if (answer.ok) editor.edit(setBrand({ [slot]: answer.dataUrl }));
    },
    /** Null is none at all, undefined the one on air. */
    set(next: null | undefined) {
      forgetFile();
      editor.edit(setBrand({ [slot]: next }));
    },
    /** Takes back a file that is still being read, too. */
    remove() {
      forgetFile();
      if (logo) editor.edit(setBrand({ [slot]: null }));
    },
  };
}
