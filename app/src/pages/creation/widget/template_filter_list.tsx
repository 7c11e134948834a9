/** The templates of one industry in two columns. */

import { useCallback, useEffect } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import * as LoggerParams from '#app/logger/logger_params.ts'
import type { MvInfo } from '#app/model/mv_info.ts'
import { CreationBloc } from '#app/pages/creation/bloc/creation_bloc.ts'
import type { TemplateList } from '#app/pages/creation/bloc/template_list.ts'
import styles from '#app/pages/creation/widget/template_filter_list.module.css'
import { UsageBadge } from '#app/pages/creation/widget/usage_badge.tsx'
import { openTemplates } from '#app/routers/template_pages.ts'
import { PagedListView } from '#app/widgets/paged_list_view.tsx'
import { WaterfallSkeleton } from '#app/widgets/skeleton/waterfall_skeleton.tsx'
import { VyImage } from '#packages/plumo_image/index.ts'
import { useNotifier } from '#toolkit/notifier.ts'

/**
 * The same instance serves the filter panel, so a choice confirmed there reaches this list through
 * the library notifier.
 */
const creation = CreationBloc.instance

export function TemplateFilterList({ list }: { list: TemplateList }) {
  const { lists, choice } = useNotifier(creation.library)
  const { industry, style } = choice
  // Compared by identity: only the list object stored at the chosen industry counts as shown. A
  // mounted list of another industry gets false here and requests nothing.
  const isShown = lists[industry] === list
  // biome-ignore lint/correctness/useExhaustiveDependencies: another style changes the list
  useEffect(() => {
    // Runs when the list becomes the shown one and again when the style changes, although the
    // style isn't read here. A hidden list skips a change of style and catches up later, because
    // isShown then turns true and starts the effect again.
    if (isShown) creation.showList(list)
  }, [isShown, list, style])

  // Kept until the list changes, so a new choice in the library doesn't hand PagedListView a new
  // render function.
  const card = useCallback(
    (template: MvInfo, index: number) => {
      const open = () => {
        const otherInfo = { photo_id: template.id, index }
        Logger.addClickEventLog(
          LogConstant.kActionClickProductCard,
          LoggerParams.getParams({ otherInfo }),
        )
        // The items are read at the tap, not when the card was drawn, so templates loaded in the
        // meantime are passed on too. The index is the position within them.
        openTemplates(list.content.value.items, index)
      }
      return <TemplateCard template={template} onTap={open} />
    },
    [list],
  )
  return (
    <div className={styles.list}>
      <PagedListView
        list={list}
        columns={2}
        columnGap={2}
        rowGap={2}
        emptyHeight={420}
        failedTitle="模板加载失败了~"
        noMoreText="没有更多了哦"
        loading={<WaterfallSkeleton />}
      >
        {card}
      </PagedListView>
    </div>
  )
}

function TemplateCard({ template, onTap }: { template: MvInfo; onTap: () => void }) {
  // Without a cover address no image is drawn, but the badge and the name remain. The badge raises
  // small counts: a recentUsage of null or 3 is shown as if it were 10.
  const { coverUrl, name } = template
  return (
    <button type="button" className={styles.card} onClick={onTap}>
      <span className={styles.cover}>
        {coverUrl && <VyImage src={coverUrl} />}
        <UsageBadge count={template.recentUsage} inset={6} />
      </span>
      <span className={styles.name}>{name}</span>
    </button>
  )
}
