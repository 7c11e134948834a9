/** The message services that the media engine serves. The others belong to the device. */

/** Those that draw projects, in a worker of their own. */
export const compositorServices: ReadonlySet<string> = new Set([
  'mv.VideoEditorChannel',
  'mv.MvPreviewChannel',
])
export const engineServices: ReadonlySet<string> = new Set([
  ...compositorServices,
  'mv.TransCodeChannel',
  'mv.ImageChannel',
  'mv.PhotoPickChannel',
])
