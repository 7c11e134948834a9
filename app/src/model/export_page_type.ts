/** The kind of an exported video: edited, or made from a template. */
export enum ExportPageType {
  VideoEditor = 'VideoEditor',
  MV = 'MV',
}
