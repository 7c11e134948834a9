/** The message services that the media engine serves. The others belong to the device. */

/** The services of the compositor, which has a worker of its own. */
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
