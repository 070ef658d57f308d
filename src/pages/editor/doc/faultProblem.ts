import { docLimits, keyframeLimits, stackLimits, stateLimits } from '#common/document/format/limits.ts';
import { type Problem, problem } from './problem.ts';

const { children, descendants } = stackLimits;

/** By the service's code what people are told. All others can't come from the editors' own controls. */
const texts: Readonly<Record<string, readonly [text: string, vars?: Problem['vars']]>> = {
  builtin_scene_in_repeater: ['notInRow'],
  camera_in_repeater: ['notInRow'],
  chart_in_repeater: ['notInRow'],
  ticker_in_repeater: ['notInRow'],
  item_binding_outside_list: ['rowValueOutside'],
  item_field_wrong_kind: ['rowValueOutside'],
  list_row_outside_list: ['rowValueOutside'],
  selector_row_outside_repeater: ['rowValueOutside'],
  stack_child_type_unsupported: ['notInStack'],
  stack_invalid: ['stackFull', { children, all: descendants }],
  stack_too_many_descendants: ['stackFull', { children, all: descendants }],
  stack_too_deep: ['tooDeep'],
  element_too_deep: ['tooDeep'],
  mask_with_clip_path: ['maskAndCut'],
  states_too_many: ['tooManyStates', { max: stateLimits.states }],
  state_style_prop_unsupported: ['stateEffect'],
  too_many_keyframes: ['tooManyKeys', { max: keyframeLimits.allKeys }],
  too_many_camera_frames: ['tooManyCameras', { max: docLimits.cameraFrames }],
  // Letters, glows and each row of a list count there too.
  too_many_elements: ['tooMuchDrawn'],
  vector_data_too_large: ['drawingsTooLarge'],
  quick_control_field_type: ['quickSetting'],
  quick_control_option_invalid: ['quickSetting'],
  quick_control_target_type: ['quickSetting'],
  group_element_unsupported: ['notInGroup'],
  sequence_too_long: ['sequenceTooLong'],
};

/** Without a text of its own the code is named. */
export function faultProblem(code: string): Problem {
  const [text, vars] = texts[code] ?? ['other', { fault: code }];
  return problem(text, vars);
}
