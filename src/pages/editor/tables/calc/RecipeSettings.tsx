import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { calcNodeAt, isCalcNode, withCalcNodeAt } from '../../data/calc/nodes.ts';
import type { CalcRecipe } from '../../data/calc/recipes.ts';
import { NumberText } from './NumberText.tsx';

interface Props {
  recipe: CalcRecipe;
  expression: unknown;
  onChange: (expression: unknown) => void;
}

/** The words and numbers of a recipe that can be set without knowing how it works. */
export function RecipeSettings({ recipe, expression, onChange }: Props) {
  const t = useTranslate();
  return recipe.controls?.map(({ label, path }) => {
    const node = calcNodeAt(expression, path.join('.'));
    if (!isCalcNode(node) || node.kind !== 'literal') return null;
    const { value } = node;
    const set = (next: string | number) =>
      onChange(withCalcNodeAt(expression, path, { ...node, value: next }));
    return (
      <Line key={label} label={t(label)}>
        {typeof value === 'string' ? (
          <TextField wide value={value} maxLength={customDataLimits.nameLength} onChange={set} />
        ) : (
          // An emptied one comes back as none from where the draft is kept.
          <NumberText
            label={t(label)}
            value={typeof value === 'number' ? value : Number.NaN}
            onChange={set}
          />
        )}
      </Line>
    );
  });
}
