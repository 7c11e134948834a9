import {
  PMEmptyPage,
  type PMEmptyType,
} from '#app/components/standard/standard_empty_page_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'

const types: PMEmptyType[] = ['NoContent', 'NetworkError', 'DataError', 'NoVideo', 'NoImage']

export default function EmptyPages() {
  const onRefresh = () => showQToast('刷新点击')
  return types.flatMap((type) =>
    (['White', 'Black'] as const).map((colorStyle) => (
      <Example key={type + colorStyle} title={`${type}, ${colorStyle}`} colorStyle={colorStyle}>
        <PMEmptyPage
          type={type}
          colorStyle={colorStyle}
          onRefresh={onRefresh}
          height={320}
          noNavBarOffset
        />
      </Example>
    )),
  )
}
