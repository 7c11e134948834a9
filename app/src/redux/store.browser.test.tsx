/*
 * Checks when a connected view renders again, by counting what it has shown. The first test
 * expects the store's initial name and network state, so nothing may set them before it.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import * as AppActions from '#app/redux/actions.ts'
import type { AppState } from '#app/redux/state/app_state.ts'
import { useStoreConnection } from '#app/redux/store.ts'

/**
 * Adds to the list at each render, so its length is the number of renders.
 */
function View({ pick, renders }: { pick: (state: AppState) => unknown; renders: unknown[] }) {
  renders.push(useStoreConnection((state) => pick(state)))
  return null
}

/** Renders a view with the picked values, and returns the list of what it has shown. */
function rendersOf(pick: (state: AppState) => unknown): readonly unknown[] {
  const renders: unknown[] = []
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  // `flushSync` renders at once, so the list is complete when the next line runs.
  flushSync(() => root.render(<View pick={pick} renders={renders} />))
  return renders
}

test('a view that picks several values is rendered when one of them has changed', () => {
  const renders = rendersOf(({ selectedMvName, linkConnected }) => ({
    name: selectedMvName,
    isOnline: linkConnected,
  }))
  flushSync(() => AppActions.updateMinePageSelectedIndex(2))
  flushSync(() => AppActions.updateSelectedMvName('春节'))
  // The same name again makes a new picked object with equal fields, hence no third render.
  flushSync(() => AppActions.updateSelectedMvName('春节'))
  expect(renders).toEqual([
    { name: '', isOnline: false },
    { name: '春节', isOnline: false },
  ])
})

test('an object of the state counts as changed once it has been replaced', () => {
  const renders = rendersOf((state) => state)
  flushSync(() => AppActions.updateMinePageSelectedIndex(1))
  // Even an unchanged index replaces the state object: one first render and two actions make
  // three.
  flushSync(() => AppActions.updateMinePageSelectedIndex(1))
  expect(renders).toHaveLength(3)
})
