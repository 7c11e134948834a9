/** What the media engine serves, and which half of it: the page itself, or its worker. */

export const videoPlayerChannel = 'com.brindle.vela/video_player'
export const framePlayerChannel = 'tovi_sdkplayer_plugin'
/** Each frame player tells its events on a channel of its own: this name and the player's id. */
export const framePlayerEvents = 'vela.io/videoPlayer/videoEvents'
export const audioPlayerChannel = 'plumo_audio_player'
export const recorderChannel = 'plumo_record'
export const videoThumbnailChannel = 'plumo_video_thumbnail_plugin'

/** The channel of the message services. The device serves some of them, the engine these. */
export const messageChannel = 'Vela2Native'
export const engineServices: ReadonlySet<string> = new Set([
  'mv.VideoEditorChannel',
  'mv.MvPreviewChannel',
  'mv.TransCodeChannel',
  'mv.ImageChannel',
  'mv.PhotoPickChannel',
])
