/**
 * The door to the editor's functions: screens and panels import from here, by name, and find what a
 * function promises in the file that it comes from.
 *
 * A project is never changed in place. Functions in `utils/edits` take the old project and return
 * the new one, which shares with it whatever has not changed; `editProject` lets them loose on the
 * project that is open.
 */

export * from '#app/model/video_editor_time_range.ts'
export * from '#app/pages/video_editor/models/project_element.ts'
export * from '#app/pages/video_editor/models/transition_bean.ts'
export * from '#app/pages/video_editor/tool/clip_actions.ts'
export * from '#app/pages/video_editor/tool/cover.ts'
export * from '#app/pages/video_editor/tool/edit_project.ts'
export * from '#app/pages/video_editor/tool/edit_queue.ts'
export * from '#app/pages/video_editor/tool/editor_store.ts'
export * from '#app/pages/video_editor/tool/export_gate.ts'
export * from '#app/pages/video_editor/tool/leave_editor.ts'
export * from '#app/pages/video_editor/tool/play_segment.ts'
export * from '#app/pages/video_editor/tool/preview_control.ts'
export * from '#app/pages/video_editor/tool/selection.ts'
export * from '#app/pages/video_editor/tool/sound_actions.ts'
export * from '#app/pages/video_editor/tool/timeline_geometry.ts'
export * from '#app/pages/video_editor/tool/timeline_lookups.ts'
export * from '#app/pages/video_editor/tool/timeline_scroller.ts'
export * from '#app/pages/video_editor/tool/timeline_sync.ts'
export * from '#app/pages/video_editor/tool/transition_actions.ts'
export * from '#app/pages/video_editor/tool/undo.ts'
export { VideoEditorImageDisplay } from '#app/pages/video_editor/tool/video_editor_image_display.tsx'
export * as VideoEditorTimeTool from '#app/pages/video_editor/tool/video_editor_time.ts'
export * from '#app/pages/video_editor/utils/edits/change_filter.ts'
export * from '#app/pages/video_editor/utils/edits/change_shape.ts'
export * from '#app/pages/video_editor/utils/edits/change_speed.ts'
export * from '#app/pages/video_editor/utils/edits/change_video_effects.ts'
export * from '#app/pages/video_editor/utils/edits/copy_clip.ts'
export * from '#app/pages/video_editor/utils/edits/cut_clip.ts'
export * from '#app/pages/video_editor/utils/edits/delete_clip.ts'
export * from '#app/pages/video_editor/utils/edits/delete_element.ts'
export * from '#app/pages/video_editor/utils/edits/insert_clips.ts'
export * from '#app/pages/video_editor/utils/edits/order_clips.ts'
export * from '#app/pages/video_editor/utils/edits/place_transition.ts'
export * from '#app/pages/video_editor/utils/edits/restore_clips.ts'
export * from '#app/pages/video_editor/utils/video_editor_audio_utils.ts'
export { copySource } from '#app/pages/video_editor/utils/video_editor_res_utils.ts'
export * from '#app/redux/state/editor_choices.ts'
export * from '#app/redux/state/editor_sheets.ts'
export * from '#app/redux/state/track_display_key.ts'
export { VideoEditorActionType } from '#app/redux/state/video_editor_state.ts'
