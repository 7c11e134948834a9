/** The table with 1,000 materials of eight indicators each. `bench/materials.ts` scrolls it. */

import { createRoot } from 'react-dom/client'
import '#app/components/standard/palette.css'
import { AnalyzePageBloc } from '#app/pages/analyze/bloc/analyze_page_bloc.ts'
import { readAssetListResponse } from '#app/pages/analyze/model/asset_list_item.ts'
import { AnalyzeDataTable } from '#app/pages/analyze/widget/analyze_data_table.tsx'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { watchScreen } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { countFrames } from '../count_frames.ts'

/**
 * The rows go through the app's own reader and not straight into the table. Values differ by row
 * and column, as 20.0 in row 2, column 3, and `relativeType` runs through 0, 1 and 2, so that
 * neighbouring cells don't look alike.
 */
const { items } = readAssetListResponse({
  dataList: Array.from({ length: 1000 }, (_, row) => ({
    photoId: 6_128_304_517 + row,
    coverUrl: `${location.origin}/assets/sample/covers/cover_${String((row % 24) + 1).padStart(2, '0')}.jpg`,
    createTime: Date.now(),
    indicators: Array.from({ length: 8 }, (_, column) => ({
      name: `indicator ${column}`,
      label: '转化成本',
      value: (row * 8.5 + column).toFixed(1),
      relativeType: (row + column) % 3,
      relativeRate: `${column}.0%`,
      indicatorCode: column + 1,
    })),
  })),
})

/**
 * Asking for new data does nothing here, so the table keeps the 1,000 materials it was given.
 */
class FullList extends AnalyzePageBloc {
  override async getNewData(): Promise<void> {}
}

const counts = { frames: 0, mostElements: 0 }
// The look at the document happens once a frame, so elements that come and go between two frames
// are missed.
countFrames(counts, () => {
  counts.mostElements = Math.max(counts.mostElements, document.querySelectorAll('*').length)
})

const screen = document.getElementById('screen') as HTMLElement
watchScreen(screen)
const materials = new FullList()
// The materials are filled in before the view that shows them is pushed, and the navigator has its
// table before it is rendered.
materials.restart(items)
const navigator = new Navigator()
const table = { name: 'materials', view: <AnalyzeDataTable materials={materials} /> }
unawaited(navigator.push(table), 'the table')
createRoot(screen).render(<NavigatorView navigator={navigator} />)
