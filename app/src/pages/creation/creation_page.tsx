/** The page that shows templates one by one in full screen. */

import { type ComponentProps, useState } from 'react'
import type { PagedList } from '#app/blocs/paged_list.ts'
import { CornerButton } from '#app/components/standard/corner_button.tsx'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { PMPageLoading } from '#app/components/standard/standard_loading_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import type { MvInfo } from '#app/model/mv_info.ts'
import styles from '#app/pages/creation/creation_page.module.css'
import { TemplatePager } from '#app/pages/template/detail/template_pager.tsx'
import { PagedListPlaceholder } from '#app/widgets/paged_list_placeholder.tsx'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'

/**
 * Callers give either `mvInfos` with a position in it, or a `list`.
 */
interface CreationPageProps {
  /**
   * Ignored when `list` is given.
   */
  mvInfos?: readonly MvInfo[]
  /** The list of the templates, in place of `mvInfos`. It may still be loading. */
  list?: PagedList<MvInfo>
  /**
   * The position in `mvInfos` to open at. A `list` opens at its first template instead.
   */
  indexInList?: number
}

/**
 * The close button lies outside the choice of content, so the user can leave while templates are
 * loading, after a failure, or when there are none.
 */
export default function CreationPage({ mvInfos = [], list, indexInList = 0 }: CreationPageProps) {
  const { close } = useRoute()
  return (
    <LoggerPageObserver pageName={LogConstant.kPageProductVideos}>
      <div className={styles.page}>
        {list ? (
          <FirstTemplates list={list} />
        ) : (
          <Templates templates={mvInfos} start={indexInList} />
        )}
        <CornerButton
          label="关闭"
          image="assets/images/template_icon_close@3x.png"
          onTap={() => close()}
        />
      </div>
    </LoggerPageObserver>
  )
}

/**
 * Shows the empty page in place of a pager without templates.
 */
const Templates = (props: ComponentProps<typeof TemplatePager>) =>
  props.templates.length ? <TemplatePager {...props} /> : <PMEmptyPage type="NoContent" />

/**
 * Waits for the first templates of a list that may still be loading, then shows those alone.
 */
function FirstTemplates({ list }: { list: PagedList<MvInfo> }) {
  const { items } = useNotifier(list.content)
  // Set once: more templates of the list must not move the one in view.
  const [templates, setTemplates] = useState(items)
  // Setting state while rendering makes React render again at once, without showing the
  // placeholder in between. The check for an empty `templates` keeps this from repeating, and also
  // means that later changes of `items` are ignored.
  if (!templates.length && items.length) setTemplates(items)
  if (templates.length) return <TemplatePager templates={templates} start={0} />
  // Reached while the list has no items: it is loading, has failed or is empty, and the
  // placeholder tells these apart.
  return (
    <PagedListPlaceholder
      list={list}
      loading={<PMPageLoading />}
      failedTitle="模板加载失败了~"
      empty={<PMEmptyPage type="NoContent" />}
    />
  )
}
