/** Shows a view whose code is loaded lazily. */

import { type ComponentType, useEffect, useState } from 'react'

export type Load<Props = object> = () => Promise<{ default: ComponentType<Props> }>

const loaded = new WeakMap<object, ComponentType>()

/** Preloads the code for a `LazyView`, so that it renders at once; nothing if it is there. */
export function loadView<Props>(load: Load<Props>): Promise<void> | undefined {
  if (loaded.has(load)) return undefined
  return load().then((module) => {
    loaded.set(load, module.default as ComponentType)
  })
}

/**
 * Unlike React's `lazy`, which holds a view back for 300 ms, it shows it as soon as it is there.
 * `load` is the same function each time; all other properties are the view's own.
 */
export function LazyView<Props>({ load, ...props }: { load: Load<Props> } & Props) {
  const [failure, setFailure] = useState<{ reason: unknown }>()
  const [, setLoaded] = useState(false)
  const View = loaded.get(load)
  useEffect(() => {
    if (View) return
    Promise.resolve(loadView(load)).then(
      () => setLoaded(true),
      (reason) => setFailure({ reason }),
    )
  }, [View, load])
  if (failure) throw failure.reason
  return View && <View {...props} />
}
