/*
 * Shows the app's navigators as a nested list and sends requests to open or close pages. The list
 * is never changed locally: after each successful request the code waits for the app to settle and
 * then loads the whole state again. Closing is defined once at the top and handed down through the
 * nested navigators.
 */
import { type FormEvent, useState } from 'react'
import { post } from '#debug_page/connection/calls.ts'
import { useReply } from '#debug_page/connection/use_reply.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { Empty, Loaded } from '#debug_page/parts/empty.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { attempt, tell } from '#debug_page/parts/notices.tsx'
import styles from '#debug_page/views/open_pages/open_pages_view.module.css'
import type { NavigatorInfo } from '#packages/q_debug_tools/contract.ts'

/** Milliseconds until the list includes a change of the open pages. */
const settling = 600

/** The tool that lists, opens and closes the app's pages. */
export function OpenPagesView() {
  const state = useReply<NavigatorInfo | false>('/api/navigator/state', readState)
  const [url, setUrl] = useState('')
  // Reloading at once could still return the old list, so both opening and closing go through this
  // delay.
  const reloadSoon = async () => {
    await new Promise((resolve) => setTimeout(resolve, settling))
    await state.reload()
  }
  const open = async (event: FormEvent) => {
    event.preventDefault()
    // The post, the notice and the reload share one attempt, so a rejected post skips the notice
    // and the reload.
    await attempt(async () => {
      await post('/api/navigator/push', { url: url.trim() })
      tell('应用已打开页面')
      await reloadSoon()
    })
  }
  // Takes the route's name, which may differ from the text in the row, since the row prefers the
  // route's settings.
  const close = async (name: string) => {
    await post('/api/navigator/pop', { name })
    await reloadSoon()
  }
  return (
    <div className={layout.tool}>
      <form className={layout.bar} onSubmit={open}>
        <input
          className={styles.address}
          aria-label="页面地址"
          placeholder="plumo://dock/…"
          spellCheck={false}
          value={url}
          onChange={({ target }) => setUrl(target.value)}
        />
        <button type="submit" className={styles.open} disabled={!url.trim()}>
          打开页面
        </button>
        <Button icon="refresh" label="刷新" onPress={state.reload} />
      </form>
      <Loaded reply={state}>
        {(navigator) =>
          navigator ? (
            <div className={styles.tree}>
              <Navigator navigator={navigator} onClose={close} />
            </div>
          ) : (
            <Empty>应用没有打开的页面</Empty>
          )
        }
      </Loaded>
    </div>
  )
}

interface NavigatorProps {
  readonly navigator: NavigatorInfo
  /**
   * Receives the route's name. Nested navigators get the same function, and the name is all that
   * it passes on.
   */
  readonly onClose: (route: string) => Promise<void>
}

/** The pages of a navigator, the visible one first. */
function Navigator({ navigator: { name, routes }, onClose }: NavigatorProps) {
  // The routes come with the lowest page first, and toReversed copies them without touching the
  // reply. The last row gets no close button: routes a, b, c appear as c, b, a, and only c and b
  // can be closed.
  return (
    <section className={styles.navigator} aria-label={name}>
      <h2 className={layout.quiet}>{name}</h2>
      <ul>
        {routes.toReversed().map((route, index) => (
          <li key={route.name} data-current={route.isCurrent}>
            <div className={styles.route}>
              <code>{route.settings ?? route.name}</code>
              {index < routes.length - 1 && (
                <Button icon="close" kind="plain" onPress={() => onClose(route.name)}>
                  关闭
                </Button>
              )}
            </div>
            {route.childNavigators.map((inner) => (
              <Navigator key={inner.name} navigator={inner} onClose={onClose} />
            ))}
          </li>
        ))}
      </ul>
    </section>
  )
}

/** Replaces null by false, since null means that there is no reply yet. */
const readState = (text: string) => {
  const reply = JSON.parse(text)
  // Only the data field is replaced; the other fields of the reply pass through. The view then
  // shows false as an app without open pages.
  return { ...reply, data: reply.data ?? false }
}
