import { type KeyboardEvent, type MouseEvent, useRef } from 'react';
import type { CustomCellValue } from '#common/document/data/types.ts';

interface Options {
  isInSheet: boolean;
  value: CustomCellValue | undefined;
  restore: (before: CustomCellValue | undefined) => void;
}

/**
 * A cell of a sheet is first chosen as a whole: what is typed then takes its place. Enter, F2 or a double press go into its
 * text, Escape drops what was typed.
 */
export function useCellEditMode({ isInSheet, value, restore }: Options) {
  const state = useRef<{ isEditing: boolean; before: CustomCellValue | undefined }>({
    isEditing: false,
    before: undefined,
  });
  const enter = (input: HTMLInputElement) => {
    state.current.isEditing = true;
    input.setSelectionRange(input.value.length, input.value.length);
  };
  return {
    onFocus({ currentTarget: input }: { currentTarget: HTMLInputElement }) {
      state.current = { isEditing: false, before: value };
      if (isInSheet) input.select();
    },
    onChange() {
      state.current.isEditing = true;
    },
    onMouseDown(event: MouseEvent<HTMLInputElement>) {
      if (!isInSheet || event.button !== 0) return;
      const input = event.currentTarget;
      const isFocused = document.activeElement === input;
      if (isFocused && state.current.isEditing) return;
      event.preventDefault();
      if (isFocused) input.select();
      else input.focus();
    },
    onDoubleClick({ currentTarget }: MouseEvent<HTMLInputElement>) {
      if (isInSheet) enter(currentTarget);
    },
    onKeyDown(event: KeyboardEvent<HTMLInputElement>) {
      const { key, currentTarget: input } = event;
      const { isEditing, before } = state.current;
      if (!isEditing && isInSheet && (key === 'F2' || (key === 'Enter' && !event.shiftKey))) {
        event.preventDefault();
        event.stopPropagation();
        enter(input);
      } else if (isEditing && key === 'Escape') {
        event.stopPropagation();
        state.current.isEditing = false;
        if (value !== before) restore(before);
        requestAnimationFrame(() => {
          if (document.activeElement === input) input.select();
        });
      } else if (!isEditing && isInSheet && (key === 'ArrowLeft' || key === 'ArrowRight')) {
        // The sheet goes to the cell beside it; the caret moves only in a text that is being edited.
        event.preventDefault();
      }
    },
  };
}
