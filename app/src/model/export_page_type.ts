/** What is exported: an edited video, or one that is made from a template. */
export enum ExportPageType {
  VideoEditor = 'VideoEditor',
  MV = 'MV',
}
