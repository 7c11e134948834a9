/*
 * Lists one value from the app's store, the state of the link, as text.
 */
import { store } from '#app/redux/store.ts'
import { InfoList } from '#packages/q_debug_tools/index.ts'

export default function AppStatePage() {
  return <InfoList read={readRows} />
}

const readRows = async () => [
  { key: 'Link长链接成功', value: String(store.getState().linkConnected) },
]
