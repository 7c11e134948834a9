import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'

/** The properties of the crop pages, for photos and for clips. */
export interface CropPageProps {
  readonly cropInfo: CropInfo
  /** Whether the page also makes the file for the slot. */
  readonly needTransCode: boolean
  /**
   * Lets the user pick another photo or clip. Resolves with its crop, or undefined if there is
   * none.
   */
  readonly pickAgain: (() => Promise<CropInfo | undefined>) | undefined
}
