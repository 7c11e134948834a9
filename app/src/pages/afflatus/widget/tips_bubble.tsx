/*
 * Wraps a tips icon in an `FFloat` that shows the given text below it. Whether the bubble is shown
 * lives in a notifier that is handed to `FFloat`, which also gets the delay of 3000 ms after which
 * the bubble closes.
 */
import { useState } from 'react'
import { FFloat } from '#app/components/standard/f_float.tsx'
import styles from '#app/pages/afflatus/widget/tips_bubble.module.css'
import { Notifier } from '#toolkit/notifier.ts'

/** An icon that opens an explanation in a bubble, which closes after a while. */
export function TipsBubble({ text }: { text: string }) {
  // Created in the initializer of `useState`, so every render passes the same notifier; a new one
  // each time would lose whether the bubble is open.
  const [isShow] = useState(() => new Notifier(false))
  return (
    <FFloat
      className={styles.sign}
      alignment="bottomRight"
      color="rgb(17 17 17 / 70%)"
      corner={8}
      padding={12}
      triangle={{ width: 10, height: 5, alignment: 'end', offset: -7 }}
      offset={{ x: 0, y: 6 }}
      autoDismissDuration={3000}
      canTouchOutside={false}
      content={<span className={styles.text}>{text}</span>}
      isShow={isShow}
    >
      <img src="assets/images/ios3x_ic_tips@3x.png" alt="提示" width={23} height={23} />
    </FFloat>
  )
}
