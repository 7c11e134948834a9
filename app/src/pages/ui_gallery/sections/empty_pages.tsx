/*
 * Renders PMEmptyPage once for each listed type, at a fixed height and with a refresh that shows a
 * toast. The component returns a plain array, hence the key on each Example.
 */
import {
  PMEmptyPage,
  type PMEmptyType,
} from '#app/components/standard/standard_empty_page_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'

const types: readonly PMEmptyType[] = ['DataError', 'NoVideo', 'NoImage']

export default function EmptyPages() {
  return types.map((type) => (
    <Example key={type} title={`${type}, White`}>
      <PMEmptyPage
        type={type}
        onRefresh={() => showQToast('刷新点击')}
        height={320}
        noNavBarOffset
      />
    </Example>
  ))
}
