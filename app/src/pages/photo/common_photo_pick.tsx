/** The picker for the video editor and for one-click films. */

import type { Params } from '#app/logger/event_record.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import {
  type PhotoPickMode,
  PhotoPickType,
  type TabMode,
} from '#app/pages/media/photo_pick_options.ts'
import type { PickModel } from '#app/pages/media/pick_model.ts'
import {
  importToMicroMovie,
  importToNewProject,
  importToOpenProject,
} from '#app/pages/photo/import_media.ts'
import { MovieExportMode } from '#app/pages/photo/movie_export_mode.tsx'
import type { PhotoPickBloc } from '#app/pages/photo/photo_pick_bloc.ts'
import { PickerPage } from '#app/pages/photo/picker_page.tsx'
import type { AddClips } from '#app/routers/photo_pick_pages.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'

interface CommonPhotoPickProps {
  pickModel?: PickModel
  pickMode?: PhotoPickMode
  tabMode?: TabMode
  pickType?: PhotoPickType
  /** Whether the clips are added to the project that is open in the editor. */
  fromPickedMedia?: boolean
  /**
   * Its presence alone decides whether the clips go to the open project; `fromPickedMedia` merely
   * silences the message about the format.
   */
  addClips?: AddClips
  logParams?: Params
}

export default function CommonPhotoPick({
  pickModel,
  pickMode,
  tabMode,
  pickType,
  fromPickedMedia = false,
  addClips,
  logParams,
}: CommonPhotoPickProps) {
  const { close } = useRoute()

  // The order of the checks matters: a one-click film goes to the upload even if `addClips` is
  // given. Otherwise `addClips` selects the open project, and its absence a new one. The upload
  // gets no `close`, while both editor imports call it themselves once their files are made.
  function takeOver(bloc: PhotoPickBloc): Promise<void> {
    if (pickType === PhotoPickType.MICRO_MOVIE) return importToMicroMovie(bloc)
    return addClips ? importToOpenProject(bloc, addClips, close) : importToNewProject(bloc, close)
  }

  // The format bar and the import are not connected here. The bar stores the choice, and the
  // imports that need it read it from storage when they run.
  return (
    <LoggerPageObserver pageName={LogConstant.kPageProductMicroFilmUpload} params={logParams}>
      <PickerPage
        settings={{ pickModel, pickMode, pickType }}
        tabMode={tabMode}
        onImport={takeOver}
      >
        <MovieExportMode isQuiet={fromPickedMedia} />
      </PickerPage>
    </LoggerPageObserver>
  )
}
