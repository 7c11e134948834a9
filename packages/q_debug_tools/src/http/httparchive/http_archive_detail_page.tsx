/*
 * Shows one captured request on two pages that can be swiped or chosen by tab. The pager is the
 * state that `SwipePager` and the tab buttons share: a tap calls `goTo`, and `pager.page` tells
 * which tab is marked as selected.
 */
import { type ReactNode, useState } from 'react'
import type { HttpArchive } from '#packages/q_debug_tools/src/http/httparchive/http_archive.ts'
import styles from '#packages/q_debug_tools/src/http/httparchive/http_archive_detail.module.css'
import { RequestWidget } from '#packages/q_debug_tools/src/http/httparchive/request_widget.tsx'
import { ResponseWidget } from '#packages/q_debug_tools/src/http/httparchive/response_widget.tsx'
import { ToolIcon } from '#packages/q_debug_tools/src/widgets/tool_icon.tsx'
import { useNotifier } from '#toolkit/notifier.ts'
import { Pager } from '#toolkit/pager.ts'
import { SwipePager } from '#toolkit/swipe_pager.tsx'

/**
 * In the order of `pages`, since a tab's index is also the index of its page.
 */
const tabs = ['request', 'response']

/** The page of a captured request, with the request and the reply side by side. */
export function HttpArchiveDetailPage({ archive }: { readonly archive: HttpArchive }) {
  const [pager] = useState(() => new Pager())
  // Built on the first render only, so turning a page reuses the same elements. A different
  // `archive` prop would not reach them while this page stays mounted.
  const [pages] = useState<readonly ReactNode[]>(() => [
    <RequestWidget key="request" archive={archive} />,
    <ResponseWidget key="response" archive={archive} />,
  ])
  const page = useNotifier(pager.page)
  return (
    <div className={styles.page}>
      <SwipePager pager={pager} count={tabs.length}>
        {(index) => pages[index]}
      </SwipePager>
      <div className={styles.tabs} role="tablist">
        {tabs.map((name, index) => (
          <button
            key={name}
            type="button"
            role="tab"
            aria-selected={index === page}
            onClick={() => pager.goTo(index)}
          >
            <ToolIcon name="network" />
            {name}
          </button>
        ))}
      </div>
    </div>
  )
}
