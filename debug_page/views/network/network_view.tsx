import { useDeferredValue, useEffect, useMemo, useState } from 'react'
import { useValue } from '#debug_page/connection/value.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { Empty } from '#debug_page/parts/empty.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { Segments } from '#debug_page/parts/segments.tsx'
import { Switch } from '#debug_page/parts/switch.tsx'
import { WindowedList } from '#debug_page/parts/windowed_list.tsx'
import { CaptureDetail } from '#debug_page/views/network/capture_detail.tsx'
import { CaptureRow } from '#debug_page/views/network/capture_row.tsx'
import {
  capture,
  captureState,
  captures,
  clearCaptures,
  deliveredText,
  refreshSettings,
  rules,
} from '#debug_page/views/network/captures.ts'
import styles from '#debug_page/views/network/network_view.module.css'
import { RuleEditor } from '#debug_page/views/network/rule_editor.tsx'
import { RuleList } from '#debug_page/views/network/rule_list.tsx'
import { ThrottleChoice } from '#debug_page/views/network/throttle_choice.tsx'
import type { Capture } from '#packages/q_debug_tools/contract.ts'

const lists = ['接口', '全部', '规则'] as const
type List = (typeof lists)[number]

const uuidOf = ({ uuid }: Capture) => uuid

/** The tool with the app's requests and replies, and the rules that change them. */
export function NetworkView() {
  const state = useValue(captureState)
  const all = useValue(captures)
  const allRules = useValue(rules)
  const [list, setList] = useState<List>('接口')
  const [selected, setSelected] = useState<Capture | null>(null)
  const [ruleId, setRuleId] = useState<number | 'new' | null>(null)
  const [filter, setFilter] = useState('')
  const wanted = useDeferredValue(filter.trim().toLowerCase())
  const shown = useMemo(
    () => all.filter((each) => (list === '全部' || isCall(each)) && contains(each, wanted)),
    [all, list, wanted],
  )
  // The selected request is kept even if newer ones have pushed it out of the list.
  const current = all.find(({ uuid }) => uuid === selected?.uuid) ?? selected
  const rule = allRules.find(({ id }) => id === ruleId)
  useEffect(() => {
    refreshSettings()
    addEventListener('focus', refreshSettings)
    return () => removeEventListener('focus', refreshSettings)
  }, [])
  const clear = async () => {
    await clearCaptures()
    setSelected(null)
  }

  return (
    <div className={layout.tool}>
      <div className={layout.bar}>
        <Switch isOn={state?.enable ?? false} isDisabled={!state} onChange={capture}>
          抓包
        </Switch>
        <ThrottleChoice />
        <span className={layout.space} />
        <Button icon="trash" isDisabled={!all.length} onPress={clear}>
          清空
        </Button>
      </div>
      <div className={layout.columns}>
        <div className={`${layout.column} ${styles.list}`}>
          <div className={styles.head}>
            <Segments label="列表" choices={lists} chosen={list} onChoose={setList} />
            {list !== '规则' ? (
              <input
                type="search"
                aria-label="筛选请求"
                placeholder="网址、状态、方法、头信息或内容"
                value={filter}
                onChange={({ target }) => setFilter(target.value)}
              />
            ) : (
              <Button icon="plus" onPress={() => setRuleId('new')}>
                新建
              </Button>
            )}
          </div>
          {list === '规则' ? (
            <RuleList selected={ruleId} onSelect={setRuleId} />
          ) : shown.length ? (
            <WindowedList
              label="请求"
              items={shown}
              rowHeight={46}
              keyOf={uuidOf}
              selected={selected?.uuid ?? null}
              onSelect={setSelected}
              isFollowing
              row={(each) => <CaptureRow capture={each} />}
            />
          ) : (
            <Empty>{emptyText(state?.enable ?? false, wanted)}</Empty>
          )}
        </div>
        <div className={layout.column}>
          {list === '规则' ? (
            ruleId === 'new' || rule ? (
              <RuleEditor key={ruleId} rule={rule} onSaved={setRuleId} />
            ) : (
              <Empty>规则改写符合网址的请求或响应；抓包打开时生效</Empty>
            )
          ) : current ? (
            <CaptureDetail key={current.uuid} capture={current} />
          ) : (
            <Empty>选择一个请求，查看它的请求和响应</Empty>
          )}
        </div>
      </div>
    </div>
  )
}

/** Whether it is a call, and no picture, film or font, which are hidden by default. */
function isCall({ url, responseHeaders }: Capture): boolean {
  const type = responseHeaders?.['content-type']?.[0]
  // Until the reply has arrived, the type is guessed by the file name.
  if (!type) return !/\.(png|jpe?g|gif|webp|mp4|mp3|ttf)(\?|$)/i.test(url)
  return !/^(image|video|audio|font)\//.test(type)
}

function contains(capture: Capture, wanted: string): boolean {
  if (!wanted) return true
  const { method, url, statusCode, failure, requestHeaders, responseHeaders } = capture
  const texts = [method, String(statusCode), url, failure, capture.requestBody]
  const headers = [requestHeaders, responseHeaders].flatMap((lists) =>
    Object.entries(lists ?? {}).map(([name, values]) => `${name}: ${values.join(', ')}`),
  )
  return [...texts, ...headers, capture.responseBody, deliveredText(capture)].some((text) =>
    text?.toLowerCase().includes(wanted),
  )
}

function emptyText(isCapturing: boolean, wanted: string): string {
  if (wanted) return '没有符合的请求'
  return isCapturing ? '还没有请求，在手机上操作应用吧' : '打开抓包，应用的请求会出现在这里'
}
