import { useCallback, useEffect, useRef, useState } from 'react'
import { get, messageOf } from '#debug_page/connection/calls.ts'
import { live } from '#debug_page/connection/live.ts'
import { useValue } from '#debug_page/connection/value.ts'

export interface Reply<T> {
  /** Null until the first reply. During a reload the old data are kept. */
  readonly data: T | null
  readonly failure: string | null
  readonly reload: () => Promise<void>
}

/**
 * The reply to a call, which is repeated after each new connection. Without a path there is no
 * call.
 */
export function useReply<T>(path: string | null, read?: (text: string) => unknown): Reply<T> {
  const { count } = useValue(live)
  const [reply, setReply] = useState<Omit<Reply<T>, 'reload'> & { readonly path: string | null }>({
    path,
    data: null,
    failure: null,
  })
  const lastQuestion = useRef(0)
  const wanted = useRef(path)

  const reload = useCallback(async () => {
    // A caller may still have the function for the old path.
    if (path !== wanted.current) return
    lastQuestion.current++
    const question = lastQuestion.current
    if (path === null) return
    try {
      const data = await get<T>(path, read)
      if (question === lastQuestion.current) setReply({ path, data, failure: null })
    } catch (error) {
      if (question === lastQuestion.current) {
        setReply((before) => ({
          path,
          data: before.path === path ? before.data : null,
          failure: messageOf(error),
        }))
      }
    }
  }, [path, read])

  useEffect(() => {
    wanted.current = path
    if (count > 0) void reload()
    return () => {
      lastQuestion.current++
    }
  }, [path, reload, count])

  const isCurrent = reply.path === path
  return {
    data: isCurrent ? reply.data : null,
    failure: isCurrent ? reply.failure : null,
    reload,
  }
}
