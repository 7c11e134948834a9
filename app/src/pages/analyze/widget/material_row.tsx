/** A row of the table: a material and its indicators. */

import type { AssetIndicator, AssetListItem } from '#app/pages/analyze/model/asset_list_item.ts'
import styles from '#app/pages/analyze/widget/material_row.module.css'
import { columnWidth, TableRow } from '#app/pages/analyze/widget/table_flow_headers.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { dateToString } from '#app/utils/string_utils.ts'
import { VyImage } from '#packages/plumo_image/index.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Describes a column for all rows, although it is derived from the indicators of a single item.
 */
export interface IndicatorColumn {
  /**
   * Finds the indicator in each item's map and serves as the React key of the cell, so two columns
   * must not share it.
   */
  readonly name: string
  readonly label: string
  /**
   * Null for an indicator without a code; a tap on its title then sorts nothing.
   */
  readonly code: number | null
  /**
   * Pixels before scaling by the text size. Title and cell must both use this number to stay
   * aligned.
   */
  readonly width: number
}

interface MaterialRowProps {
  item: AssetListItem
  columns: readonly IndicatorColumn[]
  onOpen: () => void
}

/**
 * Walks through the columns, not through the item's own indicators. An item that lacks one still
 * gets an empty cell of the same width, which keeps the later cells under their titles.
 */
export const MaterialRow = ({ item, columns, onOpen }: MaterialRowProps) => (
  <TableRow title={<MaterialTitle item={item} onOpen={onOpen} />}>
    {columns.map(({ name, width }) => (
      <IndicatorCell
        key={name}
        indicator={item.indicators.get(name)}
        width={width}
        onOpen={onOpen}
      />
    ))}
  </TableRow>
)

/** The digits of an id for which there is room beside the cover. */
const digitsBesideCover = 14

/**
 * The cover and the facts are separate buttons side by side, so a tap on the cover plays the film
 * without also opening the material.
 */
function MaterialTitle({ item, onOpen }: Pick<MaterialRowProps, 'item' | 'onOpen'>) {
  const { photoId, coverUrl, createTime } = item
  // A missing id becomes an empty text. An id of 15 digits sets `data-long`, one of 14 does not;
  // `|| undefined` drops the attribute, which React would otherwise write as "false".
  const id = String(photoId ?? '')
  return (
    <div className={styles.title}>
      <button type="button" className={styles.cover} aria-label="播放" onClick={() => play(item)}>
        {coverUrl && <VyImage src={coverUrl} width={64} height={64} />}
        <img src={imgNoX('analyse_detail_play_btn')} alt="" width={24} height={24} />
      </button>
      <button type="button" className={styles.facts} onClick={onOpen}>
        <span>素材ID：</span>
        <b data-long={id.length > digitsBesideCover || undefined}>{id}</b>
        <time>{createTime !== null && dateToString(createTime).replaceAll('/', '-')}</time>
      </button>
    </div>
  )
}

interface IndicatorCellProps {
  indicator: AssetIndicator | undefined
  width: number
  onOpen: () => void
}

/**
 * The keys are the values of `relativeType`. Any other value, null included, falls back to
 * `noTrend`.
 */
const trends = {
  1: { mark: 'ic_relative_increase', name: 'rise' },
  2: { mark: 'ic_relative_decrease', name: 'fall' },
} as const
const noTrend = { mark: 'ic_relative_equaling', name: 'none' }

function IndicatorCell({ indicator, width, onOpen }: IndicatorCellProps) {
  const style = { width: columnWidth(width) }
  // Covers both a missing indicator and one without a value. The empty cell keeps its width but
  // cannot be tapped.
  if (indicator?.value == null) return <div style={style} className={styles.cell} />
  const { value, relativeType, relativeRate } = indicator
  const trend = relativeType === 1 || relativeType === 2 ? trends[relativeType] : noTrend
  return (
    // Not in the tab order, since keyboard users open the material by the first cell of its row.
    <button
      type="button"
      tabIndex={-1}
      style={style}
      className={styles.cell}
      data-trend={trend.name}
      onClick={onOpen}
    >
      {value}
      <span>
        <img src={imgNoX(trend.mark)} alt="" width={8} height={8} />
        {relativeRate ?? '_'}
      </span>
    </button>
  )
}

function play({ videoUrl, coverUrl, photoId }: AssetListItem): void {
  const opening = appNavigator.pushWithObjects('plumo://dock/commonVideoPlayPage', {
    videoUrl,
    coverUrl,
    photoId,
  })
  unawaited(opening, 'playing a material')
}
