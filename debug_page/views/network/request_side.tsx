import { useState } from 'react'
import { Empty } from '#debug_page/parts/empty.tsx'
import { KeyValues } from '#debug_page/parts/key_values.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { Segments } from '#debug_page/parts/segments.tsx'
import { TextView } from '#debug_page/parts/text_view.tsx'
import type { Capture, HeaderLists } from '#packages/q_debug_tools/contract.ts'

const plainParts = ['正文', '参数', '头信息'] as const
/** The second part exists only if a rule has changed the body. */
const allParts = ['正文', '改写后', '参数', '头信息'] as const
type Part = (typeof allParts)[number]

export function RequestSide({ capture }: { capture: Capture }) {
  const { url, requestBody, requestHeaders, hookConfig } = capture
  const query = URL.canParse(url) ? [...new URL(url).searchParams] : []
  const [part, setPart] = useState<Part>(requestBody ? '正文' : '参数')
  return (
    <section className={layout.column} aria-label="请求">
      <div className={layout.head}>
        <h2>请求</h2>
        <span className={layout.space} />
        <Segments
          label="请求的部分"
          choices={hookConfig?.modifyRequest ? allParts : plainParts}
          chosen={part}
          onChoose={setPart}
        />
      </div>
      {part === '头信息' && <KeyValues rows={headerRows(requestHeaders)} />}
      {part === '参数' &&
        (query.length ? <KeyValues rows={query} /> : <Empty>网址里没有参数</Empty>)}
      {part === '正文' &&
        (requestBody ? <TextView text={requestBody} /> : <Empty>没有文本正文</Empty>)}
      {part === '改写后' && <TextView text={hookConfig?.modifyRequestBody ?? ''} />}
    </section>
  )
}

export const headerRows = (headers: HeaderLists | null): [string, string][] =>
  Object.entries(headers ?? {}).flatMap(([name, values]) =>
    values.map((value): [string, string] => [name, value]),
  )
