/** The phone's keys and switches, beside the phone on a desk. */

import backIcon from 'lucide-static/icons/arrow-left.svg'
import albumIcon from 'lucide-static/icons/image.svg'
import addIcon from 'lucide-static/icons/image-plus.svg'
import hideIcon from 'lucide-static/icons/minimize-2.svg'
import showIcon from 'lucide-static/icons/smartphone.svg'
import wifiIcon from 'lucide-static/icons/wifi.svg'
import { type ChangeEvent, type FormEvent, useRef, useState } from 'react'
import type { Presence } from '#host/page/app_lifecycle.ts'
import styles from '#host/page/control_strip.module.css'
import { Icon } from '#host/page/icon.tsx'

interface ControlStripProps {
  readonly presence: Presence
  readonly online: boolean
  onBack(): void
  onHide(): void
  onShow(): void
  /**
   * Gets the state the user wants, the opposite of `online`. The switch itself moves only once the
   * parent passes the new value.
   */
  onNetwork(online: boolean): Promise<void>
  /** Whether the app may look into the phone's album. */
  readonly isAlbumOpen: boolean
  onAlbum(open: boolean): Promise<void>
  /** Photos and films for the album. */
  onFiles(files: File[]): void
  /** Whether the app took the address. */
  onOpen(url: string): Promise<boolean>
}

/**
 * Keeps only the typed address and one message line as its own state. Presence, network and album
 * permission come from the props, so a refused change leaves its switch where it was.
 */
export function ControlStrip(props: ControlStripProps) {
  const { presence, online, onBack, onHide, onShow, onNetwork, onOpen } = props
  const { isAlbumOpen, onAlbum, onFiles } = props
  // The file input is hidden; the visible button opens its dialog by clicking it through this ref.
  const chooser = useRef<HTMLInputElement>(null)
  const [url, setUrl] = useState('')
  const [message, setMessage] = useState('')

  // Takes an action that has already begun and turns its rejection into a message, so click
  // handlers may drop the returned promise. The old message goes first, so that it is not taken
  // for the outcome of the new action.
  async function attempt(action: Promise<unknown>) {
    setMessage('')
    try {
      await action
    } catch (error) {
      console.error(error)
      setMessage('手机没有回应')
    }
  }

  async function open(event: FormEvent) {
    // Without this the browser would submit the form itself and load the page anew, ending the
    // running app.
    event.preventDefault()
    // The `then` is part of the awaited promise, so its message comes after `attempt` has cleared
    // the line. There are three outcomes: true leaves the line empty, false says that the app did
    // not open the link, and a rejection skips the `then` and says that the phone did not answer.
    await attempt(onOpen(url).then((taken) => setMessage(taken ? '' : '应用没有打开这个链接')))
  }

  function takeFiles({ target }: ChangeEvent<HTMLInputElement>) {
    // Copies the files into an array before the input is reset, since the reset empties the
    // input's own list.
    onFiles(Array.from(target.files ?? []))
    target.value = '' // the same files may be chosen again
  }

  // Back, hide and the address form work only in this state. While the app is hidden or behind the
  // settings, the key for hiding gives way to the one that brings it back; once the app has
  // closed, been lost or failed, the hide key stays but is disabled.
  const shown = presence === 'shown'
  return (
    <section className={styles.strip} aria-label="手机控制">
      <button type="button" className={styles.key} disabled={!shown} onClick={onBack}>
        <Icon drawing={backIcon} />
        返回
      </button>
      {presence === 'hidden' || presence === 'settings' ? (
        <button type="button" className={styles.key} onClick={onShow}>
          <Icon drawing={showIcon} />
          回到前台
        </button>
      ) : (
        <button type="button" className={styles.key} disabled={!shown} onClick={onHide}>
          <Icon drawing={hideIcon} />
          退到后台
        </button>
      )}
      <button
        type="button"
        role="switch"
        aria-checked={online}
        className={styles.key}
        onClick={() => attempt(onNetwork(!online))}
      >
        <Icon drawing={wifiIcon} />
        网络
        <span className={styles.switch} />
      </button>
      <button
        type="button"
        role="switch"
        aria-checked={isAlbumOpen}
        className={styles.key}
        onClick={() => attempt(onAlbum(!isAlbumOpen))}
      >
        <Icon drawing={albumIcon} />
        相册权限
        <span className={styles.switch} />
      </button>
      <button type="button" className={styles.key} onClick={() => chooser.current?.click()}>
        <Icon drawing={addIcon} />
        放入照片和视频
      </button>
      <input
        ref={chooser}
        hidden
        type="file"
        multiple
        accept="image/*,video/*"
        onChange={takeFiles}
      />
      <form className={styles.address} onSubmit={open}>
        <label htmlFor="address">打开链接</label>
        <input
          id="address"
          required
          spellCheck={false}
          autoComplete="off"
          placeholder="plumo://dock/about"
          value={url}
          onChange={(event) => setUrl(event.target.value)}
        />
        <button type="submit" disabled={!shown}>
          打开
        </button>
      </form>
      <p className={styles.message} role="status">
        {message}
      </p>
    </section>
  )
}
