// A scene collection that OBS imports: one scene with one browser source, which shows all graphics.

export interface ProgramSource {
  readonly url: string;
  readonly width: number;
  readonly height: number;
}

/** As the operator sees them in OBS. */
const SCENE = 'QOR-TV';
const SOURCE = 'QOR-TV graphics';
/** The same in every file, so that a second import replaces the first instead of standing beside it. */
const SCENE_UUID = '5f0c7f0e-6c1b-4b57-9c35-2f0e5a1c7d10';
const SOURCE_UUID = 'b1d7a4c2-3e98-4f6a-8d21-7c9e0f4b6a55';
const TRANSPARENT = 'body { background-color: rgba(0, 0, 0, 0); margin: 0px auto; overflow: hidden; }';
/** For a size that isn't known. */
const FULL_HD = { width: 1920, height: 1080 };

export function obsSceneCollection({ url, width, height }: ProgramSource) {
  const size = width > 0 && height > 0 ? { width: Math.round(width), height: Math.round(height) } : FULL_HD;
  return {
    name: SCENE,
    current_scene: SCENE,
    current_program_scene: SCENE,
    scene_order: [{ name: SCENE }],
    sources: [
      obsSourceRecord('scene', SCENE, SCENE_UUID, {
        id_counter: 1,
        custom_size: false,
        items: [sceneItem()],
      }),
      obsSourceRecord('browser_source', SOURCE, SOURCE_UUID, {
        url,
        is_local_file: false,
        ...size,
        fps_custom: true,
        fps: 60,
        css: TRANSPARENT,
        shutdown: false,
        restart_when_active: false,
        reroute_audio: false,
      }),
    ],
    groups: [],
    quick_transitions: [],
    transitions: [],
    saved_projectors: [],
    current_transition: 'Fade',
    transition_duration: 300,
    preview_locked: false,
    scaling_enabled: false,
    scaling_level: 0,
    scaling_off_x: 0,
    scaling_off_y: 0,
    modules: {},
  };
}

export function obsSourceRecord(id: string, name: string, uuid: string, settings: object) {
  return {
    id,
    versioned_id: id,
    name,
    uuid,
    settings,
    enabled: true,
    muted: false,
    volume: 1,
    balance: 0.5,
    mixers: 0,
    sync: 0,
    flags: 0,
    'push-to-mute': false,
    'push-to-talk': false,
    'push-to-mute-delay': 0,
    'push-to-talk-delay': 0,
    hotkeys: {},
    deinterlace_mode: 0,
    deinterlace_field_order: 0,
    monitoring_type: 0,
    private_settings: {},
    filters: [],
  };
}

/** The browser source in the scene: from the upper left corner, at its own size. */
function sceneItem() {
  return {
    name: SOURCE,
    source_uuid: SOURCE_UUID,
    id: 1,
    visible: true,
    locked: false,
    rot: 0,
    pos: { x: 0, y: 0 },
    scale: { x: 1, y: 1 },
    alignment: 5,
    bounds_type: 0,
    bounds_alignment: 0,
    bounds: { x: 0, y: 0 },
    crop_left: 0,
    crop_top: 0,
    crop_right: 0,
    crop_bottom: 0,
    scale_filter: 'disable',
    blend_method: 'default',
    blend_type: 'normal',
    group_item_backup: false,
    private_settings: {},
  };
}
