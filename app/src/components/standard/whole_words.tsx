/** A text whose lines end between words. Browsers break Chinese after any character. */

import { Fragment } from 'react'
import styles from '#app/components/standard/whole_words.module.css'

const words = new Intl.Segmenter('zh', { granularity: 'word' })
const opening = /[\p{Ps}\p{Pi}]$/u

export function WholeWords({ text }: { text: string }) {
  return (
    <span className={styles.text}>
      {wordsOf(text).map((word, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: words repeat, and a new text is drawn anew.
        <Fragment key={index}>
          {index > 0 && <wbr />}
          {word}
        </Fragment>
      ))}
    </span>
  )
}

/** Splits a text into words, each with its punctuation. */
function wordsOf(text: string): string[] {
  const found: string[] = []
  for (const { segment, isWordLike } of words.segment(text)) {
    const before = found.at(-1)
    const startsWord = isWordLike || opening.test(segment)
    if (before === undefined || (startsWord && !opening.test(before))) found.push(segment)
    else found[found.length - 1] = before + segment
  }
  return found
}
