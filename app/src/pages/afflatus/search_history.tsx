/** The words of earlier searches. A tap searches for them again. */

import { useState } from 'react'
import styles from '#app/pages/afflatus/search_history.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

/**
 * The rows shown at first. The button for more appears from the fifth word on.
 */
const few = 4
/**
 * The most rows after expanding. Longer lists are not cut, just not drawn in full: of ten words,
 * deleting a visible one brings up the ninth.
 */
const many = 8

interface SearchHistoryProps {
  words: readonly string[]
  onSearch: (word: string) => void
  /**
   * Gets the whole new list, which the search page shows and stores as it is.
   */
  onChange: (words: readonly string[]) => void
}

export function SearchHistory({ words, onSearch, onChange }: SearchHistoryProps) {
  const [isExpanded, setExpanded] = useState(false)
  // The slice starts at 0, so a row's place is also its index in words. Deleting the third of 'a',
  // 'b', 'a' leaves 'a', 'b', where deleting by word would take both. toSpliced copies, so words
  // itself stays unchanged.
  return (
    <div className={styles.history}>
      {words.slice(0, isExpanded ? many : few).map((word, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same word may stand there twice
        <div key={place} className={styles.row}>
          <button type="button" className={styles.word} onClick={() => onSearch(word)}>
            <img src={imgNoX('search_history_prefix')} alt="" width={20} height={20} />
            <span>{word}</span>
          </button>
          <button
            type="button"
            aria-label={`删除${word}`}
            className={styles.delete}
            onClick={() => onChange(words.toSpliced(place, 1))}
          >
            <img src={imgNoX('search_history_suffix')} alt="" width={20} height={20} />
          </button>
        </div>
      ))}
      {!isExpanded && words.length > few && (
        <button type="button" className={styles.action} onClick={() => setExpanded(true)}>
          展开全部搜索记录
        </button>
      )}
      {isExpanded && (
        <button type="button" className={styles.action} onClick={() => onChange([])}>
          清空全部搜索记录
        </button>
      )}
    </div>
  )
}
