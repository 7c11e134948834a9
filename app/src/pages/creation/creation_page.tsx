/** Templates one by one, over the whole screen. */

import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import type { MvInfo } from '#app/model/mv_info.ts'
import styles from '#app/pages/creation/creation_page.module.css'
import { TemplatePager } from '#app/pages/template/detail/template_pager.tsx'
import { useRoute } from '#toolkit/navigator/use_route.ts'

interface CreationPageProps {
  mvInfos?: readonly MvInfo[]
  indexInList?: number
}

export default function CreationPage({ mvInfos = [], indexInList = 0 }: CreationPageProps) {
  const { close } = useRoute()
  return (
    <LoggerPageObserver pageName={LogConstant.kPageProductVideos}>
      <div className={styles.page}>
        {mvInfos.length ? (
          <TemplatePager templates={mvInfos} start={indexInList} />
        ) : (
          <PMEmptyPage type="NoContent" />
        )}
        <button type="button" aria-label="关闭" className={styles.close} onClick={() => close()}>
          <img src="assets/images/template_icon_close@3x.png" alt="" width={32} height={32} />
        </button>
      </div>
    </LoggerPageObserver>
  )
}
