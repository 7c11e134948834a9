/** The header of the creation tab: a banner and the buttons for the editor, templates and films. */

import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { CreationBloc } from '#app/pages/creation/bloc/creation_bloc.ts'
import styles from '#app/pages/creation/widget/creation_entries.module.css'
import { openMicroMovie } from '#app/routers/open_micro_movie.ts'
import { openEditorPicker } from '#app/routers/photo_pick_pages.ts'
import { openTemplateList } from '#app/routers/template_pages.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * The handlers log the click first and then open a page, so a tap is recorded even when nothing
 * opens. The component subscribes to nothing and holds no state.
 */
export function CreationEntries() {
  const edit = () => {
    Logger.addClickEventLog(LogConstant.kActionClickProductVideoEdit)
    // The handler ends without waiting for the picker; the label goes along with the promise.
    unawaited(openEditorPicker(), 'picking for a new video')
  }
  const showTemplates = () => {
    Logger.addClickEventLog(LogConstant.kActionClickProductVideos)
    // Read at the moment of the tap instead of through a hook, so the buttons don't render again
    // when the library changes and the tap still uses the current industry.
    const { choice, lists } = CreationBloc.instance.library.value
    const list = lists[choice.industry]
    // The choice is an index into the lists. While there is no list at that index, for example
    // when none have loaded, the tap is logged but opens nothing.
    if (list) openTemplateList(list)
  }
  const showFilms = () => {
    Logger.addClickEventLog(LogConstant.kActionClickProductMicroFilm)
    openMicroMovie(0)
  }
  return (
    <>
      <div className={styles.banner}>
        <button type="button" aria-label="编辑" className={styles.edit} onClick={edit}>
          <img src={imgNoX('creation_tab_edit_button')} alt="" width={56} height={54} />
        </button>
      </div>
      <div className={styles.buttons}>
        <button type="button" aria-label="模板视频" onClick={showTemplates}>
          <img src={imgNoX('template_icon_button')} alt="" width={140} height={44} />
        </button>
        <button type="button" aria-label="一键大片" onClick={showFilms}>
          <img src={imgNoX('film_icon_button')} alt="" width={140} height={44} />
        </button>
      </div>
    </>
  )
}
