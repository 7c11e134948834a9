/** The message services that the media engine serves. The others belong to the device. */

export const engineServices: ReadonlySet<string> = new Set([
  'mv.VideoEditorChannel',
  'mv.MvPreviewChannel',
  'mv.TransCodeChannel',
  'mv.ImageChannel',
  'mv.PhotoPickChannel',
])
