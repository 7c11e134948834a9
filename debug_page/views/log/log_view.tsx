import { useDeferredValue, useEffect, useMemo, useState } from 'react'
import { useValue } from '#debug_page/connection/value.ts'
import { timeText } from '#debug_page/parts/amounts.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { Empty } from '#debug_page/parts/empty.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { copyText } from '#debug_page/parts/notices.tsx'
import { Switch } from '#debug_page/parts/switch.tsx'
import { TextView } from '#debug_page/parts/text_view.tsx'
import { WindowedList } from '#debug_page/parts/windowed_list.tsx'
import { isLogging, type LogLine, lines, log, refreshState } from '#debug_page/views/log/lines.ts'
import styles from '#debug_page/views/log/log_view.module.css'

const idOf = ({ id }: LogLine) => id

export function LogView() {
  const isOn = useValue(isLogging)
  useEffect(refreshState, [])
  const all = useValue(lines)
  const [filter, setFilter] = useState('')
  const [selected, setSelected] = useState<LogLine | null>(null)
  const wanted = useDeferredValue(filter.trim().toLowerCase())
  const shown = useMemo(
    () => (wanted ? all.filter(({ msg }) => msg.toLowerCase().includes(wanted)) : all),
    [all, wanted],
  )
  return (
    <div className={layout.tool}>
      <div className={layout.bar}>
        <Switch isOn={isOn ?? false} isDisabled={isOn === null} onChange={log}>
          接收日志
        </Switch>
        <input
          type="search"
          aria-label="筛选日志"
          placeholder="筛选"
          value={filter}
          onChange={({ target }) => setFilter(target.value)}
        />
        <span className={layout.quiet}>{shown.length} 行</span>
        <span className={layout.space} />
        <Button icon="trash" isDisabled={!all.length} onPress={() => lines.set([])}>
          清空
        </Button>
      </div>
      {shown.length ? (
        <WindowedList
          label="日志"
          items={shown}
          rowHeight={22}
          keyOf={idOf}
          selected={selected?.id ?? null}
          onSelect={setSelected}
          isFollowing
          row={({ time, msg }) => (
            <div className={styles.line}>
              <span>{timeText(time)}</span>
              {msg.slice(0, 1_000)}
            </div>
          )}
        />
      ) : (
        <Empty>
          {wanted ? '没有符合的日志' : isOn ? '还没有日志' : '打开开关，应用的日志会出现在这里'}
        </Empty>
      )}
      {selected && (
        <section className={layout.lower} aria-label="整行日志">
          <div className={layout.head}>
            <span className={layout.quiet}>{timeText(selected.time)}</span>
            <span className={layout.space} />
            <Button kind="plain" icon="copy" label="复制" onPress={() => copyText(selected.msg)} />
            <Button kind="plain" icon="close" label="关闭" onPress={() => setSelected(null)} />
          </div>
          <TextView key={selected.id} text={selected.msg} />
        </section>
      )}
    </div>
  )
}
