/*
 * Shows the paged list in its states: with and without refreshing or loading, with errors, empty,
 * and with custom views. Each entry of `demos` pairs a way to make a data source with optional
 * settings for the page widget. Tapping a button makes a new source, derives the settings from it
 * and opens a page that shows the list.
 */
import type { ComponentProps } from 'react'
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import type { PMListDataSource } from '#app/components/standard/standard_page_model.ts'
import { PMPageWidget } from '#app/components/standard/standard_page_widget.tsx'
import type { Music } from '#app/model/music.ts'
import { DemoButton } from '#app/pages/ui_gallery/demo_button.tsx'
import {
  SimpleListDataSource,
  SimpleListEditorDataSource,
  SimpleListEmptyDataSource,
  SimpleListErrorDataSource,
} from '#app/pages/ui_gallery/demos/simple_list_data_sources.ts'
import styles from '#app/pages/ui_gallery/demos/standard_single_list_page.module.css'
import { GalleryPage, openPage } from '#app/pages/ui_gallery/gallery_page.tsx'
import { unawaited } from '#toolkit/unawaited.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

/**
 * Leaves out the props that `openList` sets itself, so that a demo's settings cannot replace them.
 */
type ListSettings = Omit<
  ComponentProps<typeof PMPageWidget<Music>>,
  'dataSource' | 'listBuilder' | 'colorStyle'
>

interface Demo {
  /** The label of the button, if it differs from the title. */
  readonly label?: string
  /**
   * Title of the opened page and React key of the button, so it must be unique.
   */
  readonly title: string
  /**
   * Style of the navigation bar around the list, white if not given; the list itself does not
   * follow it.
   */
  readonly frameStyle?: PMWidgetColorStyle
  /**
   * A function instead of a source, so that each opening starts with a new list and a new server
   * cursor, and not where the last one stopped.
   */
  readonly makeSource: () => PMListDataSource<Music>
  /**
   * Gets the source of the opened page, so that a custom view can act on the very list it belongs
   * to.
   */
  readonly settings?: (source: PMListDataSource<Music>) => ListSettings
}

const demos: readonly Demo[] = [
  {
    label: '无上下拉列表',
    title: '无上下拉分页列表',
    makeSource: () => new SimpleListDataSource(),
    settings: () => ({ enableRefresh: false, enableLoad: false }),
  },
  {
    label: '无下拉列表',
    title: '无下拉分页列表',
    makeSource: () => new SimpleListDataSource(),
    settings: () => ({ enableRefresh: false }),
  },
  {
    label: '无上拉列表',
    title: '无上拉分页列表',
    // This source drops items only on a load that is not a refresh, so refreshing alone never
    // shortens the list.
    makeSource: () => new SimpleListEditorDataSource(),
    settings: () => ({ enableLoad: false }),
  },
  { title: '有分页列表', makeSource: () => new SimpleListDataSource() },
  { title: '有分页列表(额外数据变化)', makeSource: () => new SimpleListEditorDataSource() },
  {
    title: '自定义loading,刷新',
    makeSource: () => new SimpleListDataSource(),
    settings: () => ({
      loadingView: (
        <div className={styles.middle}>
          <PMLoadingWidget color="#f44336" strokeWidth={4} />
        </div>
      ),
    }),
  },
  { title: '默认错误', makeSource: () => new SimpleListErrorDataSource() },
  { title: '默认空白', frameStyle: 'Black', makeSource: () => new SimpleListEmptyDataSource() },
  {
    title: '默认空白+自定义文案',
    makeSource: () => new SimpleListEmptyDataSource(),
    settings: () => ({ emptyTitle: '自定义的空白页面文案' }),
  },
  {
    title: '自定义错误',
    makeSource: () => new SimpleListErrorDataSource(),
    // The button reloads the source on show. As this source answers each load with a failure after
    // a second, a tap never brings items.
    settings: (source) => ({
      errorView: (
        <div className={styles.middle}>
          <PMActionButton
            height={30}
            width={90}
            title="刷新"
            onPressed={() => unawaited(source.refresh(), 'loading the list again')}
          />
        </div>
      ),
    }),
  },
  {
    title: '自定义空白',
    makeSource: () => new SimpleListEmptyDataSource(),
    settings: () => ({
      emptyView: (
        <div className={styles.middle}>
          <PMActionButton height={30} width={90} title="暂无内容" colorStyle="White" disable />
        </div>
      ),
    }),
  },
]

export const StandardSingleListPage = () => (
  <GalleryPage title="空白页列表">
    {demos.map((demo) => (
      <DemoButton
        key={demo.title}
        title={demo.label ?? demo.title}
        onPressed={() => openList(demo)}
      />
    ))}
  </GalleryPage>
)

function openList({ title, frameStyle = 'White', makeSource, settings }: Demo): void {
  // Made once, outside the elements, because the page widget and the settings must share the same
  // source; calling `makeSource` twice would let a refresh button reload a list that nobody sees.
  const source = makeSource()
  openPage(
    title,
    <PMNavigationWidget title={title} colorStyle={frameStyle}>
      <PMPageWidget
        dataSource={source}
        colorStyle="Black"
        listBuilder={({ data }) => <WindowedList items={data}>{Row}</WindowedList>}
        {...settings?.(source)}
      />
    </PMNavigationWidget>,
  )
}

/**
 * Passed to `WindowedList` as its child function. It may stand below its use, because it is read
 * only once a list is opened, after the module has run.
 */
const Row = ({ name }: Music) => <div className={styles.row}>{name}</div>
