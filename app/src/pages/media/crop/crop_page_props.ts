import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'

/** What the page for photos and the one for clips are given. */
export interface CropPageProps {
  readonly cropInfo: CropInfo
  /** The page also makes the file for the slot. */
  readonly needTransCode: boolean
  /** Gives what the user picks instead, with a crop for the slot; undefined where that cannot be. */
  readonly pickAgain: (() => Promise<CropInfo | undefined>) | undefined
}
