import type { ReactNode } from 'react'
import type { Reply } from '#debug_page/connection/use_reply.ts'
import { Button } from '#debug_page/parts/button.tsx'
import styles from '#debug_page/parts/empty.module.css'

/** A placeholder that tells why there is nothing to see. */
export function Empty({ children }: { children: ReactNode }) {
  return <div className={styles.empty}>{children}</div>
}

/** Renders the reply of the app, or the failure with a button to try again. */
export function Loaded<T>({
  reply: { data, failure, reload },
  children,
}: {
  reply: Reply<T>
  children: (data: T) => ReactNode
}) {
  if (data !== null) return children(data)
  if (failure === null) return <Empty>正在读取…</Empty>
  return (
    <Empty>
      <p>{failure}</p>
      <Button icon="refresh" onPress={reload}>
        重试
      </Button>
    </Empty>
  )
}
