/*
 * Lists the app's stored settings, filters them in the browser, and opens an editor for one of
 * them. The full list stays in the reply, and the filter is applied anew on each render. Deleting
 * reloads that list after the call, and the editor is given the same reload to run once it has
 * saved.
 */
import { useState } from 'react'
import { post } from '#debug_page/connection/calls.ts'
import { parseExactly } from '#debug_page/connection/json.ts'
import { useReply } from '#debug_page/connection/use_reply.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { confirmed } from '#debug_page/parts/dialog.tsx'
import { Empty, Loaded } from '#debug_page/parts/empty.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { preferenceText } from '#debug_page/views/preferences/preference.ts'
import { PreferenceEditor } from '#debug_page/views/preferences/preference_editor.tsx'
import styles from '#debug_page/views/preferences/preferences_view.module.css'
import type { Preference } from '#packages/q_debug_tools/contract.ts'

/** The tool for the app's stored settings. */
export function PreferencesView() {
  const list = useReply<{ list: readonly Preference[] }>('/api/sp/list', parseExactly)
  const [filter, setFilter] = useState('')
  // Null while no dialog is open. The editor is mounted only when this is set, so each opening
  // starts from the chosen setting and not from earlier input.
  const [edited, setEdited] = useState<Preference | null>(null)
  const wanted = filter.trim().toLowerCase()
  const remove = async ({ key }: Preference) => {
    // Without a confirmation nothing is sent. The key is shown in the question, so that the tester
    // sees which setting is meant.
    if (!(await confirmed('删除这项设置？', '删除', key))) return
    await post('/api/sp/delete', { key })
    await list.reload()
  }
  return (
    <div className={layout.tool}>
      <div className={layout.bar}>
        <input
          type="search"
          aria-label="筛选设置"
          placeholder="键或值"
          value={filter}
          onChange={({ target }) => setFilter(target.value)}
        />
        <span className={layout.space} />
        <Button icon="refresh" label="刷新" onPress={list.reload} />
        <Button icon="plus" onPress={() => setEdited({ key: '', value: '', valueType: 'String' })}>
          新建
        </Button>
      </div>
      <Loaded reply={list}>
        {({ list: all }) => {
          // Key and value are searched as one lowercase text: 'ThemeMode' with the value 'dark'
          // becomes 'thememode dark', which both 'mode' and 'DARK' find. An empty filter matches
          // everything. The search covers the whole value although a row shows only its first 500
          // characters, so a match can lie outside the visible text.
          const shown = all.filter((each) =>
            `${each.key} ${preferenceText(each)}`.toLowerCase().includes(wanted),
          )
          // Tells an empty result of the filter from an app that has no settings at all.
          if (!shown.length) return <Empty>{wanted ? '没有符合的设置' : '还没有设置'}</Empty>
          return (
            <ul className={styles.list}>
              {shown.map((each) => (
                <li key={each.key}>
                  <code>{each.key}</code>
                  <span className={layout.quiet}>{each.valueType}</span>
                  <code className={layout.ellipsis}>{preferenceText(each).slice(0, 500)}</code>
                  <Button
                    kind="plain"
                    icon="edit"
                    label={`修改 ${each.key}`}
                    onPress={() => setEdited(each)}
                  />
                  <Button
                    kind="plain"
                    icon="trash"
                    label={`删除 ${each.key}`}
                    onPress={() => remove(each)}
                  />
                </li>
              ))}
            </ul>
          )
        }}
      </Loaded>
      {edited && (
        <PreferenceEditor
          preference={edited}
          onClose={() => setEdited(null)}
          onSaved={list.reload}
        />
      )}
    </div>
  )
}
