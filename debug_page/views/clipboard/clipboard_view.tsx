/*
 * Exchanges the text of one editor with the phone's clipboard: reading replaces the text, writing
 * sends it. Errors from the calls are left to `Button`, which shows them and stays disabled until
 * the call has settled.
 */
import { useState } from 'react'
import { post } from '#debug_page/connection/calls.ts'
import { Button } from '#debug_page/parts/button.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { tell } from '#debug_page/parts/notices.tsx'
import { TextEditor } from '#debug_page/parts/text_editor.tsx'

/** The tool that reads and writes the phone's clipboard. */
export function ClipboardView() {
  const [text, setText] = useState('')
  const read = async () => {
    const found = await post<{ text: string }>('/api/clipboard/read')
    // Replaces the text even if the clipboard is empty; the notice then explains the empty field.
    setText(found.text)
    if (!found.text) tell('手机的剪贴板是空的')
  }
  const write = async () => {
    await post('/api/clipboard/write', { text })
    // Reached only if the call has not thrown, so the notice confirms success.
    tell('已放进手机的剪贴板')
  }
  return (
    <div className={layout.tool}>
      <div className={layout.bar}>
        <Button icon="download" onPress={read}>
          读取手机剪贴板
        </Button>
        <Button icon="upload" onPress={write}>
          写入手机剪贴板
        </Button>
      </div>
      <TextEditor
        label="剪贴板的文字"
        placeholder="手机剪贴板里的文字，或要放进去的文字"
        text={text}
        onChange={setText}
      />
    </div>
  )
}
