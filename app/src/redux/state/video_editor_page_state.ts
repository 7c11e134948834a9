/** What the views of the editor's screen share: panels, selection, play position. */
export type VideoEditorPageState = Readonly<Record<never, never>>

export const videoEditorPageState: VideoEditorPageState = {}
