/**
 * Keys of the bars on the timeline: the row, and the asset id of the element that the bar shows.
 */

export enum VideoEditorTrackType {
  None,
  /** The clips of the main track. */
  Video,
  Music,
  Record,
  /** The bar with the button that adds music. */
  MusicAdd,
  SubTitle,
  MusicEffect,
  VideoEffect,
}

export type TrackDisplayKey = `${VideoEditorTrackType}&${bigint | ''}`

export const keyByType = (type: VideoEditorTrackType, assetId?: bigint): TrackDisplayKey =>
  `${type}&${assetId ?? ''}`

export const checkKeyType = (key: TrackDisplayKey | undefined): VideoEditorTrackType =>
  key ? Number(key.slice(0, key.indexOf('&'))) : VideoEditorTrackType.None

/** The asset id of the element; undefined for a bar without one. */
export function checkKeyId(key: TrackDisplayKey | undefined): bigint | undefined {
  const id = key?.slice(key.indexOf('&') + 1)
  return id ? BigInt(id) : undefined
}
