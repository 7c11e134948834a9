/*
 * Takes the container through its types in a real browser, where visibility and typed text can be
 * observed. Each test renders into a root of its own, which is unmounted before the document is
 * emptied.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { PageContainer, type PageContainerType } from '#packages/bq_paging_ui/index.ts'

let root: ReturnType<typeof createRoot>
beforeEach(() => {
  root = createRoot(document.body.appendChild(document.createElement('div')))
})
afterEach(() => {
  root.unmount()
  document.body.replaceChildren()
})

const show = (type: PageContainerType) =>
  flushSync(() =>
    root.render(
      <PageContainer type={type} content={<input aria-label="content" />} loading="loading" />,
    ),
  )

test('content keeps its state under other views, and a missing view leaves the one before', async () => {
  const content = page.getByLabelText('content')
  show('loading')
  expect(content.query()).toBeNull()
  show('content')
  // The input is uncontrolled, so this text lives in its DOM node alone and would be lost if
  // hiding the content unmounted it.
  await content.fill('typed')
  show('loading')
  await expect.element(page.getByText('loading')).toBeVisible()
  await expect.element(content).not.toBeVisible()
  // No error view is passed, so the loading view has to stay.
  show('error')
  await expect.element(page.getByText('loading')).toBeVisible()
  show('content')
  await expect.element(content).toBeVisible()
  await expect.element(content).toHaveValue('typed')
  expect(page.getByText('loading').query()).toBeNull()
})
