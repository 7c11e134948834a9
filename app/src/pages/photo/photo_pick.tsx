/** The picker for a template: for all of its slots, or for one. */

import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import type { PhotoPickMode, PhotoPickType, TabMode } from '#app/pages/media/photo_pick_options.ts'
import type { PickModel } from '#app/pages/media/pick_model.ts'
import { importToTemplate } from '#app/pages/photo/import_to_template.ts'
import { PickerPage } from '#app/pages/photo/picker_page.tsx'
import type { TakeOverPicks } from '#app/routers/photo_pick_pages.ts'
import type { MvReplaceableAsset } from '#proto/gen/template_pb.js'
import { useRoute } from '#toolkit/navigator/use_route.ts'

/**
 * Gathers the props of the route into the settings of a PickerPage and wraps that page in an
 * observer that gets logPageName. When the page calls onImport with its bloc, control passes to
 * importToTemplate, which also receives takeOver and the route's close.
 */
interface PhotoPickProps {
  pickModel?: PickModel
  pickMode?: PhotoPickMode
  tabMode?: TabMode
  pickType?: PhotoPickType
  /** The slot to fill again, if it is for a single one. */
  replaceableAsset?: MvReplaceableAsset
  /**
   * If the caller passes none, an async function that does nothing takes its place, so
   * importToTemplate is handed a function in either case.
   */
  takeOver?: TakeOverPicks<unknown>
  logPageName?: string
}

export default function PhotoPick({
  pickModel,
  pickMode,
  tabMode,
  pickType,
  replaceableAsset,
  takeOver = async () => {},
  logPageName,
}: PhotoPickProps) {
  const { close } = useRoute()
  return (
    <LoggerPageObserver pageName={logPageName}>
      <PickerPage
        settings={{ pickModel, pickMode, pickType, replaceableAsset }}
        tabMode={tabMode}
        onImport={(bloc) => importToTemplate(bloc, takeOver, close)}
      />
    </LoggerPageObserver>
  )
}
