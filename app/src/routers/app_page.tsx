/** The rows of the route table: how a page is loaded, opened and given its arguments. */

import type { ComponentType } from 'react'
import { BQPage } from '#packages/bq_page/index.ts'
import {
  type ReadArguments,
  type Readers,
  type RoutedPage,
  readArguments,
} from '#packages/qrouter_generator/index.ts'
import { LazyView, loadView } from '#toolkit/lazy_view.tsx'

export interface AppPage extends RoutedPage {
  readonly needsLogin: boolean
}

interface PageSettings<R extends Readers> {
  readonly load: () => Promise<{ default: ComponentType<ReadArguments<NoInfer<R>>> }>
  /** The page's properties, as far as the caller or the URL gives them. */
  readonly arguments?: R
  readonly needsLogin?: boolean
  readonly transition?: RoutedPage['transition']
  readonly openForLink?: RoutedPage['openForLink']
}

/** Makes a row of the table. The page's code is loaded when the page is opened. */
export function page<R extends Readers = Record<never, never>>({
  load,
  arguments: readers,
  needsLogin = false,
  transition = 'fromRight',
  openForLink,
}: PageSettings<R>): AppPage {
  return {
    needsLogin,
    transition,
    openForLink,
    load: () => loadView(load),
    view(routeName, args) {
      const properties = readArguments(args, readers ?? ({} as R))
      return (
        <BQPage name={routeName}>
          <LazyView load={load} {...properties} />
        </BQPage>
      )
    },
  }
}
