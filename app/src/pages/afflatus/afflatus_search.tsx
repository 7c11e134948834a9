/** The search for ads, with a history of the searched words. */

import { useEffect, useRef, useState } from 'react'
import { selectInspirationTab } from '#app/blocs/inspiration_tab.ts'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import styles from '#app/pages/afflatus/afflatus_search.module.css'
import { SearchHistory } from '#app/pages/afflatus/search_history.tsx'
import { SearchField } from '#app/pages/afflatus/widget/search_field.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * The words are kept in SpUtil under this key. With another key the page would not find the words
 * kept before.
 */
const historyKey = 'k_s_h'

/**
 * On iOS the search key of the keyboard starts a search and the button at the right cancels.
 * Elsewhere that button searches, and a back button at the left leaves the page.
 */
export default function AfflatusSearchPage() {
  const { close } = useRoute()
  const [text, setText] = useState('')
  /** The newest first. */
  const [history, setHistory] = useState(() => SpUtil.getStringList(historyKey))
  const field = useRef<HTMLInputElement>(null)
  const isIos = deviceInfo().platform === 'ios'
  useEffect(() => field.current?.focus(), [])

  // Replaces the whole list, on the screen first and then in storage, without waiting for the
  // write. SearchHistory uses it too, for deleting and clearing.
  const keep = (words: readonly string[]) => {
    setHistory([...words])
    unawaited(SpUtil.putStringList(historyKey, words), 'keeping what was searched for')
  }
  const showResults = async (keyword: string) => {
    field.current?.blur()
    // Waits until the result page is closed. The answer may be an empty string, which is not
    // undefined: the field is then emptied and focused for new words.
    const changed = await appNavigator.pushNamed<string>('plumo://dock/afflatusSearchResultPage', {
      searchKeyWords: keyword,
    })
    // The result page closes without words when the user is done searching.
    if (changed === undefined) return
    setText(changed)
    field.current?.focus()
  }
  // Blank and empty differ here: '  ' brings the toast, while '' goes on, is not kept, and opens
  // the result page without words. That happens on iOS, as the button is disabled for ''
  // elsewhere.
  const search = () => {
    const isBlank = text !== '' && text.trim() === ''
    if (isBlank) return showQToast('请输入内容', { position: 'center' })
    Logger.addClickEventLog(LogConstant.kActionClickAfflatusADSearch, { keyword_name: text })
    // Repeated words are not merged: searching for 'a' with a history of 'a', 'b' gives 'a', 'a',
    // 'b'.
    if (text) keep([text, ...history])
    unawaited(showResults(text), 'showing what a search has found')
  }
  const leave = () => {
    selectInspirationTab('ads')
    close()
  }

  return (
    <div className={styles.page}>
      <div className={styles.top}>
        {!isIos && (
          <button type="button" aria-label="返回" className={styles.back} onClick={leave}>
            <img
              src="assets/images/ios3x_universal_icon_back_black_xl_normal@3x.png"
              alt=""
              width={40}
              height={40}
            />
          </button>
        )}
        <SearchField
          ref={field}
          text={text}
          onChanged={setText}
          onSubmit={isIos ? search : undefined}
        />
        <button
          type="button"
          className={styles.action}
          disabled={!isIos && !text}
          onClick={isIos ? leave : search}
        >
          {isIos ? '取消' : '搜索'}
        </button>
      </div>
      {history.length ? (
        <SearchHistory
          words={history}
          onSearch={(word) => unawaited(showResults(word), 'searching again')}
          onChange={keep}
        />
      ) : (
        <PMEmptyPage type="NoContent" />
      )}
    </div>
  )
}
