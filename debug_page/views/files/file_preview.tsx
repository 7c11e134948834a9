/*
 * Shows one file of the phone and lets a text be edited and saved back. The path is first asked
 * for its type and size, from which readContent makes a Content value, and Shown turns that into a
 * picture, a player, a text, a message or an offer to download. Only texts are fetched by this
 * code; media elements load the file's address themselves. A draft that is not null replaces the
 * view by the editor, and saving makes the draft the new content.
 */
import { useEffect, useState } from 'react'
import { textOfBytes } from '#debug_page/connection/bytes.ts'
import { getFile, messageOf } from '#debug_page/connection/calls.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { Empty } from '#debug_page/parts/empty.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { tell } from '#debug_page/parts/notices.tsx'
import { TextEditor } from '#debug_page/parts/text_editor.tsx'
import { TextView } from '#debug_page/parts/text_view.tsx'
import styles from '#debug_page/views/files/file_preview.module.css'
import { download, fileAddress, fileType, saveText } from '#debug_page/views/files/phone_files.ts'
import type { FileModel } from '#packages/q_debug_tools/contract.ts'

interface FilePreviewProps {
  readonly file: FileModel
  readonly onClose: () => void
  readonly onSaved: () => Promise<void>
}

/**
 * Media need no data of their own, since Shown builds their address from the path.
 */
type Content =
  | { readonly kind: 'picture' | 'film' | 'sound' | 'other' }
  | { readonly kind: 'text'; readonly text: string }
  | { readonly kind: 'failure'; readonly reason: string }

/** Bytes. */
const longestText = 2_000_000

/** Shows the content of a file, as far as a browser can. Texts can be edited. */
export function FilePreview({ file, onClose, onSaved }: FilePreviewProps) {
  const { name, absolute } = file
  const [content, setContent] = useState<Content | null>(null)
  // Null means that nothing is being edited. An empty string is a valid draft, a text with
  // everything deleted, so the checks compare with null.
  const [draft, setDraft] = useState<string | null>(null)
  useEffect(() => {
    // The cleanup sets this to false, so a slow answer for an earlier path, or after closing,
    // cannot replace the content shown now.
    let isWanted = true
    const read = async () => {
      // A failure becomes content as well, so read does not reject for it and its promise can be
      // dropped below.
      const found = await readContent(absolute).catch(failed)
      if (isWanted) setContent(found)
    }
    void read()
    return () => {
      isWanted = false
    }
  }, [absolute])
  // If saveText rejects, the steps after it are skipped and the draft stays in the editor.
  // Otherwise the saved text is shown without reading the file again, and the editor closes before
  // onSaved is awaited, so a failure there does not bring the draft back.
  const save = async (text: string) => {
    await saveText(absolute, text)
    setContent({ kind: 'text', text })
    setDraft(null)
    tell('已保存到手机')
    await onSaved()
  }
  return (
    <section className={layout.column} aria-label={name}>
      <div className={layout.head}>
        <h2 className={layout.ellipsis}>{name}</h2>
        <span className={layout.space} />
        {content?.kind === 'text' && draft === null && (
          <Button icon="edit" onPress={() => setDraft(content.text)}>
            编辑
          </Button>
        )}
        {draft !== null && (
          <>
            <Button onPress={() => setDraft(null)}>取消</Button>
            <Button kind="primary" onPress={() => save(draft)}>
              保存
            </Button>
          </>
        )}
        <Button kind="plain" icon="close" label="关闭" onPress={onClose} />
      </div>
      {draft === null ? (
        <Shown content={content} path={absolute} />
      ) : (
        <TextEditor label="文件的文字" text={draft} onChange={setDraft} />
      )}
    </section>
  )
}

function Shown({ content, path }: { content: Content | null; path: string }) {
  switch (content?.kind) {
    // The content is null until the first read has finished, and the optional chaining turns that
    // into undefined.
    case undefined:
      return <Empty>正在读取…</Empty>
    case 'text':
      return <TextView text={content.text} />
    case 'picture':
      return <img className={styles.media} src={fileAddress(path)} alt={path} />
    case 'film':
      // biome-ignore lint/a11y/useMediaCaption: there are none for a file of the phone
      return <video className={styles.media} src={fileAddress(path)} controls />
    case 'sound':
      // biome-ignore lint/a11y/useMediaCaption: there are none for a file of the phone
      return <audio className={styles.media} src={fileAddress(path)} controls />
    case 'failure':
      return <Empty>{content.reason}</Empty>
    // Reached by files that are too long to show as text as well as by those that are not text.
    case 'other':
      return (
        <Empty>
          <p>这种文件不能在这里打开</p>
          <Button icon="download" onPress={() => download(path)}>
            下载
          </Button>
        </Empty>
      )
  }
}

const failed = (error: unknown): Content => ({ kind: 'failure', reason: messageOf(error) })

/**
 * The order matters: media are recognised before the size is looked at, so a film of 50,000,000
 * bytes still plays, while a log of 3,000,000 bytes is only offered for download without being
 * fetched here.
 */
async function readContent(path: string): Promise<Content> {
  const { mime, size } = await fileType(path)
  if (mime.startsWith('image/')) return { kind: 'picture' }
  if (mime.startsWith('video/')) return { kind: 'film' }
  if (mime.startsWith('audio/')) return { kind: 'sound' }
  if (size > longestText) return { kind: 'other' }
  const bytes = await (await getFile(fileAddress(path))).arrayBuffer()
  const text = textOfBytes(new Uint8Array(bytes))
  // Null marks bytes that are not text. An empty string still counts as text and can be edited.
  return text === null ? { kind: 'other' } : { kind: 'text', text }
}
