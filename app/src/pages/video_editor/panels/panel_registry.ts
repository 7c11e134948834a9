import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import type { Load } from '#toolkit/lazy_view.tsx'

/** "text" is the panel for the text of a subtitle. */
export type PanelName = BottomDialogType | 'text'

const volume: Load = () =>
  import('#app/pages/video_editor/panels/sound/video_editor_music_volume_widget.tsx')

/**
 * The panels, each the default export of its module. Panels have no properties: they read the
 * selected element and the like from the store when they are mounted.
 */
export const panels: ReadonlyMap<PanelName, Load> = new Map<PanelName, Load>([
  [
    BottomDialogType.Music,
    () => import('#app/pages/video_editor/panels/sound/video_editor_music_widget.tsx'),
  ],
  [BottomDialogType.MusicVolume, volume],
  [BottomDialogType.EffectVolume, volume],
  [
    BottomDialogType.Effect,
    () => import('#app/pages/video_editor/panels/sound/video_editor_music_effect_widget.tsx'),
  ],
  [
    BottomDialogType.Record,
    () => import('#app/pages/video_editor/panels/record/video_editor_record_widget.tsx'),
  ],
  [
    BottomDialogType.Speed,
    () => import('#app/pages/video_editor/panels/speed/video_editor_speed_widget.tsx'),
  ],
  [
    BottomDialogType.Sort,
    () => import('#app/pages/video_editor/panels/order/video_editor_reorder_widget.tsx'),
  ],
  [
    BottomDialogType.Filter,
    () => import('#app/pages/video_editor/panels/filter/video_editor_filter_widget.tsx'),
  ],
  [
    BottomDialogType.VideoEffect,
    () => import('#app/pages/video_editor/panels/video_effect/video_editor_effect_widget.tsx'),
  ],
  ['text', () => import('#app/pages/video_editor/text/video_editor_text_sticker_add_widget.tsx')],
  [
    BottomDialogType.Transition,
    () => import('#app/pages/video_editor/panels/transition/video_editor_transition_widget.tsx'),
  ],
])
